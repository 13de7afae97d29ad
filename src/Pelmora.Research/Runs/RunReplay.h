#pragma once

#include <string>

#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Research/Runs/RunTrace.h"

namespace Pelmora::Research {

struct ReplayVerification {
    bool Succeeded;
    std::string Message;  // "verified", or what differs first
    RecordedRun Actual;
};

// Plays recorded runs again, each in a run of the same setup that has just begun. A trace of another protocol or setup
// fails with an InvalidOperationException.
namespace RunReplay {

// Plays the trace and takes down what comes of it.
RecordedRun Play(RunTrace trace, Core::Domain::TruckRun& run);
// Takes down a run that was played by this trace.
RecordedRun TakeDown(RunTrace trace, const Core::Domain::TruckRun& run);
// Whether the run still goes as it was recorded.
ReplayVerification Verify(const RecordedRun& recorded, Core::Domain::TruckRun& run);

}  // namespace RunReplay
}  // namespace Pelmora::Research
