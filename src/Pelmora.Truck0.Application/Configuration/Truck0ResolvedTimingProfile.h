#pragma once

#include <algorithm>
#include <cstdint>

namespace Pelmora::Truck0::Application {

// The pace of a level: how often customers come in the warm-up, in the middle and in the finale of a run, and how long
// they wait.
struct Truck0ResolvedTimingProfile {
    std::int64_t WarmupMeanIntervalMilliseconds;
    std::int64_t MainMeanIntervalMilliseconds;
    std::int64_t FinaleMeanIntervalMilliseconds;
    std::int64_t PatienceMilliseconds;
    std::int32_t TimeoutPenalty;  // tells profiles apart, and changes no run

    Truck0ResolvedTimingProfile(std::int64_t warmupMeanIntervalMilliseconds, std::int64_t mainMeanIntervalMilliseconds,
        std::int64_t finaleMeanIntervalMilliseconds, std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty);
    // A run that begins a fifth slower than its middle and ends a fifth faster.
    static Truck0ResolvedTimingProfile AroundMean(
        std::int64_t mainMeanIntervalMilliseconds, std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty);

    // The limits of intervals that scatter around the means.
    std::int64_t ShortestIntervalMilliseconds() const {
        return std::max<std::int64_t>(500, MainMeanIntervalMilliseconds / 2);
    }
    std::int64_t LongestIntervalMilliseconds() const {
        return std::min<std::int64_t>(30'000, MainMeanIntervalMilliseconds * 2);
    }
};

}  // namespace Pelmora::Truck0::Application
