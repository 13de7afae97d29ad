#pragma once

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

enum class FirstHomeGiftPhase { Hidden, Available, Claimed };
enum class FirstHomeGiftAction { None, Claim, Close };
// Whether the player can close the popup without claiming the coins. So far only tests use `Unconfirmed`: no popup.
enum class FirstHomeGiftPresentationRule { Unconfirmed, AllowUnclaimedDismissal, RequireClaimBeforeClose };

// The popup with a new player's gift: a letter of thanks with coins.
class FirstHomeGiftView {
public:
    explicit FirstHomeGiftView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    FirstHomeGiftAction Draw(const Canvas& page, FirstHomeGiftPhase phase, bool busy,
        FirstHomeGiftPresentationRule rule = FirstHomeGiftPresentationRule::AllowUnclaimedDismissal);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
