/*
 * Checks how two sources of balance figures, an early candidate and a scenario for a range of
 * levels, become fixtures for a run. The first test compares whole canonical texts, so a changed
 * default shows up as well as a changed argument. The second picks out a few values that the
 * scenario works out or fills in by itself.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Truck0/Truck0EarlyBalanceCandidate.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research {

using namespace Truck0::Application;

TEST(Truck0EarlyBalanceCandidate, GivesItsTimesAndPenaltyToTheRun) {
    const Truck0EarlyBalanceCandidate candidate(
        "candidate.truck0.early-v1.level-1.a9000.p22000.d20", 1, 1, 9000, 22000, 20);
    // The text also lists values that the constructor was not given, such as walking-in-ms=5500
    // and tea-permille=300.
    EXPECT_EQ(candidate.CaptureCanonical(),
        "candidate=candidate.truck0.early-v1.level-1.a9000.p22000.d20;status=candidate-not-approved;level=1;stations=1;"
        "arrival-main-ms=9000;patience-ms=22000;timeout-penalty=20;walking-in-ms=5500;tea-permille=300;tea-cups=1;"
        "bowl=bowl0;side=;addons=");
    // The arrival interval of 9000 comes back as the three means 10800, 9000 and 7200 (120, 100
    // and 80 percent) and as the limits 4500 (half) and 18000 (double). The argument 5000 becomes
    // first-arrival-ms.
    EXPECT_EQ(candidate.CreateFixture(5000).CaptureCanonical(),
        "fixture-id=fixture.candidate.truck0.early-v1.level-1.a9000.p22000.d20;status=test-only-not-a-balance-"
        "candidate;"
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
        "dynamic-addon-permille=addon0:500,addon1:200,addon2:200,addon3:200;dynamic-tea-permille=300;dynamic-tea-"
        "revenue=2");

    const Truck0ShopGameplayLoadout loadout(*Truck0ShopCatalog::Newest(), {});
    EXPECT_EQ(candidate.CreateFixture(5000, loadout).DynamicArrival()->DemandRevenueCoins, 3);
    // The run lasts 120000 ms, so a first customer at 120000 would come at its very end and is
    // refused.
    EXPECT_THROW(candidate.CreateFixture(120000), Platform::ArgumentOutOfRangeException);
    EXPECT_THROW(Truck0EarlyBalanceCandidate("x", 5, 1, 9000, 22000, 20), Platform::ArgumentException);
}

TEST(Truck0RepresentativePlaytestScenario, RunUsesTheBalanceOfItsLevelRange) {
    const auto catalog = Truck0ShopCatalog::Newest();
    // The three means are all 7500, so the maximum of 8335 expected below is worked out by the
    // scenario and not copied from the band.
    const Truck0RepresentativePlaytestBand band(
        "band", 6, 99, "integer-uniform-inclusive", {7500, 7500, 7500, 20'000, 20}, 1500, 2000, 0, 0);
    const Truck0RepresentativePlaytestScenario scenario(50, band,
        std::make_shared<const Truck0ShopGameplayLoadout>(*catalog, catalog->ItemIds()), "candidate", "evidence",
        "status", "L");
    const auto fixture = scenario.CreateFixture();
    EXPECT_EQ(fixture.DynamicArrival()->MaximumIntervalMilliseconds, 8335);
    EXPECT_TRUE(fixture.FixtureId().ends_with(".uniform.v1")) << fixture.FixtureId();
    EXPECT_EQ(fixture.Tea()->RecoveryMilliseconds, 1000);
}

}  // namespace Pelmora::Research
