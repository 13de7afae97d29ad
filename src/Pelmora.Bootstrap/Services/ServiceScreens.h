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

// The popups and ad cards of the online services, on top of everything else, one at a time. A task such as
// ChooseAccountAsync ends when the player closes its popup. Cancelling the task closes the popup.
class ServiceScreens final : public Platform::Component, public std::enable_shared_from_this<ServiceScreens> {
public:
    ServiceScreens() : Component(-25'000) {}
    static std::shared_ptr<ServiceScreens> Current();

    // Lets the player choose an account. Returns the account's id; none if the player closes the popup.
    Platform::Task<std::optional<std::string>> ChooseAccountAsync(Platform::CancellationToken token);
    // Returns the name that the player sees for the account with this PlatformSubject (its id), such as "Player 2".
    static std::string NameOf(const std::string& subject);
    // Asks whether the player wants ads. Returns none if the player keeps the earlier answer `before`. A player without
    // an earlier answer must choose.
    Platform::Task<std::optional<bool>> AskForAdsAsync(std::optional<bool> before, Platform::CancellationToken token);
    // Asks the player to tell friends about the game. `displayed` completes when the popup appears.
    Platform::Task<> AskToRecommendAsync(
        Platform::CompletionSource<> displayed, Platform::CancellationToken token = {});
    // A full-screen ad. `Displayed` is called when it appears, `Watched` when the countdown has ended.
    struct Card {
        std::string Name;
        std::int64_t CountdownMilliseconds;
        std::function<void()> Displayed, Watched;
    };
    Platform::Task<> ShowCardAsync(Card card, Platform::CancellationToken token);

    // Shows the ad with the name `card` in `area` of the pause dialog, until HideBanner is called.
    void ShowBanner(std::string card, const Platform::Rect& area) { banner = {std::move(card), area}; }
    void HideBanner() { banner.reset(); }

    // Whether a popup or a full-screen ad of the services covers the game.
    bool IsOpen() const { return screen != nullptr; }

    void OnGui() override;
    void OnDestroy() override { lifetime.Cancel(); }

    // For tests: receives everything that is drawn.
    Presentation::DrawObserver Observe;

private:
    // Draws a popup or a full-screen ad. Returns true when the player has closed it.
    using Screen = std::function<bool(const Presentation::Canvas& canvas)>;
    Platform::Task<> ShowAsync(Screen shown, Platform::CancellationToken token);
    // Shows a popup until `draw` returns an answer.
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
