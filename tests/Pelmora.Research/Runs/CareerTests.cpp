#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/Career.h"
#include "Pelmora.Research/Runs/ItemValue.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

namespace {

RunChoice Casual(const TruckResearch& truck, std::int64_t seed) {
    return {.TruckId = truck.Id(), .Seed = seed, .PlayerId = "casual"};
}

}  // namespace

TEST(Career, EarnsLevelsAndWhatTheShopSells) {
    for (const auto* truck : Trucks::All()) {
        SCOPED_TRACE(truck->Id());
        auto career = PlayCareer(*truck, Casual(*truck, 1), {.Runs = 30, .AdPercent = 50});
        ASSERT_EQ(career.size(), 30u);
        EXPECT_GT(career.back().Choice.Level, 10);
        EXPECT_GT(career.back().Choice.PurchasedItemIds.size(), 1u);
        BookCareer(*truck, career);
        ++career[20].CoinsLeft;
        EXPECT_THROW(BookCareer(*truck, career), Platform::InvalidOperationException);

        const auto other = PlayCareer(*truck, Casual(*truck, 2), {.Runs = 30});
        const auto played = [](const CareerRun& run) { return std::pair(run.EarnedCoins, run.BoughtItemIds); };
        EXPECT_FALSE(std::ranges::equal(career, other, {}, played, played)) << "the seed does not count";
    }
}

TEST(Career, TellsHowPeopleComeToALevel) {
    const auto& truck = Trucks::Require("truck0");
    const auto arrivals = FindArrivals(truck, Casual(truck, 1), 12);
    ASSERT_EQ(arrivals.size(), 12u);
    EXPECT_EQ(arrivals.front().Runs, std::vector<std::size_t>(Arrivals::Careers, 0));
    EXPECT_TRUE(arrivals.front().UsualItemIds.empty());
    EXPECT_GE(arrivals.back().Runs.front(), 11u);
    EXPECT_GT(arrivals.back().UsualItemIds.size(), 2u);

    auto seventh = Casual(truck, 1);
    seventh.PlayerId += "-7";
    EXPECT_EQ(FindArrivals(truck, seventh, 12).back().UsualItemIds, arrivals.back().UsualItemIds);

    auto beginner = Casual(truck, 1);
    beginner.PlayerId = "beginner";
    EXPECT_TRUE(FindArrivals(truck, beginner, 12).back().Runs.empty());
    EXPECT_EQ(FindCareerLength(truck, beginner), 10u) << "they give up at once";
}

TEST(ItemValue, TellsWhatAnItemChanges) {
    const auto& truck = Trucks::Require("truck2");
    const auto values = FindItemValues(truck, Casual(truck, 1), 50);
    ASSERT_EQ(values.size(), truck.Shop().ItemIds().size());
    EXPECT_EQ(values.front().Terms.ItemId, "e0-0");
    EXPECT_GT(values.front().Coins.Average(50), 2 * values.front().Coins.Doubt(50)) << "a second place on the grill";
}

}  // namespace Pelmora::Research
