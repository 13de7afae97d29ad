/*
 * Pins the fixtures that describe a run: their canonical text, its fingerprint and the input they
 * refuse. Recorded runs are identified by these fingerprints, so a changed character in the text
 * would cut them off from their fixture. The arrival tests feed fixed numbers to the interval
 * sampler and check the limits of customer waves. Failures are compared as text through
 * `FailureOf`, which gives "none" if nothing was thrown.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Truck0/BaseRamenReferenceFixtures.h"
#include "Pelmora.Truck0.Domain/Gameplay/DeterministicErlangIntervalSampler.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Truck0::Domain {

namespace {

using Platform::FailureOf;
using namespace Research::BaseRamenReferenceFixtures;

// A random source that returns the given numbers in order. It throws std::out_of_range when they
// run out, so a sampler that draws too often fails the test.
struct Values final : Core::Domain::IRandomSource {
    explicit Values(std::vector<std::uint64_t> values) : rest(std::move(values)) {}
    std::uint64_t NextUInt64() override { return rest.at(next++); }

private:
    std::vector<std::uint64_t> rest;
    std::size_t next = 0;
};

}  // namespace

TEST(RunFixture, MatchesTheFingerprintsOfRecordedRuns) {
    EXPECT_EQ(CreateDefault().CaptureCanonical(),
        "fixture-id=fixture.m2a.base-ramen.v1;status=test-only-not-a-balance-candidate;duration-ms=120000;"
        "noodle-cook-ms=6000;satisfaction-model=base-complexity-recoverable-debt.v3;base-ramen-components=3;"
        "tea-components=2;score-units-per-progress=2;base-order-score-units=15;complexity-score-units=1;"
        "mistake-debt-units=24;star-thresholds=50,75,100;score-rounding=floor-half-point-units-to-whole-progress;"
        "mistake-tracking=timeout-or-produced-item-discard.v1;timeout-penalty=30;reaction-ms=500;"
        "walking-out-ms=1000;customer=customer-0,1000,10000,5");
    EXPECT_EQ(CreateDefault().Fingerprint(), "a6aa51006e3d4db0549351eaf0b64085803a5f3355955822f0d933c2c77a139e");
    EXPECT_EQ(
        CreateDynamicTestFixture().Fingerprint(), "dc99cc6e2e41450dec883e55f2109a6478b16c03a400b959a047f2a782dc8387");
    EXPECT_EQ(CreateRecipeTipSettlementTestFixture().Fingerprint(),
        "99418a1b25627e536f4980bfa2592d86d0a5075781989768f57be0ac066dd5da");
    // The tea part reads item, demand sequence and coins; the customer before it reads ID, time,
    // patience and coins.
    EXPECT_TRUE(
        CreateFullOrderTeaTestFixture().CaptureCanonical().ends_with(";customer=customer-1,1000,20000,5,tea:2:2"));
}

TEST(RunFixture, CanonicalTextOmitsDefaultSettings) {
    const auto fixture = CreateDynamicTestFixture();
    const auto contains = [](const BaseRamenRunFixture& changed, const char* part) {
        return changed.CaptureCanonical().find(part) != std::string::npos;
    };
    // 15 and 24 are the default score and mistake units, so they add nothing to the text. This
    // keeps the fingerprints of runs recorded with the defaults.
    EXPECT_EQ(fixture.WithResearchScoring(15, 24).Fingerprint(), fixture.Fingerprint());
    const auto research = fixture.WithResearchScoring(16, 24);
    EXPECT_TRUE(contains(research, ";research-base-order-score-units=16;complexity"));
    const auto production = fixture.WithProductionScoring(13, 15, "source");
    EXPECT_TRUE(contains(production,
        ";production-scoring=manual-human-balance.v1;production-scoring-source=source;"
        "production-base-order-score-units=13;production-timeout-score-debt-units=15;complexity"));
    // Going back to the default research scoring also removes the production part, or the
    // fingerprints would differ.
    EXPECT_EQ(production.WithResearchScoring(15, 24).Fingerprint(), fixture.Fingerprint());
    EXPECT_TRUE(contains(fixture.WithFullQueueArrivalMode(Core::Domain::FullQueueArrivalMode::SkipAndContinue),
        ";full-queue-arrival=skip-full-and-continue.v1;max-customers=5;unlocked-stations=4;arrival-model"));
    const auto tutorial = fixture.WithTutorialPatience();
    EXPECT_TRUE(contains(tutorial, ";tutorial-patience-ms=30000;timeout-penalty"));
    EXPECT_EQ(tutorial.RunCustomerPatienceMilliseconds(), 30'000);
    // The default fixture lists its customers with their own patience and has no dynamic arrivals
    // to change.
    EXPECT_THROW(CreateDefault().WithTutorialPatience(), Platform::InvalidOperationException);
}

TEST(RunFixture, RefusesInvalidCustomersOrdersAndRecipes) {
    using Customers = std::vector<BaseRamenCustomerFixture>;
    // The returned lambda copies the customers, because it runs after this parameter is gone.
    const auto manual = [](Customers customers) {
        return [=] { BaseRamenRunFixture("id", 20, 250, 250, 1, nullptr, std::nullopt, customers); };
    };
    const auto customer = [](int id, std::int64_t at) {
        return BaseRamenCustomerFixture("customer-" + std::to_string(id), at, 1000, 5);
    };
    // Equal times are allowed; the next case goes back from 5 to 4 and is refused.
    EXPECT_EQ(FailureOf(manual({customer(0, 5), customer(1, 5)})), "none");
    EXPECT_EQ(FailureOf(manual({customer(0, 5), customer(1, 4)})),
        "Fixture customers must be ordered by waiting time and arrival sequence.");
    EXPECT_EQ(FailureOf(manual({customer(0, 5), customer(0, 5)})), "Fixture customer IDs must be unique.");
    EXPECT_EQ(FailureOf(manual(
                  {customer(0, 0), customer(1, 0), customer(2, 0), customer(3, 0), customer(4, 0), customer(5, 0)})),
        "Manual fixtures cannot exceed the five-customer capacity.");

    const auto order = [](std::vector<BaseRamenDemandFixture> demands) {
        return [=] { BaseRamenCustomerFixture("customer", 0, 1000, demands); };
    };
    EXPECT_EQ(FailureOf(order({{Truck0ItemIds::Tea, 1, 2}})), "The first and only maindish demand must be base ramen.");
    EXPECT_EQ(FailureOf(order({{Truck0ItemIds::BaseRamen, 1, 2}, {Truck0ItemIds::Tea, 3, 2}})),
        "Demand sequence must be contiguous and one-based.");

    // The addons are sorted in the key, so the order in which they were named makes no difference.
    EXPECT_EQ(Truck0RamenRecipeFixture("bowl1", "side0", {"addon2", "addon0"}).CanonicalKey,
        "bowl=bowl1;side=side0;addons=addon0,addon2");
    EXPECT_EQ(FailureOf([] { Truck0RamenRecipeFixture("bowl0", "", {"addon4"}); }),
        "Recipe addons must be addon0 through addon3; addon4 does not exist.");
    EXPECT_EQ(FailureOf([] { Truck0RecipeLoadoutFixture(3, 1, {{"bowl0", 1}}, {{"side3", 1}}, {}); }),
        "Loadout contains an unknown item ID: side3");
    EXPECT_EQ(Truck0RecipeLoadoutFixture(3, 1, {{"bowl0", 1}}, {}, {}).Canonical(),
        "main0=3;main1=1;bowls=bowl0:1;sides=;addons=");
}

TEST(Arrivals, ErlangIntervalsAreExactlyReproducible) {
    using namespace DeterministicErlangIntervalSampler;
    // As fractions of 2^64, these are 1/2 and 1/4.
    constexpr auto Half = 1ull << 63;
    constexpr auto Quarter = 1ull << 62;
    // The second number is -ln(sample / 2^64) * 2^32, rounded to an integer. For Half that is
    // 0.693147 * 2^32 = 2977044472, and for Quarter it is twice as much.
    const std::pair<std::uint64_t, std::uint64_t> logarithms[] = {{Half, 2'977'044'472}, {Quarter, 5'954'088'944},
        {3 * Quarter, 1'235'585'100}, {1, 190'530'846'208}, {~0ull, 10}};
    for (const auto& [sample, logarithm] : logarithms) EXPECT_EQ(NegativeNaturalLogQ32(sample), logarithm);
    Values one({Half});
    // One draw of 1/2 with a mean of 1000 gives 0.693 * 1000 = 693 ms.
    EXPECT_EQ(SampleMilliseconds(one, 1, 1000, 1, 120'000), 693);
    Values three({Half, Quarter, 3 * Quarter});
    // The three logarithms add up to -ln(1/2 * 1/4 * 3/4) = 2.367. Times the mean 550 and divided
    // by the shape 3, this is 433.97, which rounds to 434.
    EXPECT_EQ(SampleMilliseconds(three, 3, 550, 1, 120'000), 434);
    Values zero({0});
    // Zero has no logarithm, so the sampler must handle it and return the maximum.
    EXPECT_EQ(SampleMilliseconds(zero, 1, 1000, 1, 2000), 2000);
}

TEST(Arrivals, RefuseIntervalsThatLetCustomersOvertake) {
    // A wave has two short intervals and a closing pause that uses up the rest of the budget. The
    // tests vary these three numbers and keep the walking time at 5500 ms.
    const auto wave = [](std::int64_t shortMinimum, std::int64_t shortMaximum, std::int64_t budget) {
        return BaseRamenDynamicArrivalFixture::CreateConservedTripletWave(
            5000, 5500, 0, 15'000, 3, shortMinimum, shortMaximum, budget);
    };
    const auto shipped = wave(2600, 3900, 19'500);
    // The pause is longest after two shortest intervals: 19500 - 2 * 2600 = 14300. The mean is a
    // third of the budget, 6500.
    EXPECT_EQ(shipped.MaximumIntervalMilliseconds, 14'300);
    EXPECT_EQ(shipped.MainMeanIntervalMilliseconds, 6500);
    EXPECT_EQ(FailureOf([&] { wave(2600, 3900, 7800); }),
        "A conserved triplet wave must leave a positive recovery interval.");
    const std::string overtaking = "The minimum arrival interval must preserve customer arrival order.";
    // 737 ms is one too few for this walking time; 738 passes below.
    EXPECT_EQ(FailureOf([&] { wave(737, 900, 4000); }), overtaking);
    // The short intervals are long enough here, but the pause can shrink to 2214 - 2 * 1100 = 14
    // ms. The limit applies to it as well.
    EXPECT_EQ(FailureOf([&] { wave(738, 1100, 2214); }), overtaking) << "the closing pause could be 14 ms";
    // The pause is 2214 - 2 * 738 = 738 ms, exactly the limit.
    EXPECT_EQ(FailureOf([&] { wave(738, 738, 2214); }), "none");

    Core::Domain::EventData triplets, varied;
    shipped.AppendCanonical(triplets);
    shipped.WithRandomSizedWaves().AppendCanonical(varied);
    EXPECT_EQ(triplets.Text(),
        "arrival-model=conserved-triplet-wave.v1;first-arrival-ms=5000;walking-in-ms=5500;refill-delay-ms=0;"
        "dynamic-patience-ms=15000;dynamic-revenue=3;arrival-wave-size=3;arrival-wave-short-min-ms=2600;"
        "arrival-wave-short-max-ms=3900;arrival-wave-budget-ms=19500;arrival-min-ms=2600;arrival-max-ms=14300;"
        "arrival-means-ms=6500,6500,6500");
    // Waves of random size need a text of their own, or they would share a fingerprint with the
    // triplets.
    EXPECT_NE(varied.Text().find(";arrival-wave-size-policy=conserved-random-1-5-wave.v1;"), std::string::npos);
}

TEST(Orders, AddPatienceForSidesAddonsAndTea) {
    const BaseRamenDynamicOrderFixture orders(500, 1, 0, {"side1", "side0"}, {"addon0", "addon1"}, 1500, 2000);
    const Truck0RamenRecipeFixture recipe("bowl0", "side0", {"addon0", "addon1"});
    // The side, two addons and the tea add 3 * 1500 + 2000 = 6500 ms.
    EXPECT_EQ(orders.CalculatePatienceMilliseconds(20'000, recipe, true), 26'500);
    // 125500 ms would exceed the length of a run, so the patience stops at 120000.
    EXPECT_EQ(orders.CalculatePatienceMilliseconds(119'000, recipe, true), 120'000);
    EXPECT_EQ(FailureOf([] { BaseRamenDynamicOrderFixture(0, 0, 0, {"side0", "side0"}); }),
        "Dynamic order item IDs must be known and unique.");
    EXPECT_EQ(FailureOf([] { BaseRamenDynamicOrderFixture::RequireAddonPermille("addon4"); }),
        "Unknown addon frequency: addon4");
}

}  // namespace Pelmora::Truck0::Domain
