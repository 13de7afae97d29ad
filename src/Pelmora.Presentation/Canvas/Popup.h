#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Time/ISessionClock.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Canvas/EngineUnscaledSessionClock.h"

namespace Pelmora::Presentation {

// The short swing with which a popup opens. It starts when the identity of what is shown changes, so a view sets that
// in every pass.
class PopupOpeningAnimation {
public:
    static constexpr int DurationMilliseconds = 220;

    explicit PopupOpeningAnimation(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : clock(clock) {}

    // Empty: nothing is open.
    void SetIdentity(std::string_view next);
    void Reset() { SetIdentity({}); }
    const std::string& Identity() const { return identity; }
    float Progress() const;
    // Scales about the panel's centre, in the coordinates of the panel.
    Platform::Matrix Matrix(const Rect& panel) const;

private:
    const Core::Domain::ISessionClock& clock;
    std::string identity;
    std::int64_t openedAt = 0;
};

struct PopupFrame {
    std::string_view Id;  // "gift": its dimmer is "gift.dimmer"
    Rect Panel;
    Rect Group;  // the panel with everything around it, which stays inside the safe area; none: the page has fitted it
    Color Dimmer = PlayerColors::Dimmer;
};

// A popup for as long as this object lives: it dims the page and is the canvas of what lies on the popup. Its own
// buttons act; every other tap ends here. The page is drawn before it, with `Gui::EnabledScope below(false)`.
//
//     opening.SetIdentity("gift");
//     PopupScope popup(page, Frame, opening);
//     popup.Art("GlobalPages/Commerce/popup-medium", Frame.Panel);
//     if (popup.CloseButton("gift.close", {1764, -162}, canClose)) close();
class PopupScope : public Canvas {
public:
    PopupScope(const Canvas& page, const PopupFrame& frame, const PopupOpeningAnimation& opening);
    ~PopupScope();
    PopupScope(const PopupScope&) = delete;

    // Picture and button, placed from the panel's upper left corner.
    bool CloseButton(std::string_view id, Vec2 offset, bool enabled = true) const;

private:
    Vec2 panelCorner;
    std::optional<Gui::TransformScope> swing;
};

}  // namespace Pelmora::Presentation
