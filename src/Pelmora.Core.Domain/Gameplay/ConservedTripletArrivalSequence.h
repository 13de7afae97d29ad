#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Domain {

namespace SharedDeterministicUniformIntervalSampler {

// Evenly from the minimum to the maximum, both included.
std::int64_t SampleMilliseconds(
    IRandomSource& random, std::int64_t minimumMilliseconds, std::int64_t maximumMilliseconds);

}  // namespace SharedDeterministicUniformIntervalSampler

// The figures of waves of three customers.
struct ArrivalWave {
    std::int64_t ShortMinimumMilliseconds;  // the limits of the intervals inside a wave
    std::int64_t ShortMaximumMilliseconds;
    std::int64_t BudgetMilliseconds;  // the time that a wave takes up

    // Waves in which customers come this often on average.
    static ArrivalWave OfMeanInterval(std::int64_t milliseconds);
};

// Customers come in waves: a few shortly after each other, then a pause that takes up the rest of the wave's time.
// However the short intervals fall, a wave of n customers lasts n thirds of the budget.
class ConservedTripletArrivalSequence {
public:
    static constexpr std::string_view PolicyVersion = "conserved-triplet-wave.v1";
    static constexpr std::string_view RandomSizedPolicyVersion = "conserved-random-1-5-wave.v1";

    // Waves are of three customers or, random-sized, of one to five.
    ConservedTripletArrivalSequence(const ArrivalWave& wave, bool randomSized);

    std::int64_t SampleNextIntervalMilliseconds(IRandomSource& random);
    std::int32_t CurrentWaveSize() const { return currentWaveSize; }

private:
    ArrivalWave wave;
    bool randomSized;
    std::int32_t position = 0;
    std::int64_t remainingBudget = 0;
    std::int32_t currentWaveSize = 3;
};

}  // namespace Pelmora::Core::Domain
