#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Presentation/Audio/GameplayAudioPauseLease.h"
#include "Pelmora.Presentation/Audio/GameplayCommonSoundEffectCoordinator.h"
#include "Pelmora.Presentation/Audio/ShopSoundEffectCoordinator.h"
#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"
#include "Pelmora.Presentation/Gameplay/GameplayTrashFeedback.h"
#include "Pelmora.Presentation/Gameplay/GameplayUnlockPopupView.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Pages/WaitingMessage.h"
#include "Pelmora.Presentation/Settlement/SettlementView.h"
#include "Pelmora.Presentation/Shop/ShopView.h"
#include "Pelmora.Presentation/Truck/FrameClock.h"
#include "Pelmora.Presentation/Truck/TruckCareer.h"
#include "Pelmora.Presentation/Truck/TruckDescription.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Scenes/Component.h"

namespace Pelmora::Presentation {

// The base of all truck screens: plays one run after the other and shows the pause dialog, the result of each run and
// the shop. Each truck's class adds the kitchen and its sounds.
class TruckGameplayScreen : public Platform::Component {
public:
    // `truck` must outlive the screen.
    TruckGameplayScreen(const TruckDescription& truck, TruckScreenHooks hooks, IPelmoraSfxPlayer& player);
    ~TruckGameplayScreen() override;

    // Prepares a run or, if `inShop` is true, the shop. The caller must enable the screen when the task has succeeded.
    Platform::Task<> OpenAsync(bool inShop);
    // Whether a page that changes the wallet, such as the exchange, may open above the shop now.
    bool CanOpenWallet() const { return page == Page::Shop && !career->IsSaving(); }
    // Updates coins and gems after a page has changed them. Returns false if the caller must try again later.
    bool TakeWallet(const Core::Application::WalletSnapshot& wallet) { return career->TakeWallet(wallet); }
    // Takes over a newer save that the player has made on another computer.
    void TakePlayer(const TruckPlayerSource& player) {
        career->TakePlayer(player);
        // TakeWallet() may have set the same revision before, but without the new items. So the shelf is filled again.
        shelfWalletRevision = -1;
    }
    // Toasts must not hide the bar with the coins and the time during a run, nor the buttons of the settlement page.
    ToastPlace PlaceOfToast() const {
        return page == Page::Run       ? ToastPlace::AboveBar
            : page == Page::Settlement ? ToastPlace::Top
                                       : ToastPlace::Bottom;
    }
    // Whether the player has to wait for the save or for an ad.
    bool IsWorking() const { return career->IsSaving() || career->IsAdRunning() || career->IsRewardRunning(); }
    // Whether everything is saved.
    bool MayQuit() const { return !career->IsSaving(); }

    // Sends a record of everything that the screen draws to this observer. For tests and the gallery.
    void Observe(DrawObserver observer);

    void OnUpdate(double seconds) override;
    void OnGui() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnPause(bool paused) override { Suspend(paused || !Platform::Phone::HasFocus()); }
    void OnFocus(bool focused) override { Suspend(!focused); }
    void OnQuit() override;

protected:
    // Called when a new run has replaced the previous one.
    virtual void ShowRun(const std::vector<std::string>& purchasedItemIds) = 0;
    const Core::Domain::TruckRun& Run() const { return *run; }
    // Draws the kitchen and customers, over the landscape but behind the bottom bar. Its controls accept presses only
    // while the run is neither paused nor finished.
    virtual void DrawKitchen(const Canvas& screen) = 0;
    // Called when the player presses the trash can.
    virtual void Discard() = 0;
    virtual void OnRunEvent(const Core::Domain::RunEvent& event) = 0;

    // The location of the run; null if the game has no travel.
    const Core::Domain::TravelRunContext* Travel() const { return career->Travel().get(); }
    bool IsPlaying() const;
    // Sends the player's command to the run. If the run refuses it, plays a sound and returns false.
    bool Send(std::string kind, std::string targetId);
    // Plays a sound for this time, but not longer than the run.
    void PlayFor(PelmoraSfxCue cue, std::int64_t milliseconds);
    IPelmoraSfxPlayer& Sounds() const { return sounds.Player(); }

private:
    enum class Page { Run, Settlement, Shop };

    Platform::Task<> StartRun();
    void OpenSettlement();
    void OpenShop();
    void Leave();

    void Suspend(bool value);
    void UpdateRun(double seconds);
    void UpdateMusic();
    void UpdatePause();
    bool IsSilent() const;
    void TakeEvents();
    bool IsBlocked() const { return hooks.PagesBlockInput && hooks.PagesBlockInput(); }
    bool IsAccidentalPress() const { return isDishGone && Gui::IsSecondPress(); }

    const Canvas& ScreenCanvas();
    void DrawScene(const Canvas& screen);
    void DrawLocationFailure(const Canvas& screen);
    void DrawFooter(const Canvas& screen);
    void DrawPause(const Canvas& screen);
    void DrawReturn(const Canvas& screen);
    void DrawUnlock(const Canvas& screen);
    void DrawSettlement(const Canvas& screen);
    void DrawShop(const Canvas& screen);
    void FillShelf();
    int TruckStars(std::size_t purchasedItems) const;
    const std::string& Text(std::string_view key) const { return hooks.Localization->Resolve(key); }

    const TruckCareer::Catalog& Catalog() const { return *truck.Content.Catalog; }

    const TruckDescription& truck;
    const TruckScreenHooks hooks;
    const std::shared_ptr<TruckCareer> career;
    GameplayCommonSoundEffectCoordinator sounds;  // plays the sounds that every run has; Sounds() plays any sound
    ShopSoundEffectCoordinator shopSounds;
    GameplayAudioPauseLease audioPause;

    std::unique_ptr<Core::Domain::TruckRun> run;
    FrameClock clock;
    Page page = Page::Run;
    bool suspended = false;  // the game's window is minimized or has no focus
    bool staysPaused = false;  // the player has paused the run, or the window has lost its focus
    bool asksToLeave = false;
    bool closesWhenSaved = false;  // the player wants to leave the screen
    // The last command has removed a dish. The second press of a double click must not touch the next dish.
    bool isDishGone = false;

    GameplayFooterState footer;
    std::array<std::int64_t, 3> starsEarnedAt{};
    GameplayTrashFeedback trash;
    GameplayUnlockPopupPresentation unlocks;
    GameplayUnlockPopupView unlockView;
    PopupOpeningAnimation pauseOpening, returnOpening;
    ShopView shop;
    ShopViewModel shelf;
    std::int64_t shelfWalletRevision = -1;  // the wallet's revision when `shelf` was filled; -1: fill it again
    double time = 0;  // seconds for which the screen has been shown
    double settledAt = 0;
    WaitingMessage locationMessage;

    DrawObserver observer;
    std::optional<Canvas> canvas;
    std::optional<Canvas> silentCanvas;  // without tap sounds: the kitchen plays its own
};

// Adds a disabled truck screen of the type Screen to a scene. For TruckDescription::CreateScreen.
template <class Screen>
TruckGameplayScreen& CreateTruckScreen(Platform::GameObject& scene, TruckScreenHooks hooks, IPelmoraSfxPlayer& sounds) {
    return scene.Add<Screen>(false, std::move(hooks), sounds);
}

}  // namespace Pelmora::Presentation
