#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using Platform::ArgumentOutOfRangeException;
using Platform::CheckedMultiply;

std::int64_t SharedDeterministicUniformIntervalSampler::SampleMilliseconds(IRandomSource& random,
    std::int64_t minimumMilliseconds, std::int64_t maximumMilliseconds) {
    if (maximumMilliseconds > RunProtocol::DurationMilliseconds || minimumMilliseconds < 1 ||
        maximumMilliseconds < minimumMilliseconds)
        throw ArgumentOutOfRangeException("minimumMilliseconds");
    const auto span = static_cast<std::uint64_t>(maximumMilliseconds - minimumMilliseconds + 1);
    return minimumMilliseconds + static_cast<std::int64_t>(OrderRandomSampler::Rejection(random, span));
}

ConservedTripletArrivalSequence::ConservedTripletArrivalSequence(std::int64_t shortMinimumMilliseconds,
    std::int64_t shortMaximumMilliseconds, std::int64_t waveBudgetMilliseconds, bool randomSizedWaves)
    : shortMinimum(shortMinimumMilliseconds), shortMaximum(shortMaximumMilliseconds),
      waveBudget(waveBudgetMilliseconds), randomSized(randomSizedWaves) {
    bool valid = shortMinimum >= 1 && shortMaximum >= shortMinimum &&
                 waveBudget <= RunProtocol::DurationMilliseconds && CheckedMultiply(shortMaximum, 2) < waveBudget;
    if (valid && randomSized) {
        const auto longestWave = waveBudget * 5 / 3;
        valid = waveBudget / 3 >= shortMinimum && longestWave - shortMaximum * 4 >= shortMinimum &&
                longestWave <= RunProtocol::DurationMilliseconds;
    }
    if (!valid) throw ArgumentOutOfRangeException("shortMinimumMilliseconds");
}

std::int64_t ConservedTripletArrivalSequence::SampleNextIntervalMilliseconds(IRandomSource& random) {
    using SharedDeterministicUniformIntervalSampler::SampleMilliseconds;
    if (position == 0) {
        currentWaveSize = randomSized ? static_cast<std::int32_t>(SampleMilliseconds(random, 1, 5)) : 3;
        remainingBudget = waveBudget * currentWaveSize / 3;
    }
    if (position < currentWaveSize - 1) {
        const auto interval = SampleMilliseconds(random, shortMinimum, shortMaximum);
        remainingBudget -= interval;
        ++position;
        return interval;
    }
    position = 0;
    return std::exchange(remainingBudget, 0);
}

}  // namespace Pelmora::Core::Domain
