#pragma once

#include <string_view>

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// Where a banner may lie over the pause screen. Areas are in pixels.
class IPauseMrecSlot {
public:
    virtual ~IPauseMrecSlot() = default;
    virtual Rect ResolveSlot(const Rect& area) = 0;
    // The slot stands still on the screen now.
    virtual void ReportVisible(const Rect& slot) = 0;
};

enum class GameplayReturnChoice { None, Stay, Leave };

// What lies over a truck screen that stands still. The caller keeps the opening animation and sets its identity.
class GameplayModalView {
public:
    // True when the player goes on. Without a banner slot the button stands alone in the middle.
    static bool DrawPause(const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view resumeText,
        IPauseMrecSlot* slot = nullptr);
    // Asks whether to leave the run.
    static GameplayReturnChoice DrawReturn(const Canvas& screen, const PopupOpeningAnimation& opening,
        std::string_view message, std::string_view leaveText);

    // Where a banner lies that has no place of its own.
    static Rect PauseMrecRect(const Rect& area);
};

}  // namespace Pelmora::Presentation
