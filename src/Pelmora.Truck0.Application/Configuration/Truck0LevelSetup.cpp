/*
 * Builds the plan of a ramen run from a level's figures and the truck's purchases. CreateFixture
 * checks the level, then combines the plan's id, the arrivals, the tea machine and the orders.
 * CreateArrivals applies the decorations to the intervals and the patience, while the id holds the
 * figures as they were before that. The tea timing selects both the tea machine's speed and the
 * ending of the id.
 */
#include "Pelmora.Truck0.Application/Configuration/Truck0LevelSetup.h"

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

namespace {

using Core::Domain::CustomerArrivalTimeline;
using Domain::BaseRamenArrivalIntervalModel;
using Domain::BaseRamenDynamicArrivalFixture;
using Domain::BaseRamenRunFixture;
using Domain::BaseRamenTeaFixture;

// Puts every interval through the decorations before it is handed on, whichever model is used. The
// models differ in which intervals they use: waves take the minimum, the maximum and the budget,
// the uniform model derives its means from the limits, and the others keep the three means of the
// profile.
BaseRamenDynamicArrivalFixture CreateArrivals(const Truck0LevelSetup& setup, const Truck0ShopGameplayLoadout& loadout) {
    using enum BaseRamenArrivalIntervalModel;
    const auto& timing = setup.Timing;
    const auto withDecorations = [&](std::int64_t interval) {
        return loadout.GameplayModifiers.ApplyToArrivalIntervalMilliseconds(interval);
    };
    const auto patience = loadout.GameplayModifiers.ApplyToPatienceMilliseconds(timing.PatienceMilliseconds);
    // Calculated once from the basic recipe with the truck's purchased recipes, so one amount
    // serves as the demand revenue for the whole run.
    const auto revenue = loadout.RecipeLoadout->CalculateRevenue(Domain::Truck0RamenRecipeFixture::CreateBasic());
    const auto minimum = withDecorations(setup.MinimumIntervalMilliseconds);
    auto maximum = withDecorations(setup.MaximumIntervalMilliseconds);
    // Returns before the means are read: with waves, the warm-up, main and finale means of the
    // profile appear in the plan's id but do not affect the arrivals.
    if (setup.IntervalModel == ConservedTripletWave)
        return BaseRamenDynamicArrivalFixture::CreateConservedTripletWave(
            CustomerArrivalTimeline::FirstArrivalAtMilliseconds, CustomerArrivalTimeline::BaseWalkMilliseconds,
            BaseRamenRunFixture::UsualRefillDelayMilliseconds, patience, revenue, minimum, maximum,
            withDecorations(setup.WaveBudgetMilliseconds));

    Domain::BaseRamenArrivalParameters arrivals{
        .FirstArrivalAtMs = CustomerArrivalTimeline::FirstArrivalAtMilliseconds,
        .WalkingInMilliseconds = CustomerArrivalTimeline::BaseWalkMilliseconds,
        .RefillDelayMilliseconds = BaseRamenRunFixture::UsualRefillDelayMilliseconds,
        .PatienceMilliseconds = patience,
        .DemandRevenueCoins = revenue,
        .IntervalModel = setup.IntervalModel,
        .ErlangShape = 3,
        .MinimumIntervalMilliseconds = minimum,
        .MaximumIntervalMilliseconds = maximum,
        .WarmupMeanIntervalMilliseconds = withDecorations(timing.WarmupMeanIntervalMilliseconds),
        .MainMeanIntervalMilliseconds = withDecorations(timing.MainMeanIntervalMilliseconds),
        .FinaleMeanIntervalMilliseconds = withDecorations(timing.FinaleMeanIntervalMilliseconds),
    };
    if (setup.IntervalModel == IntegerUniformInclusive) {
        // For example, 3250 to 13001 is a difference of 9751, so the maximum becomes 13002 and the
        // mean 3250 + 4876 = 8126. This must follow the decorations, which can turn an even
        // difference into an odd one.
        if ((maximum - minimum) % 2 != 0) ++maximum;  // makes the mean, `middle`, a whole number of milliseconds
        const auto middle = minimum + (maximum - minimum) / 2;
        arrivals.ErlangShape = 0;  // used only by IntegerErlang
        // `arrivals` was filled before the maximum was rounded up, so it needs the new value.
        // Otherwise its limits would not fit the mean.
        arrivals.MaximumIntervalMilliseconds = maximum;
        // A uniform interval has the same mean during the whole run, so all three replace the
        // means from the profile.
        arrivals.WarmupMeanIntervalMilliseconds = middle;
        arrivals.MainMeanIntervalMilliseconds = middle;
        arrivals.FinaleMeanIntervalMilliseconds = middle;
    }
    return BaseRamenDynamicArrivalFixture(arrivals);
}

BaseRamenTeaFixture CreateTea(std::int32_t cupCount, Truck0TeaTiming timing) {
    switch (timing) {
        // Leaves the switch for the ordinary constructor below. The other two cases return
        // fixtures that exist to replay older runs.
        case Truck0TeaTiming::Current: break;
        case Truck0TeaTiming::PreBR100526: return BaseRamenTeaFixture::CreatePreBR100526ForReplay(cupCount);
        case Truck0TeaTiming::PreD190: return BaseRamenTeaFixture::CreatePreD190ForReplay(cupCount);
    }
    return BaseRamenTeaFixture(cupCount);
}

// Returns the id of a run's plan. Recorded runs contain it: never change its format.
std::string DescribeFixture(const Truck0LevelSetup& setup, const Truck0ShopGameplayLoadout& loadout,
    std::string_view scope, Truck0TeaTiming teaTiming) {
    using enum BaseRamenArrivalIntervalModel;
    using Platform::ToText;
    const auto& timing = setup.Timing;
    // A level 4 with means of 7800, 6500 and 5200 ms begins ".level-4.w7800.m6500.f5200" after the
    // scope. Purchases enter through the first 16 characters of the loadout's fingerprint. A model
    // other than uniform or wave adds no name, and both older tea timings end in ".v1".
    return "fixture.truck0." + std::string(scope) + ".level-" + ToText(setup.Level) + ".w" +
        ToText(timing.WarmupMeanIntervalMilliseconds) + ".m" + ToText(timing.MainMeanIntervalMilliseconds) + ".f" +
        ToText(timing.FinaleMeanIntervalMilliseconds) + ".p" + ToText(timing.PatienceMilliseconds) + ".d" +
        ToText(timing.TimeoutPenalty) + ".c" + ToText(setup.RecipeComponentPatienceBonusMilliseconds) + ".t" +
        ToText(setup.TeaPatienceBonusMilliseconds) + ".owned-" + loadout.Fingerprint.substr(0, 16) +
        (setup.IntervalModel == IntegerUniformInclusive       ? ".uniform"
                : setup.IntervalModel == ConservedTripletWave ? ".wave3"
                                                              : "") +
        (teaTiming == Truck0TeaTiming::Current ? ".v2" : ".v1");
}

}  // namespace

BaseRamenRunFixture Truck0LevelSetup::CreateFixture(
    const Truck0ShopGameplayLoadout& loadout, std::string_view scope, Truck0TeaTiming teaTiming) const {
    // The setup is a plain struct that accepts any level, so the level is checked here, before it
    // gets into an id.
    Platform::RequireRange(Level, 1, 99, "level");
    return {DescribeFixture(*this, loadout, scope, teaTiming), Timing.TimeoutPenalty,
        BaseRamenRunFixture::UsualReactionMilliseconds, BaseRamenRunFixture::UsualWalkingOutMilliseconds,
        loadout.NoodleStationCount, CreateArrivals(*this, loadout), loadout.RecipeLoadout,
        CreateTea(loadout.TeaCupCount, teaTiming),
        loadout.CreateDynamicOrderFixture(RecipeComponentPatienceBonusMilliseconds, TeaPatienceBonusMilliseconds)};
}

}  // namespace Pelmora::Truck0::Application
