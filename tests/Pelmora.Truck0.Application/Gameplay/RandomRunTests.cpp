/*
 * Plays whole runs with a seeded random player and checks the rules after each step, the coins at
 * the end and the outcome of a replay. One SplitMix64 source per seed picks level, purchases,
 * carelessness, commands and step lengths, so a failing seed can be repeated exactly. Each command
 * is noted with its time while the run goes on, and a second controller then gets the same
 * commands at the same times but with other time steps. Both must end with the same outcome hash.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <set>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"
#include "Pelmora.Truck0.Application/Support/RamenPlayer.h"

namespace Pelmora::Truck0::Application {

using namespace Core::Domain;

namespace {

// Some of the shop's items, each after the one that it needs.
Truck0ShopGameplayLoadoutPtr SomePurchases(std::int32_t percent, const auto& pick) {
    // One pass is enough because the catalog lists a prerequisite before the items that need it.
    // An item whose prerequisite was not bought is skipped without drawing a number, and at 100
    // percent everything is bought.
    const auto catalog = Truck0ShopCatalog::CreateV1();
    std::vector<std::string> owned;
    for (const auto& item : catalog->Items()) {
        const auto& needed = item.PrerequisiteItemId;
        if ((needed.empty() || std::ranges::find(owned, needed) != owned.end()) && pick(100) < percent)
            owned.push_back(item.ItemId);
    }
    return std::make_shared<const Truck0ShopGameplayLoadout>(*catalog, owned);
}

// No two customers on one place, and nobody overtakes.
void CheckQueue(const Truck0BaseRamenRules& rules, std::int64_t now) {
    std::set<std::int32_t> places;
    float previousX = 0;
    for (const auto& customer : rules.Customers()) {
        // Released customers have left the queue, and their old place may be taken again.
        if (customer.State == BaseRamenCustomerState::Released) continue;
        ASSERT_TRUE(places.insert(customer.PositionIndex).second) << customer.CustomerId() << " at " << now;
        // There are five places, 0 to 4.
        ASSERT_LT(customer.PositionIndex, 5);
        if (customer.State != BaseRamenCustomerState::WalkingIn) continue;
        const auto x = customer.ArrivalTimeline->XAt(now);
        // Customers are visited in order of the list, so a later one who is walking in may not
        // have a smaller x than the one before. Equal positions are allowed.
        ASSERT_GE(x, previousX) << customer.CustomerId() << " overtakes at " << now;
        previousX = x;
    }
}

}  // namespace

// Good and careless players at all levels and with all kinds of purchases: the queue stays in order, the books
// balance, and a recorded run comes out the same however its time is cut. PELMORA_FUZZ_RUNS sets how many.
TEST(RamenRun, SurvivesAllKindsOfPlayers) {
    using namespace Truck0CommandKinds;
    constexpr const char* Kinds[] = {StartNoodles, PlaceBowl, AddBroth, TakeNoodles, SubmitPlate, DiscardPlate,
        StartTeaBatch, SubmitTea, AddSide, AddAddon, CollectTipJar};
    // Kinds and targets are drawn independently, so many pairs do not fit together, and one target
    // is empty. The rules have to cope with such commands without upsetting the run.
    constexpr const char* Targets[] = {"", "station-0", "station-3", "bowl0", "bowl1", "assembly-plate", "tea-machine",
        "tea-cup-0", "tea-cup-2", "side1", "addon0", "addon3", "tip-jar"};
    const auto balance =
        Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(15'000, [](std::int32_t) { return 20; });
    const char* wanted = std::getenv("PELMORA_FUZZ_RUNS");
    const auto runs = wanted ? std::stoull(wanted) : 50;
    std::int32_t bestStars = 0;
    for (std::uint64_t seed = 0; seed < runs; ++seed) {
        SCOPED_TRACE(seed);
        SplitMix64RandomSource random(seed);
        const auto pick = [&](std::int32_t bound) { return OrderRandomSampler::RejectionIndex(random, bound); };
        const auto level = 1 + pick(99);
        const auto loadout = SomePurchases(10 * (1 + pick(10)), pick);
        // Gives 0, 10, 20 or 30 percent of random commands; at 0 the player makes no careless
        // move.
        const auto carelessness = 10 * pick(4);
        auto run = Truck0GameplayController::CreatePersistent(level, seed, "run", loadout, balance);

        struct Deed {
            std::int64_t At;
            std::string Kind, Target;
        };
        std::vector<Deed> deeds;
        const auto dispatch = [&](const char* kind, const std::string& target) {
            // The time is taken before the command is carried out. The strings are copied, because
            // the list outlives the arguments.
            deeds.push_back({run.NowMilliseconds(), kind, target});
            run.Dispatch(kind, target);
        };
        while (run.Status() == RunStatus::Running) {
            if (pick(100) < carelessness) {
                const auto* kind = Kinds[pick(std::size(Kinds))];
                dispatch(kind, Targets[pick(std::size(Targets))]);
            } else {
                RamenPlayer::Act(run.Rules(), dispatch);
            }
            // At least 1 ms passes in each round, so the loop is sure to reach the end of the run.
            run.AdvanceBy(1 + pick(400));
            // The wrapper is needed because an assertion inside CheckQueue ends that function
            // only, not the test.
            ASSERT_NO_FATAL_FAILURE(CheckQueue(run.Rules(), run.NowMilliseconds()));
        }

        // The income is added up from the events, independently of the settlement, so an order
        // that is paid but not reported, or reported twice, shows up as a difference.
        std::int32_t income = 0;
        for (const auto& event : run.Events())
            if (event.Kind == "income.confirmed")
                income += std::stoi(std::string(*EventData::Find(event.Data, "coins")));
        const auto& settlement = *run.Rules().Settlement();
        ASSERT_EQ(settlement.OrderIncomeCoins, income);
        // The total is made of order income, collected tips and 5 coins per star: 100 coins of
        // orders, 12 of tips and 2 stars give 122.
        ASSERT_EQ(settlement.TotalCoins, income + run.Rules().CollectedTipCoins() + 5 * run.Rules().StarRating());
        ASSERT_GT(run.Rules().CaptureEquipmentWorkloadReport(run.Events(), 120'000).TotalCompletedCount, 0);
        bestStars = std::max(bestStars, run.Rules().StarRating());

        auto replay = Truck0GameplayController::CreatePersistent(level, seed, "run", loadout, balance);
        for (const auto& deed : deeds) {
            // Steps of at most 16 ms, cut short so that the replay stops exactly at the command's
            // time: 40 ms become 16, 16 and 8. Commands with the same time follow each other
            // without a step.
            while (replay.NowMilliseconds() < deed.At)
                replay.AdvanceBy(std::min<std::int64_t>(16, deed.At - replay.NowMilliseconds()));
            replay.Dispatch(deed.Kind, deed.Target);
        }
        // Covers the time after the last command; what goes beyond the end of the run has no
        // effect.
        replay.AdvanceBy(120'000);
        ASSERT_EQ(replay.OutcomeHash(), run.OutcomeHash());
    }
    // Shows that the runs are not all poor ones: at least one player must earn three stars, so the
    // number of runs must be large enough for that.
    EXPECT_EQ(bestStars, 3);
}

}  // namespace Pelmora::Truck0::Application
