/*
 * Plays whole runs through commands and checks the refusals, events, scores and settlement they
 * lead to. `Game` wraps a run: `Do` sends a command at the current time and `At` moves the clock,
 * which lets cooking, pouring, patience and arrivals proceed. The order of the calls therefore
 * matters, since later steps build on the plate, stations and cups left by earlier ones. The
 * fixtures differ in their customers: some list them one by one, others let them arrive by a
 * model.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Truck0/BaseRamenReferenceFixtures.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"

namespace Pelmora::Truck0::Domain {

using namespace Core::Domain;
using namespace Research::BaseRamenReferenceFixtures;
using State = BaseRamenCustomerState;

namespace {

struct Game : Truck0BaseRamenRun {
    explicit Game(BaseRamenRunFixture fixture) : Truck0BaseRamenRun(RunSessionId("test-run"), 1, std::move(fixture)) {}

    // Sends a command. Returns the reason for a refusal, or "" if accepted. Stores the resulting events in Events.
    std::string Do(const char* kind, std::string target = {}) {
        // Events is replaced, not extended, so it holds what the latest command caused. What
        // happens during At is found in Session().Events().
        auto result = Session().Command(kind, std::move(target));
        Events = std::move(result.Events);
        return result.RejectionReason;
    }
    // Takes a time since the start of the run, not a duration, and must not go back.
    void At(std::int64_t time) { Session().AdvanceBy(time - NowMilliseconds()); }

    // Finds the first event of this kind from the latest command. If there is none, the returned
    // text says so and appears in the failed comparison.
    std::string DataOf(std::string_view kind) const {
        for (const auto& event : Events)
            if (event.Kind == kind) return event.Data;
        return "no " + std::string(kind);
    }

    std::vector<RunEvent> Events;
};

using namespace Truck0CommandKinds;

std::shared_ptr<const Truck0RecipeLoadoutFixture> EverythingOwned() {
    using Items = std::vector<Truck0PricedItemFixture>;
    return std::make_shared<const Truck0RecipeLoadoutFixture>(3, 0, Items{{"bowl0", 0}, {"bowl1", 2}},
        Items{{"side0", 1}, {"side1", 1}, {"side2", 1}},
        Items{{"addon0", 1}, {"addon1", 1}, {"addon2", 1}, {"addon3", 1}});
}

// A run like those of the game, with customers who arrive in waves.
BaseRamenRunFixture CustomersInWaves() {
    const BaseRamenDynamicOrderFixture orders(
        700, 2, 500, {"side0", "side1", "side2"}, {"addon0", "addon1", "addon2", "addon3"});
    // The short intervals and the budget are the same as in the wave test of the fixtures, so the
    // pause after a wave can last up to 14300 ms.
    const auto arrivals =
        BaseRamenDynamicArrivalFixture::CreateConservedTripletWave(1000, 5500, 0, 15'000, 3, 2600, 3900, 19'500);
    return {"waves", 20, 250, 250, 4, arrivals, EverythingOwned(), BaseRamenTeaFixture(3), orders};
}

BaseRamenRunFixture OneCustomer() {
    const Truck0RamenRecipeFixture recipe("bowl1", "side0", {"addon0", "addon2"});
    // The price comes from the loadout: main0 3 + main1 0 + bowl1 2 + side0 1 + two addons 2 = 8
    // coins.
    const BaseRamenDemandFixture ramen(1, recipe, EverythingOwned()->CalculateRevenue(recipe));
    return {"one-customer", 20, 250, 250, 4, EverythingOwned(), BaseRamenTeaFixture(3),
        {{"customer-0", 0, 20'000, std::vector{ramen}}}};
}

}  // namespace

TEST(RamenRun, RefusesImpossibleCommandsWithAReason) {
    Game game(OneCustomer());
    // The steps share one game, so their order matters. For example, "station-not-empty" needs the
    // accepted start before it, and the broth needs the bowl. Targets must be spelled exactly:
    // "station-01" is not station-1.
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

    // In a small run, a known but missing station or bowl is "locked", not a wrong target. For tea
    // and the tip jar, availability is checked before the target, so even the target "wrong" gets
    // the "unavailable" reason.
    Game small(CreateDefault());
    EXPECT_EQ(small.Do(TakeNoodles, "station-3"), "station-locked");
    EXPECT_EQ(small.Do(PlaceBowl, "bowl1"), "ingredient-locked");
    EXPECT_EQ(small.Do(SubmitTea, "wrong"), "tea-unavailable");
    EXPECT_EQ(small.Do(CollectTipJar, "wrong"), "tip-jar-unavailable");
}

TEST(RamenRun, AServedRamenEarnsItsPriceAndATip) {
    Game game(CreateRecipeTipSettlementTestFixture());
    EXPECT_EQ(game.Do(StartNoodles, "station-0"), "");
    EXPECT_EQ(game.Do(PlaceBowl, "bowl1"), "");
    EXPECT_EQ(game.Do(AddBroth), "");
    // Noodles take 6000 ms, so they can be taken from this very moment on.
    game.At(6000);
    for (const auto& [kind, target] : {std::pair{TakeNoodles, "station-0"}, {AddAddon, "addon2"}, {AddSide, "side0"}})
        EXPECT_EQ(game.Do(kind, target), "");
    EXPECT_EQ(game.Do(AddAddon, "addon2"), "plate-already-has-addon");
    EXPECT_EQ(game.Do(AddAddon, "addon1"), "ingredient-locked");
    // The customer also wants addon0. A plate that lacks part of the order cannot be served yet.
    EXPECT_FALSE(game.Rules().CanServePlate());
    EXPECT_EQ(game.Do(AddAddon, "addon0"), "");
    EXPECT_TRUE(game.Rules().CanServePlate());
    EXPECT_EQ(game.Do(SubmitPlate, "assembly-plate"), "");
    EXPECT_EQ(game.DataOf("demand.delivered"),
        "demand-sequence=1;item=base-ramen;recipe=bowl=bowl1;side=side0;addons=addon0,addon2");
    // 15 units for the ramen, 1 for the side and 2 for the addons make 18. Two units are one
    // point, so the value is 9.
    EXPECT_EQ(game.DataOf("satisfaction.changed"), "value=9;gross-units=18;debt-units=0;raw-units=18;mistake-free=1");
    EXPECT_EQ(game.DataOf("tip.added"), "coins=1;jar-events=1;jar-coins=1");
    EXPECT_EQ(game.Do(CollectTipJar, "tip-jar"), "");
    EXPECT_EQ(game.DataOf("tip-jar.collected"), "events=1;coins=1;collected-total=1");

    game.At(120'000);
    // 9 for the order and 1 from the tip jar. The score of 9 is below the 50 needed for the first
    // star, so there is no star reward and the level does not advance.
    EXPECT_EQ(game.Rules().Settlement()->TotalCoins, 10);
    EXPECT_FALSE(game.Rules().Settlement()->AdvancesLevel());
    // The settlement is the last event but one; one more event follows it at the end of the run.
    EXPECT_EQ(game.Session().Events()[game.Session().Events().size() - 2].Data,
        "order=9;tip=1;star=0;total=10;rewarded-base=10;advance=0;unresolved=0");
    EXPECT_EQ(game.Rules().CaptureOutcomeCanonical(),
        "income=9;score-model=base-complexity-recoverable-debt.v3;score-completed-orders=1;"
        "score-completed-components=6;score-completed-sides=1;score-completed-addons=2;score-completed-tea=0;"
        "score-timeouts=0;score-gross-units=18;score-debt-units=0;score-raw-units=18;score-mistake-free=1;"
        "score-mistake-reasons=none;satisfaction=9;stars=0;star-reward=0;discarded=0;tip-pending-events=0;"
        "tip-pending-coins=0;tip-collected=1;tip-lost=0;tip-reminders=0;run-end-unresolved=0;station=empty;plate=000;"
        "plate-recipe=;customer=customer-0,released,0,1,0;settlement-order=9;settlement-tip=1;settlement-star=0;"
        "settlement-total=10;settlement-rewarded-base=10;settlement-advance=0;settlement-unresolved=0;"
        "settlement-discarded-tip=0");
}

TEST(RamenRun, CustomerWaitsForBothRamenAndTea) {
    Game game(CreateFullOrderTeaTestFixture());
    const auto serveRamen = [&] {
        game.Do(PlaceBowl, "bowl0");
        game.Do(AddBroth);
        EXPECT_EQ(game.Do(TakeNoodles, "station-0"), "");
        EXPECT_EQ(game.Do(SubmitPlate, "assembly-plate"), "");
    };
    game.Do(StartNoodles, "station-0");
    game.Do(StartTeaBatch);
    EXPECT_EQ(game.DataOf("tea.batch-started"), "cups=tea-cup-0,tea-cup-1,tea-cup-2;per-cup-ms=3000");
    // Long enough for the noodles and for two cups of 3000 ms, so tea-cup-1 is full.
    game.At(6000);
    serveRamen();
    // A reference, so the checks below see the customer's current state and not a copy from before
    // the tea.
    const auto& first = game.Rules().Customers()[0];
    EXPECT_EQ(first.State, State::Waiting) << "the tea is still missing";
    EXPECT_EQ(game.Do(SubmitTea, "tea-cup-1"), "");
    EXPECT_EQ(first.State, State::Satisfied);
    EXPECT_EQ(game.Events.back().Data, "ready-in-ms=1000");
    // The cup was served at 6000 and recovers for 500 ms: at 6499 it is still busy, at 6500 it is
    // empty.
    game.At(6499);
    EXPECT_EQ(game.Rules().TeaCups()[1], TeaCupState::Recovering);
    game.At(6500);
    EXPECT_EQ(game.Rules().TeaCups()[1], TeaCupState::Empty);

    // The second customer gets the tea but no ramen, and leaves. The player keeps the coins for the tea.
    EXPECT_EQ(game.Do(SubmitTea, "tea-cup-0"), "");
    // The second customer has waited since 1000 with a patience of 20000, which ends exactly here.
    game.At(21'000);
    const auto& second = game.Rules().Customers()[1];
    EXPECT_EQ(second.State, State::TimedOut);
    EXPECT_EQ(second.Demands[1].State, BaseRamenDemandState::Delivered);
    // The first customer's full order brought 7 coins, and the second customer's tea adds 2. The
    // ramen that was never delivered adds nothing.
    EXPECT_EQ(game.Rules().DeliveredIncomeCoins(), 9);
    // One timeout costs 24 units, even though part of the order was delivered.
    EXPECT_EQ(game.Rules().FailureDebtUnits(), 24);
    EXPECT_FALSE(game.Rules().IsMistakeFree());

    // No customer is left, so the served tea is wasted.
    EXPECT_EQ(game.Do(SubmitTea, "tea-cup-2"), "");
    EXPECT_EQ(game.Rules().DiscardedTeaCount(), 1);
    EXPECT_EQ(game.Do(DiscardPlate), "");
    EXPECT_EQ(game.Rules().DiscardedRamenCount(), 0) << "there was nothing on it";
}

TEST(RamenRun, ServingInTheLastMillisecondStillCounts) {
    // The default customer waits from 1000 and has a patience of 10000.
    constexpr std::int64_t PatienceEnds = 11'000;
    Game game(CreateDefault());
    game.Do(StartNoodles, "station-0");
    game.Do(PlaceBowl, "bowl0");
    game.Do(AddBroth);
    game.At(PatienceEnds - 1);
    game.Do(TakeNoodles, "station-0");
    // The command carries the time 11000 itself. Calling At(PatienceEnds) first would let the
    // customer time out before the plate is submitted. Through Apply, a command at that same
    // millisecond is handled before the timeout.
    const auto result = game.Session().Apply({game.Session().SessionId(), game.Session().NextCommandSequence(),
        SessionTime(PatienceEnds), SubmitPlate, "assembly-plate"});
    EXPECT_TRUE(result.IsAccepted());
    EXPECT_EQ(game.Rules().TimedOutOrderCount(), 0);
    EXPECT_EQ(game.Rules().Customers()[0].State, State::Satisfied);
}

TEST(RamenRun, CountsUnservedCustomersAtTheEnd) {
    Game game(CustomersInWaves());
    game.At(120'000);
    const auto& summary = game.Rules().RunEndSummary();
    EXPECT_EQ(game.Rules().RunEndUnresolvedCount(), summary.WaitingActiveCount);
    EXPECT_EQ(game.Rules().Settlement()->TotalCoins, 0);
    EXPECT_FALSE(game.Rules().Settlement()->AdvancesLevel());
    // Nobody is served, so more customers time out than the queue can hold at once.
    EXPECT_GT(game.Rules().TimedOutOrderCount(), 5);
}

TEST(RamenRun, TutorialAsksForTheNextMissingStep) {
    Game game(OneCustomer());
    // The step is worked out anew from the current rules and the events so far, so wrong or undone
    // actions need no special handling in the test.
    const auto step = [&] { return Truck0Tutorial::CurrentStep(game.Rules(), game.Session().Events()); };
    // The tutorial follows station-0 and bowl0: noodles on station-1 or a bowl1 do not move it on.
    // Discarding the plate leads back to placing a bowl.
    const std::tuple<const char*, const char*, Truck0TutorialStep> steps[] = {
        {StartNoodles, "station-1", Truck0TutorialStep::StartNoodles},
        {StartNoodles, "station-0", Truck0TutorialStep::PlaceBowl},
        {PlaceBowl, "bowl1", Truck0TutorialStep::PlaceBowl},
        {DiscardPlate, "", Truck0TutorialStep::PlaceBowl},
        {PlaceBowl, "bowl0", Truck0TutorialStep::AddBroth},
        {AddBroth, "", Truck0TutorialStep::WaitForNoodles},
    };
    for (const auto& [kind, target, next] : steps) {
        EXPECT_EQ(game.Do(kind, target), "");
        EXPECT_EQ(step(), next) << kind << target;
    }
    game.At(6000);
    EXPECT_EQ(step(), Truck0TutorialStep::CollectNoodles);
    game.Do(TakeNoodles, "station-0");
    // The bowl0 ramen is complete, but the customer ordered bowl1 with side0 and two addons.
    EXPECT_EQ(step(), Truck0TutorialStep::WaitForCustomer) << "nobody wants this bowl";
    game.Do(DiscardPlate);
    // The noodles on station-1 have been cooking since the start, so they are ready for the second
    // bowl.
    for (const auto& [kind, target] : {std::pair{PlaceBowl, "bowl1"}, {AddBroth, ""}, {TakeNoodles, "station-1"},
             {AddSide, "side0"}, {AddAddon, "addon0"}, {AddAddon, "addon2"}})
        EXPECT_EQ(game.Do(kind, target), "");
    EXPECT_EQ(step(), Truck0TutorialStep::ServePlate);
    game.Do(SubmitPlate, "assembly-plate");
    EXPECT_EQ(step(), Truck0TutorialStep::PourTea);
    game.Do(StartTeaBatch);
    EXPECT_EQ(step(), Truck0TutorialStep::Completed);
    // The hand picture changes at 400 ms: 399 still belongs to the frame before.
    EXPECT_EQ(Truck0Tutorial::HandFrameAt(399), 1);
    EXPECT_EQ(Truck0Tutorial::HandFrameAt(400), 0);
}

TEST(RamenRun, InOldRecordedRunsACustomerComesWhenAFullQueueGetsSpace) {
    Game game(CreateDynamicTestFixture());
    // Stops one millisecond before the end, so that the closing of the run does not change the
    // queue.
    game.At(119'999);
    std::int32_t blocked = 0, refilled = 0;
    for (const auto& event : game.Session().Events()) {
        // A comparison counts as 1 if true and 0 if false.
        blocked += event.Kind == "arrival.blocked";
        refilled += event.Kind == "arrival.refill-scheduled";
    }
    EXPECT_GT(blocked, 10);
    // A blocked arrival leads to one refill when a place becomes free. The latest one may still be
    // waiting for a place, and then there is one refill less.
    EXPECT_EQ(refilled, blocked - game.Rules().HasBlockedArrival());
}

}  // namespace Pelmora::Truck0::Domain
