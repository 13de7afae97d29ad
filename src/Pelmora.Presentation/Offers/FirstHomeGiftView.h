#pragma once

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

struct FirstHomeGiftSnapshot {
    bool Claimed = false;
    bool CanClaim = true, CanClose = true;
};

enum class FirstHomeGiftAction { None, Claim, Close };

// The letter with the coins that thanks a new player.
class FirstHomeGiftView {
public:
    explicit FirstHomeGiftView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    // For the next time: it opens with a swing.
    void Close() { opening.Reset(); }
    FirstHomeGiftAction Draw(const Canvas& page, const FirstHomeGiftSnapshot& gift);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
