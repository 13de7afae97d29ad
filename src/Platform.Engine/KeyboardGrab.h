#pragma once

#include <optional>

#include <SDL_events.h>

namespace Platform {

// Notices when another program takes the keyboard, such as a lock screen. SDL does not report this.
class KeyboardGrab {
public:
    KeyboardGrab();
    void Handle(const SDL_SysWMEvent& event);
    // Whether the keyboard has been taken for more than a second. Desktop shortcuts take it only for a moment.
    bool IsLasting() const;

private:
    std::optional<Uint64> since;  // when another program took the keyboard, in SDL's milliseconds; none if it is free
};

}  // namespace Platform
