#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Time/ISessionClock.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Canvas/EngineUnscaledSessionClock.h"

namespace Pelmora::Presentation {

// The short animation of a popup that opens. Call SetIdentity() in every GUI pass with the name of the open popup: a
// new name starts the animation.
class PopupOpeningAnimation {
public:
    static constexpr int DurationMilliseconds = 220;

    explicit PopupOpeningAnimation(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : clock(clock) {}

    // Tells the animation which popup is open. `next` can be any unique name; empty if no popup is open.
    void SetIdentity(std::string_view next);
    void Reset() { SetIdentity({}); }
    const std::string& Identity() const { return identity; }
    // From 0 to 1. Changes only while the popup is painted, so that its buttons are always where the player sees them.
    float Progress() const;
    // The matrix that scales the popup about the centre of `panel` while it opens.
    Platform::Matrix Matrix(const Rect& panel) const;

private:
    const Core::Domain::ISessionClock& clock;
    std::string identity;
    std::int64_t openedAt = 0;
    mutable std::int64_t paintedAt = 0;  // when the popup last grew
};

struct PopupFrame {
    std::string_view Id;  // such as "gift"; the dimmed background then has the id "gift.dimmer"
    Rect Panel;
    // The area that must lie inside the safe area: the popup is moved or shrunk until it does. Empty if the popup must
    // keep its position and size.
    Rect Group;
    Color Dimmer = PlayerColors::Dimmer;
    // The id of a record which tells tests that the popup swallows all presses beside its buttons. Empty for no record.
    std::string_view Blocker = {};
};

// The canvas for the content of a popup. The constructor dims the page. The caller must draw the page first, with its
// buttons disabled by `Gui::EnabledScope below(false)`. `opening` is the popup's PopupOpeningAnimation:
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

    // Draws the close button at `offset` from the panel's upper left corner. Returns true when the player presses it.
    bool CloseButton(std::string_view id, Vec2 offset, bool enabled = true) const;

private:
    Vec2 panelCorner;
    std::string_view blocker;
    std::optional<Gui::TransformScope> swing;
};

}  // namespace Pelmora::Presentation
