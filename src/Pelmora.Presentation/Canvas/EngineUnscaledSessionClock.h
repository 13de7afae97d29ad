#pragma once

#include <chrono>

#include "Pelmora.Core.Domain/Time/ISessionClock.h"

namespace Pelmora::Presentation {

// Real time since it was made: nothing in the game stops or stretches it.
class EngineUnscaledSessionClock final : public Core::Domain::ISessionClock {
public:
    // For views that are given no clock.
    static const EngineUnscaledSessionClock& Shared() {
        static const EngineUnscaledSessionClock clock;
        return clock;
    }

    Core::Domain::SessionTime Now() const override {
        using namespace std::chrono;
        return Core::Domain::SessionTime(duration_cast<milliseconds>(steady_clock::now() - started).count());
    }

private:
    std::chrono::steady_clock::time_point started = std::chrono::steady_clock::now();
};

}  // namespace Pelmora::Presentation
