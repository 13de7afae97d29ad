/*
 * Times how long the keyboard has been grabbed, from X11 focus messages; without X11 support in
 * SDL, `since` stays empty.
 */
#include "Platform.Engine/KeyboardGrab.h"

#include <SDL_syswm.h>
#include <SDL_timer.h>

namespace Platform {

namespace {

constexpr Uint64 MomentMilliseconds = 1000;

}  // namespace

KeyboardGrab::KeyboardGrab() {
    // SDL leaves these system messages off by default.
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
}

void KeyboardGrab::Handle([[maybe_unused]] const SDL_SysWMEvent& event) {
#ifdef SDL_VIDEO_DRIVER_X11
    if (event.msg->subsystem != SDL_SYSWM_X11) return;
    const XEvent& message = event.msg->msg.x11.event;
    // An ordinary change of focus has another mode and starts no timing.
    if (message.type == FocusOut && message.xfocus.mode == NotifyGrab) since = SDL_GetTicks64();
    if (message.type == FocusIn) since.reset();
#endif
}

bool KeyboardGrab::IsLasting() const {
    return since && SDL_GetTicks64() - *since > MomentMilliseconds;
}

}  // namespace Platform
