#pragma once

#include <cstdint>

namespace Pelmora::Core::Application {

// How far a truck has come. Failed rules are argument errors that name the parameter.
struct TruckProgressState {
    static constexpr std::int32_t MaximumLevel = 99;

    std::int32_t TruckLevel = 1;
    std::int64_t EndlessRunIndex = 0;  // runs with a star at the highest level
    std::int64_t AttemptIndex = 0;     // runs without a star since the last progress

    TruckProgressState() = default;  // where every truck begins
    TruckProgressState(std::int32_t truckLevel, std::int64_t endlessRunIndex, std::int64_t attemptIndex);

    // The progress after a run with 0 to 3 stars: any star is enough for the next level.
    TruckProgressState ApplyRunResult(std::int32_t stars) const;

    bool operator==(const TruckProgressState&) const = default;
};

}  // namespace Pelmora::Core::Application
