#pragma once

#include "Platform.Engine/Graphics/Geometry.h"

namespace Platform {

enum class EventType {
    Repaint,
    MouseDown,
    MouseUp,
    MouseDrag,    // the pointer moved while it was pressed
    ScrollWheel,
    Back,         // Escape; it presses the topmost button that leads back
    Ignore,       // the window lost its focus: the pressed control must not act
    Used,         // a control has used the event: other controls must ignore it
};

// An input event or a repaint, for which the GUI calls each view once.
struct Event {
    EventType Type = EventType::Repaint;
    EventType RawType = EventType::Repaint;  // still has the original type after a control has used the event
    Vec2 Pointer;  // in screen pixels; Gui::Current() converts it to the view's coordinates
    Vec2 Wheel;  // steps of the wheel, positive to the right and down
    bool IsRehearsal = false;  // a repaint that only loads pictures and is never shown

    // Whether the player did something that no control has used yet.
    bool IsInput() const { return Type != EventType::Repaint && Type != EventType::Used && Type != EventType::Ignore; }
};

}  // namespace Platform
