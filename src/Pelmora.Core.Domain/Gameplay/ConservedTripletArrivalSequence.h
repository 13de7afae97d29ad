#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Domain {

namespace SharedDeterministicUniformIntervalSampler {

// Returns a random time between the two limits, both included. All values are equally likely.
std::int64_t SampleMilliseconds(
    IRandomSource& random, std::int64_t minimumMilliseconds, std::int64_t maximumMilliseconds);

}  // namespace SharedDeterministicUniformIntervalSampler

// The timing of waves of three customers.
struct ArrivalWave {
    std::int64_t ShortMinimumMilliseconds;  // shortest time between two customers of a wave
    std::int64_t ShortMaximumMilliseconds;  // longest time between two customers of a wave
    std::int64_t BudgetMilliseconds;  // length of a wave including the pause after it

    // Waves in which, on average, one customer comes every `milliseconds`.
    static ArrivalWave OfMeanInterval(std::int64_t milliseconds);
};

// Chooses the time until the next customer. Customers come in waves: a few shortly after each other, then a pause.
// Larger waves have a longer pause, so that the average number of customers per minute stays the same.
class ConservedTripletArrivalSequence {
public:
    static constexpr std::string_view PolicyVersion = "conserved-triplet-wave.v1";
    static constexpr std::string_view RandomSizedPolicyVersion = "conserved-random-1-5-wave.v1";

    // Each wave has three customers or, if `randomSized`, one to five.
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
