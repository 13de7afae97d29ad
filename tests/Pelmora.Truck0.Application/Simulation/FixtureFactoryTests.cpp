/*
 * Checks the two ways to build a run fixture from balance numbers: a candidate with its own
 * default prices, and the ownership journey factory, which takes a shop loadout. The canonical
 * texts are compared in full, so a new, renamed or reordered setting breaks these tests. The rest
 * checks how arrival limits and means are derived for the different arrival models.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck0.Application/Simulation/Truck0EarlyBalanceCandidate.h"
#include "Pelmora.Truck0.Application/Simulation/Truck0OwnershipJourneyFixtureFactory.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Application {

TEST(Truck0EarlyBalanceCandidate, MakesARunOfItsOwn) {
    const Truck0EarlyBalanceCandidate candidate(
        "candidate.truck0.early-v1.level-1.a9000.p22000.d20", 1, 1, 9000, 22000, 20);
    EXPECT_EQ(candidate.CaptureCanonical(),
        "candidate=candidate.truck0.early-v1.level-1.a9000.p22000.d20;status=candidate-not-approved;level=1;stations=1;"
        "arrival-main-ms=9000;patience-ms=22000;timeout-penalty=20;walking-in-ms=5500;tea-permille=300;tea-cups=1;"
        "bowl=bowl0;side=;addons=");
    // The main interval of 9000 ms gives the other arrival values: half and double are the limits
    // 4500 and 18000, and the means are 120, 100 and 80 percent, or 10800, 9000 and 7200. The
    // revenue of 5 is main0 3 + main1 1 + bowl0 1.
    EXPECT_EQ(candidate.CreateFixture(5000).CaptureCanonical(),
        "fixture-id=fixture.candidate.truck0.early-v1.level-1.a9000.p22000.d20;status=test-only-not-a-balance-candidate;"
        "duration-ms=120000;noodle-cook-ms=6000;satisfaction-model=base-complexity-recoverable-debt.v3;"
        "base-ramen-components=3;tea-components=2;score-units-per-progress=2;base-order-score-units=15;"
        "complexity-score-units=1;mistake-debt-units=24;star-thresholds=50,75,100;"
        "score-rounding=floor-half-point-units-to-whole-progress;mistake-tracking=timeout-or-produced-item-discard.v1;"
        "timeout-penalty=20;reaction-ms=250;walking-out-ms=250;tea-cups=1;tea-per-cup-ms=8000;tea-recovery-ms=1000;"
        "recipe-loadout=main0=3;main1=1;bowls=bowl0:1;sides=;addons=;tip-jar-capacity=4;tip-reminder-ms=5000;"
        "max-customers=5;unlocked-stations=1;arrival-model=integer-erlang.v1;first-arrival-ms=5000;walking-in-ms=5500;"
        "refill-delay-ms=100;dynamic-patience-ms=22000;dynamic-revenue=5;arrival-shape=3;arrival-min-ms=4500;"
        "arrival-max-ms=18000;arrival-means-ms=10800,9000,7200;dynamic-recipe=unlocked-content.v1;"
        "dynamic-bowl1-permille=0;dynamic-sides=;dynamic-addons=;dynamic-side-policy=required-uniform-when-unlocked;"
        "dynamic-addon-permille=addon0:500,addon1:200,addon2:200,addon3:200;dynamic-tea-permille=300;dynamic-tea-revenue=2");

    const Truck0ShopGameplayLoadout loadout(*Truck0ShopCatalog::CreateV1(), {});
    // With a loadout, the revenue follows the prices of its catalog and no longer the candidate's
    // own 5 coins.
    EXPECT_EQ(candidate.CreateFixture(5000, loadout).DynamicArrival()->DemandRevenueCoins, 3);
    // The run lasts 120000 ms, so a first arrival at that time is refused.
    EXPECT_THROW(candidate.CreateFixture(120000), Platform::ArgumentOutOfRangeException);
    EXPECT_THROW(Truck0EarlyBalanceCandidate("x", 5, 1, 9000, 22000, 20), Platform::ArgumentException);
}

TEST(Truck0OwnershipJourneyFixtureFactory, MakesRunsOfEachArrivalModel) {
    using enum Domain::BaseRamenArrivalIntervalModel;
    const Truck0ShopGameplayLoadout loadout(*Truck0ShopCatalog::CreateV1(), {});
    // The budget matters to the wave model; the other calls leave it at 0.
    const auto create = [&](auto model, std::int64_t minimum, std::int64_t maximum, std::int64_t budget = 0) {
        return Truck0OwnershipJourneyFixtureFactory::Create(
            {7, {8000, 6500, 5000, 15000, 26}, model, minimum, maximum, budget}, loadout, "ownership-journey",
            Truck0TeaTiming::PreD190);
    };
    const auto uniform = create(IntegerUniformInclusive, 5000, 9999);
    // The ID ends with the model and the first 16 digits of the loadout's fingerprint, so runs
    // with other purchases get other IDs.
    EXPECT_EQ(uniform.FixtureId(),
        "fixture.truck0.ownership-journey.level-7.w8000.m6500.f5000.p15000.d26.c0.t0.owned-0976764cf5e05b2c.uniform.v1");
    // The fixture's maximum is one more than the 9999 passed in. The mean is the middle of 5000
    // and 10000, not the 6500 from the balance numbers.
    EXPECT_EQ(uniform.DynamicArrival()->MaximumIntervalMilliseconds, 10000);
    EXPECT_EQ(uniform.DynamicArrival()->MainMeanIntervalMilliseconds, 7500);
    EXPECT_EQ(uniform.Tea()->PerCupPourMilliseconds, 8000);
    EXPECT_EQ(create(IntegerErlang, 3250, 13000).DynamicArrival()->FinaleMeanIntervalMilliseconds, 5000);
    // The longest pause is the budget less two shortest intervals: 19500 - 2 * 2600 = 14300.
    EXPECT_EQ(create(ConservedTripletWave, 2600, 3900, 19500).DynamicArrival()->MaximumIntervalMilliseconds, 14300);
    // Two intervals of 3900 use up the whole budget of 7800 and leave no pause.
    EXPECT_THROW(create(ConservedTripletWave, 2600, 3900, 7800), Platform::ArgumentException);
}

}  // namespace Pelmora::Truck0::Application
