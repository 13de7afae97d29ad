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

// The screen of any truck: it plays runs one after the other, with pause, settlement and shop. A truck adds its run, its
// kitchen and its sounds.
class TruckGameplayScreen : public Platform::Component {
public:
    // The description lives as long as the screen.
    TruckGameplayScreen(const TruckDescription& truck, TruckScreenHooks hooks, IPelmoraSfxPlayer& player);
    ~TruckGameplayScreen() override;

    // For the host: prepares a run or opens the shop. Enable the screen when the task has ended; a failure means that
    // there is nothing to show.
    Platform::Task<> OpenAsync(bool inShop);
    // Whether the game's pages may lie over the shop now, and what they have changed in the wallet; false: not now.
    bool CanOpenWallet() const { return page == Page::Shop && !career->IsSaving(); }
    bool TakeWallet(const Core::Application::WalletSnapshot& wallet) { return career->TakeWallet(wallet); }
    // What the player has by now, after going on elsewhere.
    void TakePlayer(const TruckPlayerSource& player) {
        career->TakePlayer(player);
        shelfWalletRevision = -1;  // TakeWallet may have brought this revision already, without the items
    }
    // A run keeps its bar in view, and its result the buttons.
    ToastPlace PlaceOfToast() const {
        return page == Page::Run       ? ToastPlace::AboveBar
            : page == Page::Settlement ? ToastPlace::Top
                                       : ToastPlace::Bottom;
    }
    // Whether the player waits for the disk or for an ad.
    bool IsWorking() const { return career->IsSaving() || career->IsAdRunning() || career->IsRewardRunning(); }
    // Whether everything is saved.
    bool MayQuit() const { return !career->IsSaving(); }

    // Lets a test see what is drawn.
    void Observe(DrawObserver observer);

    void OnUpdate(double seconds) override;
    void OnGui() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnPause(bool paused) override { Suspend(paused || !Platform::Phone::HasFocus()); }
    void OnFocus(bool focused) override { Suspend(!focused); }
    void OnQuit() override;

protected:
    // A new run has taken the place of the one before.
    virtual void ShowRun(const std::vector<std::string>& purchasedItemIds) = 0;
    const Core::Domain::TruckRun& Run() const { return *run; }
    // Everything between the view out of the window and the bar at the bottom. Its controls act only while the run runs.
    virtual void DrawKitchen(const Canvas& screen) = 0;
    // The player pressed the trash can.
    virtual void Discard() = 0;
    virtual void OnRunEvent(const Core::Domain::RunEvent& event) = 0;

    // Where the run takes place; null without travel.
    const Core::Domain::TravelRunContext* Travel() const { return career->Travel().get(); }
    bool IsPlaying() const;
    // Hands the run what the player did. A refusal is heard.
    bool Send(std::string kind, std::string targetId);
    // For what cooks that long, or until the run ends.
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
    void Rest();
    bool IsSilent() const;
    void TakeEvents();
    bool IsBlocked() const { return hooks.PagesBlockInput && hooks.PagesBlockInput(); }
    bool IsMeant() const { return !hasGone || !Gui::IsSecondPress(); }

    const Canvas& ScreenCanvas();
    void DrawScene(const Canvas& screen);
    void DrawLostPlace(const Canvas& screen);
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
    GameplayCommonSoundEffectCoordinator sounds;
    ShopSoundEffectCoordinator shopSounds;
    GameplayAudioPauseLease audioPause;

    std::unique_ptr<Core::Domain::TruckRun> run;
    FrameClock clock;
    Page page = Page::Run;
    bool suspended = false;  // the phone shows something else
    bool pausedByPlayer = false;  // also after a suspension: only the player goes on
    bool asksToLeave = false;
    bool leaves = false;  // as soon as everything is saved
    // The last deed has served something or thrown it away. A second press of that click does not mean what lies there now.
    bool hasGone = false;

    GameplayFooterState footer;
    std::array<std::int64_t, 3> starsEarnedAt{};
    GameplayTrashFeedback trash;
    GameplayUnlockPopupPresentation unlocks;
    GameplayUnlockPopupView unlockView;
    PopupOpeningAnimation pauseOpening, returnOpening;
    ShopView shop;
    ShopViewModel shelf;
    std::int64_t shelfWalletRevision = -1;  // of the wallet that the shelf shows
    double time = 0;  // in which the screen was shown, in seconds
    double settledAt = 0;
    WaitingMessage placeMessage;

    DrawObserver observer;
    std::optional<Canvas> canvas;
    std::optional<Canvas> kitchenCanvas;  // whose controls make sounds of their own
};

// For the description of a truck whose screen is of the type Screen.
template <class Screen>
TruckGameplayScreen& CreateTruckScreen(Platform::GameObject& scene, TruckScreenHooks hooks, IPelmoraSfxPlayer& sounds) {
    return scene.Add<Screen>(false, std::move(hooks), sounds);
}

}  // namespace Pelmora::Presentation
