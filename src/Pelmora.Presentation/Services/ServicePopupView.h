#pragma once

#include <optional>

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The popups of the online services, such as signing in. They can appear above any page.
class ServicePopupView {
public:
    static constexpr int Players = 3;

    explicit ServicePopupView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : clock(clock), opening(clock) {}

    // Asks the player to recommend the game. Returns true when the player closes the popup.
    bool DrawThanks(const Canvas& page);

    struct AdsAnswer {
        std::optional<bool> WantsAds;  // none if the player closes the popup: the earlier answer then stays valid
    };
    // Asks the player whether to show ads. `before` is the earlier answer; without one, the popup has no close button.
    std::optional<AdsAnswer> DrawPrivacy(const Canvas& page, std::optional<bool> before);

    // Offers to sign in. Returns true if the player accepts, false if the player closes the popup, none before the
    // player answers. If `owner` is not empty, the popup says that the player with this name must sign in first.
    std::optional<bool> DrawOffer(const Canvas& page, bool canSignIn, const std::string& owner = "");

    // Says that the player is being signed in. Returns true when the player cancels, if `canLeave` allows it.
    bool DrawSigningIn(const Canvas& page, bool canLeave);

    struct SignInAnswer {
        std::optional<int> PlayerNumber;  // the chosen account, 1 to 3; none if the player closes the popup
    };
    // Lets the player choose one of three accounts. Returns the answer after a short animation, none before that.
    std::optional<SignInAnswer> DrawSignIn(const Canvas& page);

private:
    const Core::Domain::ISessionClock& clock;
    PopupOpeningAnimation opening;
    int chosen = 0;
    std::int64_t chosenAt = 0;
};

}  // namespace Pelmora::Presentation
