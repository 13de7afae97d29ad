#pragma once

#include <algorithm>
#include <cstdint>

namespace Pelmora::Truck0::Application {

// The pace of a level: the mean intervals between customers in the warm-up, the middle and the finale of a run, and how
// long customers wait.
struct Truck0ResolvedTimingProfile {
    std::int64_t WarmupMeanIntervalMilliseconds;
    std::int64_t MainMeanIntervalMilliseconds;
    std::int64_t FinaleMeanIntervalMilliseconds;
    std::int64_t PatienceMilliseconds;
    std::int32_t TimeoutPenalty;  // no longer has an effect; stays because the ids of recorded runs contain it

    Truck0ResolvedTimingProfile(std::int64_t warmupMeanIntervalMilliseconds, std::int64_t mainMeanIntervalMilliseconds,
        std::int64_t finaleMeanIntervalMilliseconds, std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty);
    // Returns a profile with this mean interval between customers in the middle of a run. In the warm-up, the interval
    // is 20% longer, in the finale 20% shorter.
    static Truck0ResolvedTimingProfile AroundMean(
        std::int64_t mainMeanIntervalMilliseconds, std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty);

    // The shortest and the longest random interval between two customers. Both stay the same during the whole run.
    std::int64_t ShortestIntervalMilliseconds() const {
        return std::max<std::int64_t>(500, MainMeanIntervalMilliseconds / 2);
    }
    std::int64_t LongestIntervalMilliseconds() const {
        return std::min<std::int64_t>(30'000, MainMeanIntervalMilliseconds * 2);
    }
};

}  // namespace Pelmora::Truck0::Application
