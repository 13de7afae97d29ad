#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Services/ServicePopupView.h"
#include "Platform.Base/Tasks/AsyncLock.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Bootstrap {

// What online services show the player, one thing at a time and above everything else. Each task ends when the player is
// done with it; a cancelled one leaves the screen.
class ServiceScreens final : public Platform::Component, public std::enable_shared_from_this<ServiceScreens> {
public:
    ServiceScreens() : Component(-25'000) {}
    static std::shared_ptr<ServiceScreens> Current();

    // Asks who plays. The answer is the account's subject, or none when nobody wants to sign in.
    Platform::Task<std::optional<std::string>> ChooseAccountAsync(Platform::CancellationToken token);
    // What that choice calls the account with this subject.
    static std::string NameOf(const std::string& subject);
    // Asks whether there shall be ads; none when that stays as it was before. Whoever has never said it has to.
    Platform::Task<std::optional<bool>> AskForAdsAsync(std::optional<bool> before, Platform::CancellationToken token);
    // `displayed` completes when the player sees it.
    Platform::Task<> ShowThanksAsync(Platform::CompletionSource<> displayed, Platform::CancellationToken token = {});
    // A card that fills the screen. `displayed` is called when it is there, `watched` when it may be closed.
    struct Card {
        std::string Name;
        std::int64_t CountdownMilliseconds;
        std::function<void()> Displayed, Watched;
    };
    Platform::Task<> ShowCardAsync(Card card, Platform::CancellationToken token);

    // The small card of the pause dialog, on an area of the screen.
    void ShowBanner(std::string card, const Platform::Rect& area) { banner = {std::move(card), area}; }
    void HideBanner() { banner.reset(); }

    // Something of theirs covers the game.
    bool IsOpen() const { return screen != nullptr; }

    void OnGui() override;
    void OnDestroy() override { lifetime.Cancel(); }

    // Lets a test see what is drawn.
    Presentation::DrawObserver Observe;

private:
    // Draws what is open; true when the player is done with it.
    using Screen = std::function<bool(const Presentation::Canvas& canvas)>;
    Platform::Task<> ShowAsync(Screen shown, Platform::CancellationToken token);
    // Draws a popup until it gives an answer.
    template <class Answer>
    Platform::Task<Answer> AskAsync(
        std::function<std::optional<Answer>(Presentation::ServicePopupView& view, const Presentation::Canvas& canvas)>
            draw,
        Platform::CancellationToken token);

    struct Banner {
        std::string Card;
        Platform::Rect Area;
    };

    Platform::CancellationSource lifetime;
    Platform::AsyncLock turns;
    Screen screen;
    Platform::CompletionSource<> done;
    std::optional<Banner> banner;
    Presentation::PopupOpeningAnimation bannerOpening;
};

}  // namespace Pelmora::Bootstrap
