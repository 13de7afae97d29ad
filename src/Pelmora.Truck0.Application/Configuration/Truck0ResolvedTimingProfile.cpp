#include "Pelmora.Truck0.Application/Configuration/Truck0ResolvedTimingProfile.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Application {

Truck0ResolvedTimingProfile::Truck0ResolvedTimingProfile(std::int64_t warmupMeanIntervalMilliseconds,
    std::int64_t mainMeanIntervalMilliseconds, std::int64_t finaleMeanIntervalMilliseconds,
    std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty)
    : WarmupMeanIntervalMilliseconds(warmupMeanIntervalMilliseconds),
      MainMeanIntervalMilliseconds(mainMeanIntervalMilliseconds),
      FinaleMeanIntervalMilliseconds(finaleMeanIntervalMilliseconds), PatienceMilliseconds(patienceMilliseconds),
      TimeoutPenalty(timeoutPenalty) {
    const auto require = [](std::int64_t value, std::int64_t minimum, std::int64_t maximum, const char* field) {
        if (value < minimum || value > maximum) throw Platform::ArgumentOutOfRangeException(field);
    };
    require(WarmupMeanIntervalMilliseconds, 500, 60'000, "WarmupMeanIntervalMilliseconds");
    require(MainMeanIntervalMilliseconds, 500, 60'000, "MainMeanIntervalMilliseconds");
    require(FinaleMeanIntervalMilliseconds, 500, 60'000, "FinaleMeanIntervalMilliseconds");
    require(PatienceMilliseconds, 1000, 120'000, "PatienceMilliseconds");
    require(TimeoutPenalty, 0, 100, "TimeoutPenalty");
}

}  // namespace Pelmora::Truck0::Application
