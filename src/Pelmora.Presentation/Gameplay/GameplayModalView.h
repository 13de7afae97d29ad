#pragma once

#include <string_view>

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The ad banner of the pause dialog.
class IPauseMrecSlot {
public:
    virtual ~IPauseMrecSlot() = default;
    // Whether the pause dialog shows a banner. The answer should stay the same during a pause: the dialog asks again in
    // every pass and would move its button.
    virtual bool HasBanner() = 0;
    // Called in each repaint after the dialog has finished opening. `slot` is the banner's area in pixels.
    virtual void ReportVisible(const Rect& slot) = 0;
};

enum class GameplayReturnChoice { None, Stay, Leave };

// The dialogs above a paused truck screen. The caller owns the opening animation and sets its identity.
namespace GameplayModalView {

// Draws the pause dialog: a button that continues the run, and above it a banner if `slot` has one. Returns true when
// the player presses the button.
bool DrawPause(const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view resumeText,
    IPauseMrecSlot* slot = nullptr);
// Asks the player whether to leave the run.
GameplayReturnChoice DrawReturn(
    const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view message, std::string_view leaveText);

// The largest banner that fits into `area` together with the button below it. `area` and the result are in pixels.
Rect PauseMrecRect(const Rect& area);

}  // namespace GameplayModalView

}  // namespace Pelmora::Presentation
