#pragma once

#include <cstdint>

namespace Pelmora::Core::Application {

// A truck's level and run counters. Invalid values throw an ArgumentException that names the parameter.
struct TruckProgressState {
    static constexpr std::int32_t MaximumLevel = 99;

    std::int32_t TruckLevel = 1;
    std::int64_t EndlessRunIndex = 0;  // number of runs with at least one star at level 99
    std::int64_t AttemptIndex = 0;     // number of runs in a row without a star

    TruckProgressState() = default;  // the progress of a new truck
    TruckProgressState(std::int32_t truckLevel, std::int64_t endlessRunIndex, std::int64_t attemptIndex);

    // Returns the progress after a run with 0 to 3 stars. One star is enough for the next level.
    TruckProgressState ApplyRunResult(std::int32_t stars) const;

    bool operator==(const TruckProgressState&) const = default;
};

}  // namespace Pelmora::Core::Application
