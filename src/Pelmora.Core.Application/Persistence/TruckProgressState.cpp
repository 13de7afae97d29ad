/*
 * Checks a truck's counters when they are built and derives the next ones from a run's stars. The
 * results of ApplyRunResult go through the checking constructor too, so a run cannot produce
 * counters that the constructor would refuse.
 */
#include "Pelmora.Core.Application/Persistence/TruckProgressState.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Application {

TruckProgressState::TruckProgressState(std::int32_t truckLevel, std::int64_t endlessRunIndex, std::int64_t attemptIndex)
    : TruckLevel(truckLevel), EndlessRunIndex(endlessRunIndex), AttemptIndex(attemptIndex) {
    if (truckLevel < 1 || truckLevel > MaximumLevel) throw Platform::ArgumentOutOfRangeException("truckLevel");
    if (endlessRunIndex < 0) throw Platform::ArgumentOutOfRangeException("endlessRunIndex");
    if (attemptIndex < 0) throw Platform::ArgumentOutOfRangeException("attemptIndex");
    if (endlessRunIndex > 0 && truckLevel < MaximumLevel)
        throw Platform::ArgumentException("Endless progress is valid only at Lv.99.", "endlessRunIndex");
}

TruckProgressState TruckProgressState::ApplyRunResult(std::int32_t stars) const {
    if (stars < 0 || stars > 3) throw Platform::ArgumentOutOfRangeException("stars");
    if (stars == 0) return {TruckLevel, EndlessRunIndex, Platform::CheckedAdd(AttemptIndex, 1)};
    // Both counters restart with a new level. Two stars at level 98 give level 99 with 0 and 0;
    // the next run with a star stays at 99 and gives 1 and 0.
    if (TruckLevel < MaximumLevel) return {TruckLevel + 1, 0, 0};
    return {MaximumLevel, Platform::CheckedAdd(EndlessRunIndex, 1), 0};
}

}  // namespace Pelmora::Core::Application
