#pragma once

#include <optional>

#include <SDL_events.h>

namespace Platform {

// Whether another program has taken the keyboard, as those do that lock the screen. SDL does not tell of it: the window
// still has the focus.
class KeyboardGrab {
public:
    KeyboardGrab();
    void Handle(const SDL_SysWMEvent& event);
    // Every shortcut of the desktop takes it for a moment.
    bool IsLasting() const;

private:
    std::optional<Uint64> since;  // in milliseconds of SDL
};

}  // namespace Platform
