/*
 * Checks the timing of randomly arriving customers and draws the interval from one customer to the
 * next. The constructor rejects parameters that contradict each other, so the later methods do not
 * check them again. A run calls CreateIntervalSequence() and samples from the result: for
 * ConservedTripletWave the sequence draws from its own wave object, otherwise it passes the call
 * back to the fixture, which picks a sampler by model. AppendCanonical writes the same parameters
 * as text for the fingerprint of the run setup.
 */
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenDynamicArrivalFixture.h"

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Truck0.Domain/Gameplay/DeterministicErlangIntervalSampler.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Domain {

using Core::Domain::ConservedTripletArrivalSequence;
using Core::Domain::CustomerArrivalTimeline;
using Core::Domain::RunProtocol::DurationMilliseconds;
using Platform::ArgumentException;
using Platform::ArgumentOutOfRangeException;
using Platform::RequireAtLeast;
using Platform::RequireRange;
using enum BaseRamenArrivalIntervalModel;

namespace {

// An interval of 0 is rejected. The upper limit also bounds later products such as `shortMaximum *
// 2`.
void RequireInterval(std::int64_t value, const char* parameterName) {
    Platform::RequireRange(value, 1, DurationMilliseconds, parameterName);
}

// The returned names become part of the hashed run setup, so changing one changes the fingerprint
// of the setups that use that model. The wave model leaves the switch by `break` and gets its name
// from the sequence class that implements it.
std::string_view ModelVersion(BaseRamenArrivalIntervalModel model) {
    switch (model) {
        case IntegerErlang: return "integer-erlang.v1";
        case IntegerUniformInclusive: return "integer-uniform-inclusive.v1";
        case ConservedTripletWave: break;
    }
    return ConservedTripletArrivalSequence::PolicyVersion;
}

// Throws if a customer could overtake the previous one on the way to the queue.
void RequireArrivalOrder(std::int64_t walkingIn, std::int64_t shortestInterval) {
    // Without a walk there is no one to overtake, so a duration of 0 accepts any interval.
    if (walkingIn != 0 &&
        shortestInterval < CustomerArrivalTimeline::MinimumStartIntervalToPreserveArrivalOrder(walkingIn))
        throw ArgumentException("The minimum arrival interval must preserve customer arrival order.");
}

}  // namespace

BaseRamenDynamicArrivalFixture::BaseRamenDynamicArrivalFixture(const BaseRamenArrivalParameters& parameters)
    : BaseRamenArrivalParameters(parameters) {
    const auto minimum = MinimumIntervalMilliseconds;
    const auto maximum = MaximumIntervalMilliseconds;
    const auto mean = MainMeanIntervalMilliseconds;
    const auto shortMinimum = WaveShortMinimumIntervalMilliseconds;
    const auto shortMaximum = WaveShortMaximumIntervalMilliseconds;
    const auto budget = WaveBudgetMilliseconds;

    RequireRange(FirstArrivalAtMs, 0, DurationMilliseconds, "firstArrivalAtMs");
    RequireAtLeast(WalkingInMilliseconds, 0, "walkingInMilliseconds");
    RequireAtLeast(RefillDelayMilliseconds, 0, "refillDelayMilliseconds");
    RequireAtLeast(PatienceMilliseconds, 1, "patienceMilliseconds");
    RequireAtLeast(DemandRevenueCoins, 0, "demandRevenueCoins");
    Platform::RequireDefined(IntervalModel, "intervalModel");
    // Models without a shape must leave it at 0. A shape of 4 passes with IntegerErlang and throws
    // with IntegerUniformInclusive; 17 throws with both.
    const bool shapeFits = IntervalModel == IntegerErlang ? ErlangShape >= 1 && ErlangShape <= 16 : ErlangShape == 0;
    if (!shapeFits) throw ArgumentOutOfRangeException("erlangShape");
    RequireInterval(minimum, "minimumIntervalMilliseconds");
    RequireInterval(maximum, "maximumIntervalMilliseconds");
    RequireInterval(WarmupMeanIntervalMilliseconds, "warmupMeanIntervalMilliseconds");
    RequireInterval(mean, "mainMeanIntervalMilliseconds");
    RequireInterval(FinaleMeanIntervalMilliseconds, "finaleMeanIntervalMilliseconds");
    if (maximum < minimum) throw ArgumentException("The minimum arrival interval cannot exceed the maximum interval.");
    RequireArrivalOrder(WalkingInMilliseconds, minimum);

    const bool hasConstantMean = WarmupMeanIntervalMilliseconds == mean && FinaleMeanIntervalMilliseconds == mean;
    // Doubling the mean avoids a rounded division. Bounds of 3000 and 5000 need a mean of 4000,
    // while 3000 and 5001 fail with any mean, because their sum is odd.
    if (IntervalModel == IntegerUniformInclusive && !(hasConstantMean && mean * 2 == minimum + maximum))
        throw ArgumentException("Uniform arrival phases must all equal the exact midpoint of the inclusive bounds.");
    if (IntervalModel == ConservedTripletWave) {
        RequireInterval(shortMinimum, "waveShortMinimumIntervalMilliseconds");
        RequireInterval(shortMaximum, "waveShortMaximumIntervalMilliseconds");
        RequireInterval(budget, "waveBudgetMilliseconds");
        // With a budget of 12000, a short maximum of 6000 would use up the whole budget and
        // throws; 5999 leaves a pause of 2.
        if (shortMaximum < shortMinimum || shortMaximum * 2 >= budget)
            throw ArgumentException("Conserved triplet wave bounds do not leave a positive recovery interval.");
        // Every `budget` milliseconds, a wave of three customers arrives: two short intervals, then a pause.
        const auto longestPause = budget - shortMinimum * 2, shortestPause = budget - shortMaximum * 2;
        // The general limits must agree with the wave limits. Short intervals from 1000 to 2000
        // and a budget of 12000 need a minimum of 1000, a maximum of 12000 - 2 * 1000 = 10000 and
        // means of 4000. The mean is rounded down, so a budget of 10000 needs 3333.
        // CreateConservedTripletWave uses the same formulas: change both together.
        const bool hasWaveLimits = minimum == shortMinimum && maximum == longestPause;
        if (!hasWaveLimits || !hasConstantMean || mean != budget / 3)
            throw ArgumentException("Conserved triplet wave derived intervals are inconsistent.");
        // The earlier check covers only `minimum`, but the pause can be shorter than that: short
        // intervals from 2000 to 2900 with a budget of 6000 can leave a pause of 6000 - 5800 =
        // 200.
        RequireArrivalOrder(WalkingInMilliseconds, shortestPause);
    } else if (shortMinimum != 0 || shortMaximum != 0 || budget != 0) {
        // AppendCanonical writes the wave values only for the wave model, so values left in
        // another model would not show in the text.
        throw ArgumentException("Wave parameters are only valid for the conserved triplet model.");
    }
}

// Derives the general limits and the means from the wave limits, then leaves the other arguments
// to the constructor. The constructor also throws if the longest pause is below the short minimum,
// so the budget must be at least three times that minimum: 2500 needs a budget of 7500 or more.
BaseRamenDynamicArrivalFixture BaseRamenDynamicArrivalFixture::CreateConservedTripletWave(std::int64_t firstArrivalAtMs,
    std::int64_t walkingInMilliseconds, std::int64_t refillDelayMilliseconds, std::int64_t patienceMilliseconds,
    std::int32_t demandRevenueCoins, std::int64_t shortMinimumIntervalMilliseconds,
    std::int64_t shortMaximumIntervalMilliseconds, std::int64_t waveBudgetMilliseconds) {
    // The constructor repeats these checks, but here they run before the derived values are
    // calculated and name this function's own parameters.
    RequireInterval(shortMinimumIntervalMilliseconds, "shortMinimumIntervalMilliseconds");
    RequireInterval(shortMaximumIntervalMilliseconds, "shortMaximumIntervalMilliseconds");
    RequireInterval(waveBudgetMilliseconds, "waveBudgetMilliseconds");
    if (shortMaximumIntervalMilliseconds < shortMinimumIntervalMilliseconds)
        throw ArgumentException("The wave short-interval maximum cannot be below its minimum.");
    if (shortMaximumIntervalMilliseconds * 2 >= waveBudgetMilliseconds)
        throw ArgumentException("A conserved triplet wave must leave a positive recovery interval.");
    // A wave has three customers: two short intervals, then a pause for the rest of the budget.
    const auto mean = waveBudgetMilliseconds / 3;
    const auto longestPause = waveBudgetMilliseconds - shortMinimumIntervalMilliseconds * 2;
    return BaseRamenDynamicArrivalFixture({
        .FirstArrivalAtMs = firstArrivalAtMs,
        .WalkingInMilliseconds = walkingInMilliseconds,
        .RefillDelayMilliseconds = refillDelayMilliseconds,
        .PatienceMilliseconds = patienceMilliseconds,
        .DemandRevenueCoins = demandRevenueCoins,
        .IntervalModel = ConservedTripletWave,
        .MinimumIntervalMilliseconds = shortMinimumIntervalMilliseconds,
        .MaximumIntervalMilliseconds = longestPause,
        .WarmupMeanIntervalMilliseconds = mean,
        .MainMeanIntervalMilliseconds = mean,
        .FinaleMeanIntervalMilliseconds = mean,
        .WaveShortMinimumIntervalMilliseconds = shortMinimumIntervalMilliseconds,
        .WaveShortMaximumIntervalMilliseconds = shortMaximumIntervalMilliseconds,
        .WaveBudgetMilliseconds = waveBudgetMilliseconds,
    });
}

BaseRamenDynamicArrivalFixture BaseRamenDynamicArrivalFixture::WithRandomSizedWaves() const {
    if (IntervalModel != ConservedTripletWave)
        throw Platform::InvalidOperationException("Random wave sizes require wave timing parameters.");
    // The timing parameters stay as they are. The flag reaches the sampler through
    // BaseRamenArrivalIntervalSequence and the fingerprint through AppendCanonical.
    auto copy = *this;
    copy.randomSizedWaves = true;
    return copy;
}

std::int64_t BaseRamenDynamicArrivalFixture::GetMeanIntervalMilliseconds(std::int64_t sessionTimeMilliseconds) const {
    RequireRange(sessionTimeMilliseconds, 0, DurationMilliseconds, "sessionTimeMilliseconds");
    // Each boundary belongs to the later phase: 19999 still gives the warmup mean and 20000 the
    // main mean, 94999 the main mean and 95000 the finale mean.
    if (sessionTimeMilliseconds < 20'000) return WarmupMeanIntervalMilliseconds;
    return sessionTimeMilliseconds < 95'000 ? MainMeanIntervalMilliseconds : FinaleMeanIntervalMilliseconds;
}

std::int64_t BaseRamenDynamicArrivalFixture::SampleNextIntervalMilliseconds(
    Core::Domain::IRandomSource& arrivalRandom, std::int64_t sessionTimeMilliseconds) const {
    // Only the Erlang model uses the session time, so a time outside the run throws only there, in
    // GetMeanIntervalMilliseconds.
    switch (IntervalModel) {
        case IntegerUniformInclusive:
            return Core::Domain::SharedDeterministicUniformIntervalSampler::SampleMilliseconds(
                arrivalRandom, MinimumIntervalMilliseconds, MaximumIntervalMilliseconds);
        case IntegerErlang:
            return DeterministicErlangIntervalSampler::SampleMilliseconds(arrivalRandom, ErlangShape,
                GetMeanIntervalMilliseconds(sessionTimeMilliseconds), MinimumIntervalMilliseconds,
                MaximumIntervalMilliseconds);
        case ConservedTripletWave: break;  // for customers in waves, the caller must use CreateIntervalSequence()
    }
    throw Platform::InvalidOperationException("Conserved triplet arrivals require a per-run interval sequence.");
}

// The result keeps a pointer to this fixture, so do not call this on a temporary object.
BaseRamenArrivalIntervalSequence BaseRamenDynamicArrivalFixture::CreateIntervalSequence() const {
    return BaseRamenArrivalIntervalSequence(*this);
}

void BaseRamenDynamicArrivalFixture::AppendCanonical(Core::Domain::EventData& text) const {
    text.Add("arrival-model", ModelVersion(IntervalModel));
    text.Add("first-arrival-ms", FirstArrivalAtMs, "walking-in-ms", WalkingInMilliseconds, "refill-delay-ms",
        RefillDelayMilliseconds, "dynamic-patience-ms", PatienceMilliseconds, "dynamic-revenue", DemandRevenueCoins);
    if (IntervalModel == IntegerErlang) text.Add("arrival-shape", ErlangShape);
    if (IntervalModel == ConservedTripletWave) {
        // Fixed and random sizes use different keys, so fixtures that differ only in this flag
        // still give different texts.
        if (randomSizedWaves)
            text.Add("arrival-wave-size-policy", ConservedTripletArrivalSequence::RandomSizedPolicyVersion);
        else text.Add("arrival-wave-size", 3);
        text.Add("arrival-wave-short-min-ms", WaveShortMinimumIntervalMilliseconds, "arrival-wave-short-max-ms",
            WaveShortMaximumIntervalMilliseconds, "arrival-wave-budget-ms", WaveBudgetMilliseconds);
    }
    const std::string means[] = {std::to_string(WarmupMeanIntervalMilliseconds),
        std::to_string(MainMeanIntervalMilliseconds), std::to_string(FinaleMeanIntervalMilliseconds)};
    text.Add("arrival-min-ms", MinimumIntervalMilliseconds, "arrival-max-ms", MaximumIntervalMilliseconds,
        "arrival-means-ms", Platform::Join(means, ","));
}

BaseRamenArrivalIntervalSequence::BaseRamenArrivalIntervalSequence(const BaseRamenDynamicArrivalFixture& arrivals)
    : fixture(&arrivals) {
    // For the other models `waves` stays empty, which is how SampleNextIntervalMilliseconds knows
    // that it must ask the fixture.
    if (arrivals.IntervalModel == ConservedTripletWave)
        waves.emplace(Core::Domain::ArrivalWave{arrivals.WaveShortMinimumIntervalMilliseconds,
                          arrivals.WaveShortMaximumIntervalMilliseconds, arrivals.WaveBudgetMilliseconds},
            arrivals.RandomSizedWaves());
}

std::int64_t BaseRamenArrivalIntervalSequence::SampleNextIntervalMilliseconds(
    Core::Domain::IRandomSource& arrivalRandom, std::int64_t sessionTimeMilliseconds) {
    return waves ? waves->SampleNextIntervalMilliseconds(arrivalRandom)
                 : fixture->SampleNextIntervalMilliseconds(arrivalRandom, sessionTimeMilliseconds);
}

}  // namespace Pelmora::Truck0::Domain
