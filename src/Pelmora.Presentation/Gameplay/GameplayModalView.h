#pragma once

#include <string_view>

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The ad banner of the pause dialog.
class IPauseMrecSlot {
public:
    virtual ~IPauseMrecSlot() = default;
    // Whether the pause dialog has space for an ad banner. The answer must not change during a pause, or the dialog's
    // button would move.
    virtual bool HasBanner() = 0;
    // The pause dialog calls this in each repaint once it is fully open. `slot` is the ad banner's area in pixels.
    virtual void ReportVisible(const Rect& slot) = 0;
};

enum class GameplayReturnChoice { None, Stay, Leave };

// The dialogs above a paused truck screen. The caller must first start the opening animation with
// `opening.SetIdentity()`.
namespace GameplayModalView {

// Draws the pause dialog: a banner, if `slot` has one, and a button. Returns true when the player presses the button to
// continue the run.
bool DrawPause(const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view resumeText,
    IPauseMrecSlot* slot = nullptr);
// Asks the player whether to leave the run.
GameplayReturnChoice DrawReturn(
    const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view message, std::string_view leaveText);

// Returns the largest area for an ad banner with the resume button below it. Both must fit into `area`, in pixels.
Rect PauseMrecRect(const Rect& area);

}  // namespace GameplayModalView

}  // namespace Pelmora::Presentation
