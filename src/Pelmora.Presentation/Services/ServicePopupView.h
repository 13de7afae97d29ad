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
        std::optional<bool> WantsAds;  // none if the player keeps the earlier answer
    };
    // Asks whether to show ads. An earlier answer, `before`, is marked and can be kept.
    std::optional<AdsAnswer> DrawPrivacy(const Canvas& page, std::optional<bool> before);

    // Offers to sign in. Returns true if the player accepts, false if the player closes the popup, none without an
    // answer. If the save still has another player's progress, that player must sign in first: `owner` is the name.
    std::optional<bool> DrawOffer(const Canvas& page, bool canSignIn, const std::string& owner = "");

    // Says that the player is being signed in. Returns true when the player cancels, which only `canLeave` allows.
    bool DrawSigningIn(const Canvas& page, bool canLeave);

    struct SignInAnswer {
        std::optional<int> PlayerNumber;  // 1 to 3; none if the player closes the popup without signing in
    };
    // Lets the player choose one of three accounts. The figure of the chosen account cheers for half a second, then the
    // function returns the answer; none before that.
    std::optional<SignInAnswer> DrawSignIn(const Canvas& page);

private:
    const Core::Domain::ISessionClock& clock;
    PopupOpeningAnimation opening;
    int chosen = 0;
    std::int64_t chosenAt = 0;
};

}  // namespace Pelmora::Presentation
