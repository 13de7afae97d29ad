#pragma once

#include <string>

#include "Pelmora.Truck0.Application/Debugging/Truck0DebugTrace.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

namespace Pelmora::Truck0::Application {

struct Truck0ReplayVerification {
    bool Succeeded;
    std::string Message;  // "verified", or what differs first
    Truck0RecordedTrace Actual;
};

// Plays recorded runs again. A trace of another protocol or configuration than this build's fails with an
// InvalidOperationException.
class Truck0DebugReplayService {
public:
    // Plays the trace in a run of its own and takes down what comes of it. The first form builds the run from the ids
    // in the trace.
    static Truck0RecordedTrace Record(Truck0DebugTrace trace);
    static Truck0RecordedTrace Record(Truck0DebugTrace trace, const Domain::BaseRamenRunFixture& fixture);
    // Takes down a run that was played by this trace.
    static Truck0RecordedTrace Record(Truck0DebugTrace trace, const Domain::Truck0BaseRamenRun& run);

    // Whether the run still goes as it was recorded.
    static Truck0ReplayVerification Verify(const Truck0RecordedTrace& recorded);
    static Truck0ReplayVerification Verify(
        const Truck0RecordedTrace& recorded, const Domain::BaseRamenRunFixture& fixture);
};

}  // namespace Pelmora::Truck0::Application
