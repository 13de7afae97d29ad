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
    Ignore,       // the touch was cancelled or the window lost its focus: the pressed control must not act
    Used,         // a control has used the event; controls called later see this type
};

// The event of one GUI pass.
struct Event {
    EventType Type = EventType::Repaint;
    EventType RawType = EventType::Repaint;  // keeps the original type when the event is used
    Vec2 Pointer;                            // in screen pixels; Gui::Current converts it for the caller
    Vec2 Wheel;                              // notches of the wheel, positive towards the end of the content
    bool IsRehearsal = false;                // a repaint that only loads pictures and is never shown

    // Whether the player did something that no control has used yet.
    bool IsInput() const { return Type != EventType::Repaint && Type != EventType::Used && Type != EventType::Ignore; }
};

}  // namespace Platform
