/*
 * Builds level 7 through one helper under three arrival models and checks the intervals and the id
 * of the resulting fixture, along with one wave budget that is refused.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck0.Application/Configuration/Truck0LevelSetup.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Application {

TEST(Truck0LevelSetup, CreatesRunsForEveryWayInWhichCustomersArrive) {
    using enum Domain::BaseRamenArrivalIntervalModel;
    const Truck0ShopGameplayLoadout loadout(*Truck0ShopCatalog::Tables()[2], {});
    const auto create = [&](auto model, std::int64_t minimum, std::int64_t maximum, std::int64_t budget = 0) {
        const Truck0LevelSetup setup{7, {8000, 6500, 5000, 15000, 26}, model, minimum, maximum, budget};
        return setup.CreateFixture(loadout, "ownership-journey", Truck0TeaTiming::PreD190);
    };
    const auto uniform = create(IntegerUniformInclusive, 5000, 9999);
    EXPECT_EQ(uniform.FixtureId(),
        "fixture.truck0.ownership-journey.level-7.w8000.m6500.f5000.p15000.d26.c0.t0.owned-0976764cf5e05b2c.uniform."
        "v1");
    // The inclusive top of 9999 becomes 10000 here, and the main mean is the midpoint (5000 +
    // 10000) / 2 = 7500, not the 6500 of the setup.
    EXPECT_EQ(uniform.DynamicArrival()->MaximumIntervalMilliseconds, 10000);
    EXPECT_EQ(uniform.DynamicArrival()->MainMeanIntervalMilliseconds, 7500);
    EXPECT_EQ(uniform.Tea()->PerCupPourMilliseconds, 8000);
    EXPECT_EQ(create(IntegerErlang, 3250, 13000).DynamicArrival()->FinaleMeanIntervalMilliseconds, 5000);
    // Two intervals at the minimum leave the longest third one: 19500 - 2 * 2600 = 14300.
    EXPECT_EQ(create(ConservedTripletWave, 2600, 3900, 19500).DynamicArrival()->MaximumIntervalMilliseconds, 14300);
    // Two intervals of 3900 would use up the whole 7800 and leave nothing for the third.
    EXPECT_THROW(create(ConservedTripletWave, 2600, 3900, 7800), Platform::ArgumentException);
}

}  // namespace Pelmora::Truck0::Application
