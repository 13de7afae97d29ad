/*
 * Builds the run fixture for a level setup played with the equipment and recipes of a loadout.
 * Create checks the level, then joins the id, the arrivals, the tea and the dynamic orders made by
 * separate steps. The loadout's modifiers change arrival intervals and patience, while the id
 * records the setup's values as they were before that.
 */
#include "Pelmora.Truck0.Application/Simulation/Truck0OwnershipJourneyFixtureFactory.h"

#include "Platform.Base/Checked.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

namespace {

using Domain::BaseRamenArrivalIntervalModel;
using Domain::BaseRamenDynamicArrivalFixture;
using Domain::BaseRamenTeaFixture;

constexpr std::int64_t FirstArrivalAtMs = 5000, WalkingInMilliseconds = 5500, RefillDelayMilliseconds = 100,
                       ReactionMilliseconds = 250, WalkingOutMilliseconds = 250;

BaseRamenDynamicArrivalFixture CreateArrivals(const Truck0LevelSetup& setup, const Truck0ShopGameplayLoadout& loadout) {
    using enum BaseRamenArrivalIntervalModel;
    const auto& timing = setup.Timing;
    const auto adjust = [&](std::int64_t interval) {
        return loadout.GameplayModifiers.ApplyToArrivalIntervalMilliseconds(interval);
    };
    const auto patience = loadout.GameplayModifiers.ApplyToPatienceMilliseconds(timing.PatienceMilliseconds);
    const auto revenue = loadout.RecipeLoadout->CalculateRevenue(Domain::Truck0RamenRecipeFixture::CreateBasic());
    // Limits and means pass through the same modifier, so they stay on one scale.
    const auto minimum = adjust(setup.MinimumIntervalMilliseconds);
    auto maximum = adjust(setup.MaximumIntervalMilliseconds);
    // The wave has a budget of its own and returns here, so the warmup, main and finale means play
    // no part in it.
    if (setup.IntervalModel == ConservedTripletWave)
        return BaseRamenDynamicArrivalFixture::CreateConservedTripletWave(FirstArrivalAtMs, WalkingInMilliseconds,
            RefillDelayMilliseconds, patience, revenue, minimum, maximum, adjust(setup.WaveBudgetMilliseconds));

    // The 3 is the Erlang shape; the uniform model below replaces it with 0.
    Domain::BaseRamenArrivalParameters arrivals{FirstArrivalAtMs, WalkingInMilliseconds, RefillDelayMilliseconds,
        patience, revenue, setup.IntervalModel, 3, minimum, maximum, adjust(timing.WarmupMeanIntervalMilliseconds),
        adjust(timing.MainMeanIntervalMilliseconds), adjust(timing.FinaleMeanIntervalMilliseconds)};
    if (setup.IntervalModel == IntegerUniformInclusive) {
        // Whether the distance is even can only be tested after the modifiers have changed both
        // limits. With 4000 and 9001 the distance is odd, so the maximum becomes 9002 and the
        // middle 6501, which then serves as the mean of all three phases.
        if ((maximum - minimum) % 2 != 0) maximum = Platform::CheckedAdd(maximum, 1);  // the middle is a whole number
        const auto middle = minimum + (maximum - minimum) / 2;
        arrivals.ErlangShape = 0;
        arrivals.MaximumIntervalMilliseconds = maximum;
        arrivals.WarmupMeanIntervalMilliseconds = middle;
        arrivals.MainMeanIntervalMilliseconds = middle;
        arrivals.FinaleMeanIntervalMilliseconds = middle;
    }
    return BaseRamenDynamicArrivalFixture(arrivals);
}

BaseRamenTeaFixture CreateTea(std::int32_t cupCount, Truck0TeaTiming timing) {
    // Current leaves the switch and gets the plain constructor below; the two older timings return
    // their replay variants.
    switch (timing) {
        case Truck0TeaTiming::Current: break;
        case Truck0TeaTiming::PreBR100526: return BaseRamenTeaFixture::CreatePreBR100526ForReplay(cupCount);
        case Truck0TeaTiming::PreD190: return BaseRamenTeaFixture::CreatePreD190ForReplay(cupCount);
    }
    return BaseRamenTeaFixture(cupCount);
}

// Recorded runs name their configuration by this id: it must stay as it is.
std::string DescribeFixture(const Truck0LevelSetup& setup, const Truck0ShopGameplayLoadout& loadout,
    std::string_view scope, Truck0TeaTiming teaTiming) {
    using enum BaseRamenArrivalIntervalModel;
    using Platform::ToText;
    const auto& timing = setup.Timing;
    // The third arrival model adds no suffix, so its ids go straight from the fingerprint to the
    // version. Only the current tea timing ends in ".v2"; both older ones share ".v1".
    return "fixture.truck0." + std::string(scope) + ".level-" + ToText(setup.Level) + ".w" +
        ToText(timing.WarmupMeanIntervalMilliseconds) + ".m" + ToText(timing.MainMeanIntervalMilliseconds) + ".f" +
        ToText(timing.FinaleMeanIntervalMilliseconds) + ".p" + ToText(timing.PatienceMilliseconds) + ".d" +
        ToText(timing.TimeoutPenalty) + ".c" + ToText(setup.RecipeComponentPatienceBonusMilliseconds) + ".t" +
        ToText(setup.TeaPatienceBonusMilliseconds) + ".owned-" + loadout.Fingerprint.substr(0, 16) +
        (setup.IntervalModel == IntegerUniformInclusive ? ".uniform"
            : setup.IntervalModel == ConservedTripletWave ? ".wave3" : "") +
        (teaTiming == Truck0TeaTiming::Current ? ".v2" : ".v1");
}

}  // namespace

Domain::BaseRamenRunFixture Truck0OwnershipJourneyFixtureFactory::Create(const Truck0LevelSetup& setup,
    const Truck0ShopGameplayLoadout& loadout, std::string_view scope, Truck0TeaTiming teaTiming) {
    // This runs before anything is built, so a level outside 1 to 99 never gets an id.
    if (setup.Level < 1 || setup.Level > 99) throw Platform::ArgumentOutOfRangeException("level");
    return {DescribeFixture(setup, loadout, scope, teaTiming), setup.Timing.TimeoutPenalty, ReactionMilliseconds,
        WalkingOutMilliseconds, loadout.NoodleStationCount, CreateArrivals(setup, loadout), loadout.RecipeLoadout,
        CreateTea(loadout.TeaCupCount, teaTiming),
        loadout.CreateDynamicOrderFixture(
            setup.RecipeComponentPatienceBonusMilliseconds, setup.TeaPatienceBonusMilliseconds)};
}

}  // namespace Pelmora::Truck0::Application
