/*
 * Checks that a comparison counts the same as playing its seeds one after another, that its table
 * joins equal rows, and that a failure in parallel work reaches the caller.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Simulation/Comparison.h"
#include "Pelmora.Research/Truck1/Truck1SimulationAgent.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopGameplayResolver.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research {

// Plays the slow player's seeds 0 to 4 again in a plain loop and expects the very same record.
// Records follow the order of the names, so index 1 is "slow". The share of work done must end at
// exactly 1.
TEST(Comparison, CountsTheSameOnAllCoresAsOnOne) {
    double done = 0;
    const auto comparison = Comparison::OfIceCreamTrucks({"fast", "slow"}, 5, [&](double share) { done = share; });
    EXPECT_EQ(done, 1);
    const auto truck = Truck1::Application::Truck1ShopGameplayResolver::Resolve(
        *Truck1::Application::Truck1ShopCatalog::CreateV1(), {});
    PlayerRecord slow;
    for (std::uint64_t seed = 0; seed < 5; ++seed)
        slow.Add(Truck1SimulationAgent::RunWithHumanLatency(seed, truck, HumanLatencyProfile::SlowHuman()));
    EXPECT_EQ(comparison.Rows[0].Records[1], slow);
    EXPECT_GT(comparison.Rows[0].Records[0].Coins, slow.Coins);
}

TEST(Comparison, ShowsAlikeRowsOnce) {
    // Four runs with 12 stars and 402 coins are shown as 3.00 and 100.5. In the bad record 15 of 5
    // + 15 are lost, which gives 75%.
    const PlayerRecord good{4, 12, 402, 30, 0}, bad{4, 1, 100, 5, 15};
    // Levels 2 and 3 have equal records and become the row "2-3". The long name leaves no room
    // beside it, so "me" moves to a line of its own.
    const Comparison comparison{"level", {"somebody", "a-player-with-a-very-long-name", "me"},
        {{"1", {good, bad, bad}}, {"2", {good, good, bad}}, {"3", {good, good, bad}}}};
    EXPECT_EQ(comparison.Format(),
        "            somebody                a-player-with-a-very-long-name\n"
        "                                                            me\n"
        "level       stars   coins   lost    stars   coins   lost    stars   coins   lost\n"
        "1            3.00   100.5     0%     0.25    25.0    75%     0.25    25.0    75%\n"
        "2-3          3.00   100.5     0%     3.00   100.5     0%     0.25    25.0    75%\n");
}

TEST(ForEachInParallel, FailsLikeTheWork) {
    const auto work = [](std::size_t piece) {
        if (piece == 3) throw Platform::TimeoutException("three");
    };
    // The exception must arrive with its own type, although just one of the ten pieces throws.
    EXPECT_THROW(ForEachInParallel(10, work), Platform::TimeoutException);
}

}  // namespace Pelmora::Research
