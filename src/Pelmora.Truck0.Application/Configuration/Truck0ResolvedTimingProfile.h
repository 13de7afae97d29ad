#pragma once

#include <cstdint>

namespace Pelmora::Truck0::Application {

// The pace of a level: how often customers come in the warm-up, in the middle and in the finale of a run, how long they
// wait, and what losing one costs.
struct Truck0ResolvedTimingProfile {
    std::int64_t WarmupMeanIntervalMilliseconds;
    std::int64_t MainMeanIntervalMilliseconds;
    std::int64_t FinaleMeanIntervalMilliseconds;
    std::int64_t PatienceMilliseconds;
    std::int32_t TimeoutPenalty;

    Truck0ResolvedTimingProfile(std::int64_t warmupMeanIntervalMilliseconds, std::int64_t mainMeanIntervalMilliseconds,
        std::int64_t finaleMeanIntervalMilliseconds, std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty);
};

}  // namespace Pelmora::Truck0::Application
