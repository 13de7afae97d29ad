#pragma once

#include <chrono>

#include "Pelmora.Core.Domain/Time/ISessionClock.h"

namespace Pelmora::Presentation {

// The real time since this clock was created. It also runs while the game is paused.
class EngineUnscaledSessionClock final : public Core::Domain::ISessionClock {
public:
    // The default clock of all views.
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
