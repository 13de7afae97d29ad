/*
 * Builds the pace of a level and refuses figures out of range. AroundMean returns through the
 * constructor, so the intervals that it derives are checked as well.
 */
#include "Pelmora.Truck0.Application/Configuration/Truck0ResolvedTimingProfile.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Truck0::Application {

using Platform::RequireRange;

Truck0ResolvedTimingProfile::Truck0ResolvedTimingProfile(std::int64_t warmupMeanIntervalMilliseconds,
    std::int64_t mainMeanIntervalMilliseconds, std::int64_t finaleMeanIntervalMilliseconds,
    std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty)
    : WarmupMeanIntervalMilliseconds(
          RequireRange(warmupMeanIntervalMilliseconds, 500, 60'000, "WarmupMeanIntervalMilliseconds")),
      MainMeanIntervalMilliseconds(
          RequireRange(mainMeanIntervalMilliseconds, 500, 60'000, "MainMeanIntervalMilliseconds")),
      FinaleMeanIntervalMilliseconds(
          RequireRange(finaleMeanIntervalMilliseconds, 500, 60'000, "FinaleMeanIntervalMilliseconds")),
      PatienceMilliseconds(RequireRange(patienceMilliseconds, 1000, 120'000, "PatienceMilliseconds")),
      TimeoutPenalty(RequireRange(timeoutPenalty, 0, 100, "TimeoutPenalty")) {}

Truck0ResolvedTimingProfile Truck0ResolvedTimingProfile::AroundMean(
    std::int64_t mainMeanIntervalMilliseconds, std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty) {
    const auto mean = mainMeanIntervalMilliseconds;
    // Multiplies first, because 6 / 5 alone is 1 in whole numbers. Fractions are dropped: 6501
    // gives 7801, 6501 and 5200. The limits of 500 and 60'000 also apply to the outer two, so the
    // mean itself must be from 625 to 50'000.
    return {mean * 6 / 5, mean, mean * 4 / 5, patienceMilliseconds, timeoutPenalty};
}

}  // namespace Pelmora::Truck0::Application
