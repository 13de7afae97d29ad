#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Domain {

namespace SharedDeterministicUniformIntervalSampler {

// Evenly from the minimum to the maximum, both included.
std::int64_t SampleMilliseconds(IRandomSource& random, std::int64_t minimumMilliseconds,
    std::int64_t maximumMilliseconds);

}  // namespace SharedDeterministicUniformIntervalSampler

// Customers come in waves: a few shortly after each other, then a pause that takes up the rest of the wave's time.
// However the short intervals fall, a wave of n customers lasts n thirds of the budget.
class ConservedTripletArrivalSequence {
public:
    static constexpr std::string_view PolicyVersion = "conserved-triplet-wave.v1";
    static constexpr std::string_view RandomSizedPolicyVersion = "conserved-random-1-5-wave.v1";

    // Waves are of three customers or, random-sized, of one to five.
    ConservedTripletArrivalSequence(std::int64_t shortMinimumMilliseconds, std::int64_t shortMaximumMilliseconds,
        std::int64_t waveBudgetMilliseconds, bool randomSized);

    std::int64_t SampleNextIntervalMilliseconds(IRandomSource& random);
    std::int32_t CurrentWaveSize() const { return currentWaveSize; }

private:
    std::int64_t shortMinimum;
    std::int64_t shortMaximum;
    std::int64_t waveBudget;
    bool randomSized;
    std::int32_t position = 0;
    std::int64_t remainingBudget = 0;
    std::int32_t currentWaveSize = 3;
};

}  // namespace Pelmora::Core::Domain
