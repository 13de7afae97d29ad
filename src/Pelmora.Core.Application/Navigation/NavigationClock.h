#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Time/ISessionClock.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Application {

// Reads the time for pages, toasts and celebrations from an ISessionClock. Throws an InvalidOperationException if that
// clock goes back.
class NavigationClock {
public:
    explicit NavigationClock(const Domain::ISessionClock& clock) : clock(clock), last(clock.Now().Milliseconds) {}

    std::int64_t ReadMilliseconds() {
        const auto now = clock.Now().Milliseconds;
        if (now < last) throw Platform::InvalidOperationException("The navigation clock must not move backwards.");
        return last = now;
    }

private:
    const Domain::ISessionClock& clock;
    std::int64_t last;
};

}  // namespace Pelmora::Core::Application
