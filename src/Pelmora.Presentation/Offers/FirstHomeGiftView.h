#pragma once

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

enum class FirstHomeGiftPhase { Hidden, Available, Claimed };
enum class FirstHomeGiftAction { None, Claim, Close };
// Whether the letter can be put away with the coins still in it.
enum class FirstHomeGiftPresentationRule { AllowUnclaimedDismissal, RequireClaimBeforeClose };

// The letter with the coins that thanks a new player.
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
