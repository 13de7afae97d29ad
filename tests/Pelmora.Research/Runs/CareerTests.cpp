/*
 * Simulates players over many runs and checks what they earn, buy and reach. A career is a list of
 * runs in order, each with its choice, its earnings and what was bought. VerifyCareer compares
 * such a list with the ledger, FindArrivals and FindCareerLength sum up careers, and
 * FindItemValues measures what single items bring. Since much depends on the simulation, several
 * tests ask for bounds instead of exact numbers.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardTasks.h"
#include "Pelmora.Research/Runs/Career.h"
#include "Pelmora.Research/Runs/ItemValue.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

namespace {

RunChoice Casual(const TruckResearch& truck, std::int64_t seed) {
    return {.TruckId = truck.Id(), .Seed = seed, .PlayerId = "casual"};
}

}  // namespace

TEST(Career, PaymentsAndPurchasesAgreeWithTheLedger) {
    for (const auto* truck : Trucks::All()) {
        SCOPED_TRACE(truck->Id());
        auto career = PlayCareer(*truck, Casual(*truck, 1), {.Runs = 30, .AdPercent = 50});
        ASSERT_EQ(career.size(), 30u);
        EXPECT_GT(career.back().Choice.Level, 10);
        EXPECT_GT(career.back().Choice.PurchasedItemIds.size(), 1u);
        VerifyCareer(*truck, career);
        // One coin too many in the middle of the career must be noticed, or the check above would
        // prove little.
        ++career[20].CoinsLeft;
        EXPECT_THROW(VerifyCareer(*truck, career), Platform::InvalidOperationException);

        const auto other = PlayCareer(*truck, Casual(*truck, 2), {.Runs = 30});
        const auto played = [](const CareerRun& run) { return std::pair(run.EarnedCoins, run.BoughtItemIds); };
        EXPECT_FALSE(std::ranges::equal(career, other, {}, played, played)) << "the seed does not count";
    }
}

// On the first day, the simulated player checks in and passes five runs: two daily tasks. A player who also watches ads
// finishes a third task.
TEST(Career, PaysGemsForDailyTasks) {
    using Task = Core::Domain::DailyRewardTaskId;
    const auto& truck = Trucks::Require("truck1");
    const auto& tasks = *Core::Domain::DailyRewardTasks::Newest();
    const auto gemsOf = [&](std::int32_t adPercent) {
        const auto career = PlayCareer(truck, Casual(truck, 1), {.Runs = 30, .AdPercent = adPercent});
        // With 0 or 100 percent nothing is left to chance: ad coins are there exactly when the
        // player watches ads and the run has at least one star.
        for (const auto& run : career) EXPECT_EQ(run.AdCoins.has_value(), adPercent > 0 && run.Stars > 0);
        // The gems of all tasks finished that day are expected on one run, the first that pays
        // any. There must be such a run, as the result of the search is used unchecked.
        return std::ranges::find_if(career, [](const auto& run) { return run.EarnedGems > 0; })->EarnedGems;
    };
    const auto gems = tasks.Require(Task::CheckIn).RewardGems + tasks.Require(Task::WinFiveRounds).RewardGems;
    EXPECT_EQ(gemsOf(0), gems);
    EXPECT_EQ(gemsOf(100), gems + tasks.Require(Task::ClaimThreePostGameBonuses).RewardGems);
}

TEST(Career, CountsRunsAndListsItemsOfPlayersWhoReachALevel) {
    const auto& truck = Trucks::Require("truck0");
    const auto arrivals = FindArrivals(truck, Casual(truck, 1), 12);
    ASSERT_EQ(arrivals.size(), 12u);
    // There is one entry for each level from 1 to 12. Every career is at level 1 from the start,
    // after 0 runs.
    EXPECT_EQ(arrivals.front().Runs, std::vector<std::size_t>(Arrivals::Careers, 0));
    EXPECT_TRUE(arrivals.front().UsualItemIds.empty());
    // Level 12 lies 11 levels above the start, and a run passes one level at most.
    EXPECT_GE(arrivals.back().Runs.front(), 11u);
    EXPECT_GT(arrivals.back().UsualItemIds.size(), 2u);

    auto seventh = Casual(truck, 1);
    // The number picks another person of the same kind, which must not change what is usual for
    // that kind.
    seventh.PlayerId += "-7";
    EXPECT_EQ(FindArrivals(truck, seventh, 12).back().UsualItemIds, arrivals.back().UsualItemIds);

    auto beginner = Casual(truck, 1);
    beginner.PlayerId = "beginner";
    // Nobody of this kind gets to level 12. The level still has its entry, but with no run counts.
    EXPECT_TRUE(FindArrivals(truck, beginner, 12).back().Runs.empty());
    EXPECT_EQ(FindCareerLength(truck, beginner), 10u) << "they give up at once";
}

TEST(ItemValue, SecondGrillSpotEarnsMoreCoins) {
    const auto& truck = Trucks::Require("truck2");
    const auto values = FindItemValues(truck, Casual(truck, 1), 50);
    ASSERT_EQ(values.size(), truck.Shop().ItemIds().size());
    EXPECT_EQ(values.front().Terms.ItemId, "e0-0");
    // The gain must be more than twice its margin of error over 50 runs, so that it is unlikely to
    // be mere chance.
    EXPECT_GT(values.front().Coins.Average(50), 2 * values.front().Coins.MarginOfError(50))
        << "a second place on the grill";
}

}  // namespace Pelmora::Research
