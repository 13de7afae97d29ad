#include <gtest/gtest.h>

#include <set>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRunFactory.h"
#include "Pelmora.Truck0.Domain/Support/RamenPlayer.h"

namespace Pelmora::Truck0::Domain {

using namespace Core::Domain;
using State = BaseRamenCustomerState;

namespace {

struct Game {
    std::unique_ptr<Truck0BaseRamenRun> Run;
    const Truck0BaseRamenRules& Rules;
    RunSession& Session;

    explicit Game(BaseRamenRunFixture fixture, std::uint64_t seed = 1)
        : Run(Truck0BaseRamenRunFactory::Create(RunSessionId("test-run"), seed, std::move(fixture))), Rules(Run->Rules),
          Session(Run->Session) {}

    // The reason why not, or "" when it was done; "events" keeps what came of it.
    std::string Do(const char* kind, std::string target = {}) {
        auto result = Session.Apply(
            {Session.SessionId(), Session.NextCommandSequence(), Session.Now(), kind, std::move(target)});
        Events = std::move(result.Events);
        return result.RejectionReason;
    }
    void At(std::int64_t time) { Session.AdvanceBy(time - Session.Now().Milliseconds); }

    std::string DataOf(std::string_view kind) const {
        for (const auto& event : Events)
            if (event.Kind == kind) return event.Data;
        return "no " + std::string(kind);
    }

    std::vector<RunEvent> Events;
};

using namespace Truck0CommandKinds;

// A run as the game plays them, with customers in waves and everything bought.
BaseRamenRunFixture EverythingOwned(std::int32_t stations = 4, std::int32_t cups = 3, bool varied = true) {
    using Items = std::vector<Truck0PricedItemFixture>;
    const auto loadout = std::make_shared<const Truck0RecipeLoadoutFixture>(3, 0, Items{{"bowl0", 0}, {"bowl1", 2}},
        Items{{"side0", 1}, {"side1", 1}, {"side2", 1}},
        Items{{"addon0", 1}, {"addon1", 1}, {"addon2", 1}, {"addon3", 1}});
    const BaseRamenDynamicOrderFixture orders(700, 2, 500, {"side0", "side1", "side2"},
        {"addon0", "addon1", "addon2", "addon3"});
    const auto arrivals =
        BaseRamenDynamicArrivalFixture::CreateConservedTripletWave(1000, 5500, 0, 15'000, 3, 2600, 3900, 19'500);
    const auto fixture = BaseRamenRunFixture("everything", 20, 250, 250, stations, arrivals, loadout,
        BaseRamenTeaFixture(cups), orders)
                             .WithFullQueueArrivalMode(FullQueueArrivalMode::SkipAndContinue);
    return varied ? fixture.WithRandomSizedWaves() : fixture;
}

// No two customers on one place, nobody overtaken, coins as confirmed.
void CheckQueue(const Truck0BaseRamenRules& rules, std::int64_t now) {
    std::set<std::int32_t> places;
    float previousX = 0;
    for (const auto& customer : rules.Customers()) {
        if (customer.State == State::Released) continue;
        ASSERT_TRUE(places.insert(customer.PositionIndex).second) << customer.CustomerId() << " at " << now;
        ASSERT_LT(customer.PositionIndex, 5);
        if (customer.State != State::WalkingIn || !customer.ArrivalTimeline) continue;
        const auto x = customer.ArrivalTimeline->XAt(now);
        ASSERT_GE(x, previousX) << customer.CustomerId() << " overtakes at " << now;
        previousX = x;
    }
}

}  // namespace

TEST(RamenRun, RefusesWhatTheKitchenDoesNotAllow) {
    Game game(BaseRamenRunFixture::CreateFullUnlockAcceptanceFixture());
    const std::tuple<const char*, const char*, const char*> steps[] = {
        {StartNoodles, "station-01", "wrong-target"},
        {StartNoodles, "station-4", "wrong-target"},
        {StartNoodles, "station--1", "wrong-target"},
        {TakeNoodles, "station-0", "station-not-ready"},
        {StartNoodles, "station-0", ""},
        {StartNoodles, "station-0", "station-not-empty"},
        {AddBroth, "", "plate-missing-bowl"},
        {PlaceBowl, "bowl2", "wrong-target"},
        {PlaceBowl, "bowl1", ""},
        {PlaceBowl, "bowl0", "plate-occupied"},
        {AddBroth, "", ""},
        {AddBroth, "assembly-plate", "plate-already-has-broth"},
        {AddSide, "side0", "plate-missing-required-main"},
        {SubmitPlate, "", "wrong-target"},
        {SubmitPlate, "assembly-plate", "plate-incomplete"},
        {SubmitTea, "tea-cup-0", "tea-cup-not-full"},
        {StartTeaBatch, "", ""},
        {StartTeaBatch, "tea-machine", "tea-batch-already-running"},
        {CollectTipJar, "", "tip-jar-empty"},
        {"truck0.unknown", "", "unsupported-command"},
    };
    for (const auto& [kind, target, reason] : steps) EXPECT_EQ(game.Do(kind, target), reason) << kind << target;

    Game small(BaseRamenRunFixture::CreateDefault());
    EXPECT_EQ(small.Do(TakeNoodles, "station-3"), "station-locked");
    EXPECT_EQ(small.Do(PlaceBowl, "bowl1"), "ingredient-locked");
    EXPECT_EQ(small.Do(SubmitTea, "wrong"), "tea-unavailable");
    EXPECT_EQ(small.Do(CollectTipJar, "wrong"), "tip-jar-unavailable");
}

TEST(RamenRun, ServesSettlesAndPays) {
    Game game(BaseRamenRunFixture::CreateRecipeTipSettlementTestFixture());
    EXPECT_EQ(game.Do(StartNoodles, "station-0"), "");
    EXPECT_EQ(game.Do(PlaceBowl, "bowl1"), "");
    EXPECT_EQ(game.Do(AddBroth), "");
    game.At(6000);
    for (const auto& [kind, target] : {std::pair{TakeNoodles, "station-0"}, {AddAddon, "addon2"}, {AddSide, "side0"}})
        EXPECT_EQ(game.Do(kind, target), "");
    EXPECT_EQ(game.Do(AddAddon, "addon2"), "plate-already-has-addon");
    EXPECT_EQ(game.Do(AddAddon, "addon1"), "ingredient-locked");
    EXPECT_FALSE(game.Rules.CanServePlate());
    EXPECT_EQ(game.Do(AddAddon, "addon0"), "");
    EXPECT_TRUE(game.Rules.CanServePlate());
    EXPECT_EQ(game.Do(SubmitPlate, "assembly-plate"), "");
    EXPECT_EQ(game.DataOf("demand.delivered"),
        "demand-sequence=1;item=base-ramen;recipe=bowl=bowl1;side=side0;addons=addon0,addon2");
    EXPECT_EQ(game.DataOf("satisfaction.changed"), "value=9;gross-units=18;debt-units=0;raw-units=18;mistake-free=1");
    EXPECT_EQ(game.DataOf("tip.added"), "coins=1;jar-events=1;jar-coins=1");
    EXPECT_EQ(game.Do(CollectTipJar, "tip-jar"), "");
    EXPECT_EQ(game.DataOf("tip-jar.collected"), "events=1;coins=1;collected-total=1");

    game.At(120'000);
    EXPECT_EQ(game.Rules.Settlement()->TotalCoins, 10);
    EXPECT_FALSE(game.Rules.Settlement()->AdvancesLevel);
    EXPECT_EQ(game.Session.Events()[game.Session.Events().size() - 2].Data,
        "order=9;tip=1;star=0;total=10;rewarded-base=10;advance=0;unresolved=0");
    EXPECT_EQ(game.Rules.CaptureOutcomeCanonical(),
        "income=9;score-model=base-complexity-recoverable-debt.v3;score-completed-orders=1;"
        "score-completed-components=6;score-completed-sides=1;score-completed-addons=2;score-completed-tea=0;"
        "score-timeouts=0;score-gross-units=18;score-debt-units=0;score-raw-units=18;score-mistake-free=1;"
        "score-mistake-reasons=none;satisfaction=9;stars=0;star-reward=0;discarded=0;tip-pending-events=0;"
        "tip-pending-coins=0;tip-collected=1;tip-lost=0;tip-reminders=0;run-end-unresolved=0;station=empty;plate=000;"
        "plate-recipe=;customer=customer-0,released,0,1,0;settlement-order=9;settlement-tip=1;settlement-star=0;"
        "settlement-total=10;settlement-rewarded-base=10;settlement-advance=0;settlement-unresolved=0;"
        "settlement-discarded-tip=0");
}

TEST(RamenRun, KeepsTheSecondHalfOfAnOrderOpen) {
    Game game(BaseRamenRunFixture::CreateFullOrderTeaTestFixture());
    const auto serveRamen = [&] {
        game.Do(PlaceBowl, "bowl0");
        game.Do(AddBroth);
        EXPECT_EQ(game.Do(TakeNoodles, "station-0"), "");
        EXPECT_EQ(game.Do(SubmitPlate, "assembly-plate"), "");
    };
    game.Do(StartNoodles, "station-0");
    game.Do(StartTeaBatch);
    EXPECT_EQ(game.DataOf("tea.batch-started"), "cups=tea-cup-0,tea-cup-1,tea-cup-2;per-cup-ms=3000");
    game.At(6000);
    serveRamen();
    const auto& first = game.Rules.Customers()[0];
    EXPECT_EQ(first.State, State::Waiting) << "the tea is still missing";
    EXPECT_EQ(game.Do(SubmitTea, "tea-cup-1"), "");
    EXPECT_EQ(first.State, State::Satisfied);
    EXPECT_EQ(game.Events.back().Data, "ready-in-ms=1000");
    game.At(6499);
    EXPECT_EQ(game.Rules.TeaCups()[1], TeaCupState::Recovering);
    game.At(6500);
    EXPECT_EQ(game.Rules.TeaCups()[1], TeaCupState::Empty);

    // The second customer gets tea only, and leaves for want of a ramen; the tea stays paid.
    EXPECT_EQ(game.Do(SubmitTea, "tea-cup-0"), "");
    game.At(21'000);
    const auto& second = game.Rules.Customers()[1];
    EXPECT_EQ(second.State, State::TimedOut);
    EXPECT_EQ(second.Demands[1].State, BaseRamenDemandState::Delivered);
    EXPECT_EQ(game.Rules.DeliveredIncomeCoins(), 9);
    EXPECT_EQ(game.Rules.FailureDebtUnits(), 24);
    EXPECT_FALSE(game.Rules.IsMistakeFree());

    // Nobody is left: a tea is a waste now, and so is a plate.
    EXPECT_EQ(game.Do(SubmitTea, "tea-cup-2"), "");
    EXPECT_EQ(game.Rules.DiscardedTeaCount(), 1);
    EXPECT_EQ(game.Do(DiscardPlate), "");
    EXPECT_EQ(game.Rules.DiscardedRamenCount(), 0) << "there was nothing on it";
}

TEST(RamenRun, ServesAtTheLastMomentOfPatience) {
    Game game(BaseRamenRunFixture::CreateDefault());
    game.Do(StartNoodles, "station-0");
    game.Do(PlaceBowl, "bowl0");
    game.Do(AddBroth);
    game.At(10'999);
    game.Do(TakeNoodles, "station-0");
    const auto result = game.Session.Apply({game.Session.SessionId(), game.Session.NextCommandSequence(),
        SessionTime(11'000), SubmitPlate, "assembly-plate"});
    EXPECT_TRUE(result.IsAccepted());
    EXPECT_EQ(game.Rules.TimedOutOrderCount(), 0);
    EXPECT_EQ(game.Rules.CompletedOrderCount(), 1);
}

TEST(RamenRun, CountsCustomersAtItsEnd) {
    Game game(EverythingOwned());
    game.At(120'000);
    const auto& summary = game.Rules.RunEndSummary();
    EXPECT_EQ(game.Rules.RunEndUnresolvedCount(), summary.WaitingActiveCount);
    EXPECT_EQ(game.Rules.Settlement()->TotalCoins, 0);
    EXPECT_EQ(game.Rules.Settlement()->AdvancesLevel, false);
    EXPECT_GT(game.Rules.TimedOutOrderCount(), 5);
}

TEST(RamenRun, HoldsOneArrivalBackInRecordedRuns) {
    Game game(BaseRamenRunFixture::CreateDynamicTestFixture());
    game.At(119'999);
    std::int32_t blocked = 0, refilled = 0;
    for (const auto& event : game.Session.Events()) {
        blocked += event.Kind == "arrival.blocked";
        refilled += event.Kind == "arrival.refill-scheduled";
    }
    EXPECT_GT(blocked, 10);
    EXPECT_EQ(refilled, blocked - game.Rules.HasBlockedArrival());
}

// Good and careless players over many runs: the queue stays in order, the books balance, and a run comes out the
// same however its time is cut.
TEST(RamenRun, SurvivesAllKindsOfPlayers) {
    constexpr const char* Kinds[] = {StartNoodles, PlaceBowl, AddBroth, TakeNoodles, SubmitPlate, DiscardPlate,
        StartTeaBatch, SubmitTea, AddSide, AddAddon, CollectTipJar};
    constexpr const char* Targets[] = {"", "station-0", "station-3", "bowl0", "bowl1", "assembly-plate", "tea-machine",
        "tea-cup-0", "tea-cup-2", "side1", "addon0", "addon3", "tip-jar"};
    const char* count = std::getenv("PELMORA_FUZZ_RUNS");
    const auto runs = count ? std::stoull(count) : 40;
    std::int32_t bestStars = 0;
    for (std::uint64_t seed = 0; seed < runs; ++seed) {
        SCOPED_TRACE(seed);
        SplitMix64RandomSource random(seed);
        const auto pick = [&](std::int32_t bound) { return OrderRandomSampler::RejectionIndex(random, bound); };
        const auto fixture = EverythingOwned(1 + pick(4), 1 + pick(3), pick(2) == 0);
        const auto carelessness = pick(4) * 10;
        std::vector<GameplayCommand> commands;
        Game game(fixture, seed);
        const auto dispatch = [&](const char* kind, const std::string& target) {
            commands.emplace_back(game.Session.SessionId(), game.Session.NextCommandSequence(), game.Session.Now(),
                kind, target);
            game.Session.Apply(commands.back());
        };
        while (game.Session.Status() == RunStatus::Running) {
            if (pick(100) < carelessness)
                dispatch(Kinds[pick(std::size(Kinds))], Targets[pick(std::size(Targets))]);
            else
                RamenPlayer::Act(game.Rules, dispatch);
            game.Session.AdvanceBy(1 + pick(400));
            ASSERT_NO_FATAL_FAILURE(CheckQueue(game.Rules, game.Session.Now().Milliseconds));
        }

        std::int32_t income = 0;
        for (const auto& event : game.Session.Events())
            if (event.Kind == "income.confirmed") income += std::stoi(std::string(*EventData::Find(event.Data, "coins")));
        const auto& settlement = *game.Rules.Settlement();
        ASSERT_EQ(settlement.OrderIncomeCoins, income);
        ASSERT_EQ(settlement.TotalCoins, income + game.Rules.CollectedTipCoins() + 5 * game.Rules.StarRating());
        const auto report = game.Rules.CaptureEquipmentWorkloadReport(game.Session.Events(), 120'000);
        ASSERT_GT(report.TotalCompletedCount, 0);
        bestStars = std::max(bestStars, game.Rules.StarRating());

        Game replay(fixture, seed);
        for (const auto& command : commands) {
            while (replay.Session.Now() < command.IssuedAt)
                replay.At(std::min(replay.Session.Now().Milliseconds + 16, command.IssuedAt.Milliseconds));
            replay.Session.Apply(command);
        }
        replay.At(120'000);
        ASSERT_EQ(replay.Session.CreateReplayDigest().OutcomeHash, game.Session.CreateReplayDigest().OutcomeHash);
    }
    EXPECT_EQ(bestStars, 3);
}

}  // namespace Pelmora::Truck0::Domain
