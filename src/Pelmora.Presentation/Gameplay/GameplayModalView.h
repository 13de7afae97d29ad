#pragma once

#include <string_view>

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The banner of the pause screen.
class IPauseMrecSlot {
public:
    virtual ~IPauseMrecSlot() = default;
    // Whether the dialog makes room for a banner. Asked in every pass; the answer should last as long as the pause.
    virtual bool HasBanner() = 0;
    // The room stands still on the screen now. In pixels.
    virtual void ReportVisible(const Rect& slot) = 0;
};

enum class GameplayReturnChoice { None, Stay, Leave };

// What lies over a truck screen that stands still. The caller keeps the opening animation and sets its identity.
namespace GameplayModalView {

// True when the player goes on. Without a banner the button stands alone in the middle.
bool DrawPause(const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view resumeText,
    IPauseMrecSlot* slot = nullptr);
// Asks whether to leave the run.
GameplayReturnChoice DrawReturn(
    const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view message, std::string_view leaveText);

// The largest banner that fits into an area with the button below it. Both in pixels.
Rect PauseMrecRect(const Rect& area);

}  // namespace GameplayModalView

}  // namespace Pelmora::Presentation
