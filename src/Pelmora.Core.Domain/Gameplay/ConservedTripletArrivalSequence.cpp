#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using Platform::ArgumentOutOfRangeException;
using Platform::CheckedMultiply;

std::int64_t SharedDeterministicUniformIntervalSampler::SampleMilliseconds(
    IRandomSource& random, std::int64_t minimumMilliseconds, std::int64_t maximumMilliseconds) {
    if (maximumMilliseconds > RunProtocol::DurationMilliseconds || minimumMilliseconds < 1 ||
        maximumMilliseconds < minimumMilliseconds)
        throw ArgumentOutOfRangeException("minimumMilliseconds");
    const auto span = static_cast<std::uint64_t>(maximumMilliseconds - minimumMilliseconds + 1);
    return minimumMilliseconds + static_cast<std::int64_t>(OrderRandomSampler::Rejection(random, span));
}

ArrivalWave ArrivalWave::OfMeanInterval(std::int64_t milliseconds) {
    const auto fifthsRoundedUp = [&](std::int64_t count) {
        return Platform::CheckedAdd(CheckedMultiply(milliseconds, count), 4) / 5;
    };
    return {fifthsRoundedUp(2), fifthsRoundedUp(3), CheckedMultiply(milliseconds, 3)};
}

ConservedTripletArrivalSequence::ConservedTripletArrivalSequence(const ArrivalWave& waves, bool randomSizedWaves)
    : wave(waves), randomSized(randomSizedWaves) {
    const auto& [shortMinimum, shortMaximum, budget] = wave;
    // A wave is two short intervals between three customers, then a pause. The budget must leave time for the pause.
    bool valid = shortMinimum >= 1 && shortMaximum >= shortMinimum && budget <= RunProtocol::DurationMilliseconds &&
        CheckedMultiply(shortMaximum, 2) < budget;
    if (valid && randomSized) {
        // `budget` is the time for a wave of 3 customers. Waves of 1 and of 5 customers must also leave time for the
        // pause after the wave.
        const auto waveOfOne = budget / 3, waveOfFive = budget * 5 / 3;
        const auto pauseAfterFive = waveOfFive - shortMaximum * 4;
        valid = waveOfOne >= shortMinimum && pauseAfterFive >= shortMinimum &&
            waveOfFive <= RunProtocol::DurationMilliseconds;
    }
    if (!valid) throw ArgumentOutOfRangeException("shortMinimumMilliseconds");
}

std::int64_t ConservedTripletArrivalSequence::SampleNextIntervalMilliseconds(IRandomSource& random) {
    using SharedDeterministicUniformIntervalSampler::SampleMilliseconds;
    if (position == 0) {
        currentWaveSize = randomSized ? static_cast<std::int32_t>(SampleMilliseconds(random, 1, 5)) : 3;
        remainingBudget = wave.BudgetMilliseconds * currentWaveSize / 3;
    }
    if (position < currentWaveSize - 1) {
        const auto interval = SampleMilliseconds(random, wave.ShortMinimumMilliseconds, wave.ShortMaximumMilliseconds);
        remainingBudget -= interval;
        ++position;
        return interval;
    }
    position = 0;
    return std::exchange(remainingBudget, 0);  // the wave's remaining time is the pause before the next wave
}

}  // namespace Pelmora::Core::Domain
