#pragma once

#include <string>

#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Research/Runs/RunTrace.h"

namespace Pelmora::Research {

struct ReplayVerification {
    bool Succeeded;
    std::string Message;  // "verified", or the first difference
    RecordedRun Actual;
};

// Replays recorded runs. Play and Verify need a new run with the recorded setup and version: for any other run, they
// throw an InvalidOperationException.
namespace RunReplay {

// Plays the commands of the trace and returns the recording.
RecordedRun Play(RunTrace trace, Core::Domain::TruckRun& run);
// Returns the recording of a run that was already played: the player's commands (`trace`), the events and the result.
RecordedRun Record(RunTrace trace, const Core::Domain::TruckRun& run);
// Replays the recorded run and checks that the result is still the same.
ReplayVerification Verify(const RecordedRun& recorded, Core::Domain::TruckRun& run);

}  // namespace RunReplay
}  // namespace Pelmora::Research
