#pragma once

#include <optional>

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The popups with which online services speak to the player, whatever page is open.
class ServicePopupView {
public:
    static constexpr int Players = 3;

    explicit ServicePopupView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : clock(clock), opening(clock) {}

    // Thanks the player; true when they have read it.
    bool DrawThanks(const Canvas& page);

    // Asks whether there shall be ads. Whoever has answered before sees how, and may leave it so.
    struct AdsAnswer {
        std::optional<bool> WantsAds;  // none when it stays as it is
    };
    std::optional<AdsAnswer> DrawPrivacy(const Canvas& page, std::optional<bool> before);

    // Offers to sign in: true to do so, false to leave it. `first` is the name of a player who has to, before others can.
    std::optional<bool> DrawOffer(const Canvas& page, bool canSignIn, const std::string& first = "");

    // The same while the services answer; true when the player has had enough.
    bool DrawSigningIn(const Canvas& page, bool canLeave);

    // Asks who plays. Whoever is chosen cheers for a moment before the answer comes.
    struct SignInAnswer {
        std::optional<int> PlayerNumber;  // from 1; none when nobody wants to sign in
    };
    std::optional<SignInAnswer> DrawSignIn(const Canvas& page);

private:
    const Core::Domain::ISessionClock& clock;
    PopupOpeningAnimation opening;
    int chosen = 0;
    std::int64_t chosenAt = 0;
};

}  // namespace Pelmora::Presentation
