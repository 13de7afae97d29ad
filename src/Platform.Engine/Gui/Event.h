#pragma once

#include "Platform.Engine/Graphics/Geometry.h"

namespace Platform {

enum class EventType {
    Repaint,
    MouseDown,
    MouseUp,
    MouseDrag,    // moved with a button held
    ScrollWheel,
    Back,         // Escape: the topmost button that leads back takes it
    Ignore,       // the touch was cancelled or the window lost its focus: drop what is pressed
    Used,         // somebody took the event; the rest of the pass sees this
};

// What one pass of the GUI is about.
struct Event {
    EventType Type = EventType::Repaint;
    EventType RawType = EventType::Repaint;  // stays when the event is used
    Vec2 Pointer;                            // in the coordinates of whoever asks
    Vec2 Wheel;                              // positive towards the end of the content, in notches
    bool IsRehearsal = false;                // a repaint that nobody will see

    // What the player did, as opposed to what the screen wants.
    bool IsInput() const { return Type != EventType::Repaint && Type != EventType::Used && Type != EventType::Ignore; }
};

}  // namespace Platform
