/*
 * Tests the rules of a burger run and of the settings it starts from. Game sends commands to a run
 * and moves its simulated clock, and the tests then read refusals, events, customers and coins.
 * The later tests need no running game for most checks: they compare the canonical text of a
 * loadout, the settings it refuses, and the price of a burger. Times are in milliseconds from the
 * start of the run.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck2.Domain/Gameplay/BurgerCommands.h"
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"

namespace Pelmora::Truck2::Domain {

using namespace Core::Domain;
using namespace BurgerCommands;
using Platform::ArgumentException;

namespace {

// A run with a fixed id and the fixed number 1, so the tests can rely on the same customers each
// time.
struct Game : BurgerRun {
    explicit Game(BurgerLoadoutFields fields) : BurgerRun(RunSessionId("test-run"), 1, std::move(fields)) {}

    // Sends a command. Returns the reason for a refusal, or "" if accepted.
    std::string Do(const char* kind, std::string target = {}) {
        return Session().Command(kind, std::move(target)).RejectionReason;
    }
    // Takes a time since the start of the run, which must not lie before the present one, and
    // advances by the difference.
    void At(std::int64_t time) { Session().AdvanceBy(time - NowMilliseconds()); }
    // Needs at least one event. An event without data leaves a space at the end of the text, which
    // the expected values have to include.
    std::string LastEvent() const {
        const auto& event = Session().Events().back();
        return event.Kind + " " + event.SubjectId + " " + event.Data;
    }
    // Builds a plain burger with the patty from this slot of the grill, and serves it.
    void Serve(const char* patty = "0") {
        // Needs an empty board, a full tray and a cooked patty. The first bun is the bottom and
        // the second the top, so the same command is sent twice.
        EXPECT_EQ(Do(Bun, "0"), "");
        EXPECT_EQ(Do(Take, patty), "");
        EXPECT_EQ(Do(Bun, "0"), "");
        EXPECT_EQ(Do(Submit), "");
    }
};

// Both buns and all addons are unlocked, so no refusal in the test below comes from a part the
// truck lacks.
const BurgerLoadoutFields Everything{.CookingSlots = 4,
    .ShelfTier = 2,
    .FastFryer = true,
    .AvailableAddons = BurgerAddons::All(),
    .PotatoBunUnlocked = true};

}  // namespace

TEST(BurgerRun, RefusesBurgerStepsOutOfSequence) {
    Game game(Everything);
    const auto steps = [&](std::vector<std::tuple<const char*, const char*, const char*>> list) {
        for (const auto& [kind, target, reason] : list) EXPECT_EQ(game.Do(kind, target), reason) << kind << target;
    };
    // The two patties go into slots 0 and 1. Slot 4 is past the last one, and a target that is no
    // number is refused in the same way.
    steps({{Cheese, "", "no-cooked-patty"}, {Cook, "", ""}, {Cook, "", ""}, {Take, "0", "not-ready"},
        {Take, "4", "invalid-slot"}, {Take, "x", "invalid-slot"}, {Bun, "2", "invalid-bun"}});
    game.At(6000);
    // The patty is cooked by now, so the reason changes from "not-ready" to "invalid-sequence": a
    // bottom bun has to come first. Cheese goes on the patty while it is still on the grill.
    steps({{Take, "0", "invalid-sequence"}, {Cheese, "", ""}});
    game.At(7000);
    // Lettuce goes below the patty and tomato above it. The top bun must be of the same kind as
    // the bottom one, and nothing can be served before it is on.
    steps({{Tomato, "", "invalid-sequence"}, {Bun, "1", ""}, {Lettuce, "", ""}, {Bun, "1", "invalid-sequence"},
        {Take, "0", ""}, {Lettuce, "", "invalid-sequence"}, {Tomato, "", ""}, {Bun, "0", "bun-mismatch"},
        {Submit, "", "incomplete"}, {Bun, "1", ""}});
    // The cheese came along with the patty from the grill, so all three addons are on the board.
    EXPECT_EQ(game.Rules().AssemblyAddons(), BurgerAddons::All());
    EXPECT_EQ(game.Rules().Trays()[1], BunTrayState::Replenishing);
    // Serving a burger that nobody ordered is accepted but counts as discarded. The Discard that
    // follows finds an empty board and leaves the count at 1.
    steps({{Submit, "", ""}, {Bun, "1", "bun-not-ready"}, {Discard, "", ""}});
    EXPECT_EQ(game.Rules().DiscardedBurgerCount(), 1) << "nobody had ordered it; an empty board throws nothing away";
    EXPECT_EQ(game.Rules().FailureDebtUnits(), 0);
    game.At(7500);
    // The tray is full again. Throwing away a lone bottom bun does not send it back to
    // replenishing, so the next bun is accepted at the same moment.
    steps({{Bun, "1", ""}, {Discard, "", ""}, {Bun, "1", ""}});

    Game bare({});
    EXPECT_EQ(bare.Do(Cook), "");
    EXPECT_EQ(bare.Do(Cook), "no-empty-slot");
    for (const char* kind : {Cheese, Lettuce, Tomato}) EXPECT_EQ(bare.Do(kind), "ingredient-locked");
    EXPECT_EQ(bare.Do(Bun, "1"), "ingredient-locked");
    // Slot 1 is a valid number even though this truck has a single cooking slot, so the reason is
    // "not-ready" and not "invalid-slot".
    EXPECT_EQ(bare.Do(Take, "1"), "not-ready");
    EXPECT_EQ(bare.Do("truck2.unknown"), "unsupported-command");
}

TEST(BurgerRun, FriesAreWastedWhenTheShelfIsFull) {
    Game game({.ScriptedOrders = {{0, {}}}});
    for (int portion = 0; portion < 5; ++portion) {
        EXPECT_EQ(game.Do(Fry), "");
        EXPECT_EQ(game.Do(Fry), "fryer-busy");
        // Each portion is done within 6000, so the fryer is free again for the next round.
        game.At(game.NowMilliseconds() + 6000);
    }
    EXPECT_EQ(game.Rules().FriesInventory(), 1);
    // Five portions were fried and the shelf holds one, so the other four are wasted.
    EXPECT_EQ(game.Rules().MistakeReport(game.Session().Events()).AutomaticWasteCount, 4);
    EXPECT_EQ(game.Do(ServeFries), "");
    EXPECT_EQ(game.Do(ServeFries), "empty-shelf");
}

TEST(BurgerRun, CustomersLeaveOnceTheyHaveBurgerAndFries) {
    // With the largest shelf for fries, 90% of the customers also order fries. Here, the first customer does.
    Game game(
        {.CookingSlots = 4, .ShelfTier = 2, .ArrivalInterval = 3000, .Patience = 60'000, .ScriptedOrders = {{0, {}}}});
    for (int patty = 0; patty < 4; ++patty) game.Do(Cook);
    game.Do(Fry);
    // The patience of 60'000 runs from a customer's arrival, so the first one is still waiting at
    // this time.
    game.At(60'000);
    // The reference follows the run, so the checks further down see the customers' new state.
    const auto& customers = game.Rules().Customers();
    ASSERT_EQ(customers.size(), 5u) << "who finds no place goes on";
    EXPECT_EQ(customers[4].Slot, 4);
    ASSERT_TRUE(customers[0].WantsSide);
    // The patties have been done for a long time and can still be served; they don't burn while
    // they wait.
    game.Serve();
    EXPECT_EQ(game.LastEvent(), "truck2.burger.delivered customer-1 ");
    // The burger alone does not complete the order, because this customer also wants fries.
    EXPECT_EQ(customers[0].State, QueuedCustomerState::Waiting);
    EXPECT_EQ(game.Do(ServeFries), "");
    EXPECT_EQ(game.LastEvent(), "order.completed customer-1 score-units=15");
    EXPECT_EQ(game.Score().Coins, 4) << "bun 1, patty 1, fries 2";
    EXPECT_EQ(game.Rules().Tips().PendingCoins(), 0) << "nobody tips after half the patience";
    game.At(62'000);
    EXPECT_EQ(customers[0].State, QueuedCustomerState::Released);
    // The customer who was served stays in the list as released, so the index is still 4; only the
    // places in the queue move up by one.
    EXPECT_EQ(customers[4].Slot, 3);
}

TEST(BurgerRun, UncollectedTipsCauseRemindersAndAreLostAtTheEnd) {
    Game game({.CookingSlots = 4, .ArrivalInterval = 4000, .Patience = 100'000, .ScriptedOrders = {{0, {}}}});
    std::int64_t reminders = 0;
    // Plays the whole run in steps of 100. Many commands are refused on the way, such as Cook on a
    // full grill, and those answers are ignored on purpose.
    while (game.Status() == RunStatus::Running) {
        game.Do(Cook);
        const auto& rules = game.Rules();
        if (rules.FriesInventory() == 0) game.Do(Fry);
        for (const auto& customer : rules.Customers()) {
            if (customer.State != QueuedCustomerState::Waiting) continue;
            if (customer.WantsSide && !customer.SideDelivered) game.Do(ServeFries);
            // If no patty is cooked, find returns the end of the four slots and `ready` becomes 4,
            // which the check below rejects.
            const auto ready = std::ranges::find(rules.Patties(), PattyState::Cooked) - rules.Patties().begin();
            // Serve expects each of its commands to be accepted, so the tray must be full before
            // it is called.
            if (!customer.DishDelivered && ready < 4 && rules.Trays()[0] == BunTrayState::Full)
                game.Serve(std::to_string(ready).c_str());
        }
        game.Session().AdvanceBy(100);
    }
    for (const auto& event : game.Session().Events()) reminders += event.Kind == "tip-jar.reminder";
    // The settlement exists only once the run is over, which the loop above guarantees.
    const auto& settled = game.Settlement().value();
    EXPECT_GT(reminders, 3);
    // The tips still in the jar at the end are not paid out. The loop never collects, so the
    // collected amount stays 0.
    EXPECT_EQ(settled.DiscardedPendingTipCoins, 8);
    EXPECT_EQ(settled.CollectedTipCoins, 0);
    EXPECT_GT(game.Rules().Tips().LostCoins(), 0);
    // Each star adds 5 coins to the score's coins, so three stars add 15.
    EXPECT_EQ(settled.TotalCoins, game.Score().Coins + 5 * game.Score().Stars);
    EXPECT_EQ(game.Rules().Trays()[0], BunTrayState::Full);
}

TEST(BurgerRun, PreviewRunsEarnNothingAndEndWithAnEmptyBoard) {
    Game game({.Production = false});
    EXPECT_EQ(game.Do(CollectTips), "unsupported-command");
    // Leaves a bun on the board, so that the end of the run has something to clear.
    EXPECT_EQ(game.Do(Bun, "0"), "");
    game.At(120'000);
    EXPECT_EQ(game.Rules().AssemblyPhase(), BurgerAssemblyPhase::Empty);
    EXPECT_FALSE(game.Settlement());
    EXPECT_EQ(game.Rules().FailureDebtUnits(), 0);
    // Reads the event before the last one.
    EXPECT_EQ(game.Session().Events()[game.Session().Events().size() - 2].Data, "income=0");
    EXPECT_EQ(game.Rules().Configuration().FixtureId, "truck2-preview-v3");
}

// Recorded runs are identified by the hashes of these texts, so the texts must never change.
TEST(BurgerLoadout, CanonicalTextContainsAllSettings) {
    BurgerLoadoutFields preview{.AvailableAddons = BurgerAddons::All(), .PotatoBunUnlocked = true, .Production = false};
    // The 7 stands for all three addons. Prices were not set, so their place between two bars is
    // empty, and tiers and purpose don't appear at all.
    EXPECT_EQ(BurgerLoadout(preview).Canonical(),
        "1|0|False|False|False|7000|15000||owned.v1|7|True|False|14|18||economy=truck2-burger.economy.v2"
        "|arrival=conserved-triplet-wave.v1");
    preview.AddonTiers.Tomato = 1;
    preview.SalePrices = BurgerSalePrices({0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
    // Each order is written as the bun and the sum of its addons: cheese and lettuce on bun 0 give
    // "0:3", a plain burger on bun 1 gives "1:0".
    preview.ScriptedOrders = {{0, {BurgerAddon::Cheese, BurgerAddon::Lettuce}}, {1, {}}};
    preview.RunPurpose = BurgerRunPurpose::IsolatedResearch;
    EXPECT_EQ(BurgerLoadout(preview).Canonical(),
        "1|0|False|False|False|7000|15000|0:3,1:0|owned.v1|7|True|False|14|18|"
        "|burger-sale-prices.v2|0|1|2|3|4|5|6|7|8|9|10|11|economy=truck2-burger.economy.v2|addon-tiers|0|0|1"
        "|purpose=IsolatedResearch|arrival=conserved-triplet-wave.v1");
    const BurgerLoadoutFields old{.AvailableAddons = BurgerAddons::All(),
        .PotatoBunUnlocked = true,
        .Production = false,
        .BaseOrderScoreUnits = 15,
        .TimeoutDebtUnits = 24,
        .ArrivalMode = BurgerArrivalMode::LegacyFixed,
        .LegacyEconomy = true};
    // With the legacy economy, the text stops after the scripted orders, so the addons, the bun
    // and the score settings above leave no trace in it.
    EXPECT_EQ(BurgerLoadout(old).Canonical(), "1|0|False|False|False|7000|15000|");
    EXPECT_EQ(Game(old).Rules().Configuration().FixtureId, "truck2-preview-v1");
}

TEST(BurgerLoadout, RefusesInvalidSettings) {
    // Returns the name of the parameter that the loadout complains about, or "nothing" if it
    // accepts the settings.
    const auto refused = [](BurgerLoadoutFields fields) {
        try {
            const BurgerLoadout loadout(std::move(fields));
        } catch (const ArgumentException& error) {
            return error.Parameter();
        }
        return std::string("nothing");
    };
    EXPECT_EQ(refused({.CookingSlots = 5}), "cookingSlots");
    // The lower limit of the interval applies to preview runs: 999 is refused here, while a
    // production run accepts even 1. The upper limit holds for production too.
    EXPECT_EQ(refused({.ArrivalInterval = 999, .Production = false}), "arrivalInterval");
    EXPECT_EQ(refused({.ArrivalInterval = 1}), "nothing");
    EXPECT_EQ(refused({.ArrivalInterval = 40'001}), "arrivalInterval");
    EXPECT_EQ(refused({.ArrivalMode = BurgerArrivalMode::LegacyFixed}), "arrivalMode");
    // An addon can't have a higher tier while it is not available. In the same way, the order
    // below asks for bun 1, which is not unlocked.
    EXPECT_EQ(refused({.AddonTiers = {.Cheese = 1}}), "cheeseTier");
    EXPECT_EQ(refused({.ScriptedOrders = {{1, {}}}}), "scriptedOrders");
    EXPECT_EQ(refused({.SalePrices = BurgerSalePrices::ProductionDefaults(), .LegacyEconomy = true}), "salePrices");
    // A price list needs exactly twelve prices; ten are refused.
    EXPECT_THROW(BurgerSalePrices(std::vector<std::int32_t>(10)), ArgumentException);
}

TEST(BurgerLoadout, BurgerPriceDependsOnTheTierOfEachPart) {
    const BurgerRecipe all(0, BurgerAddons::All());
    // In the list from 1 to 12 below, each price equals its place, so the sum of 39 shows which
    // five places were used.
    const auto& prices = BurgerSalePrices::ProductionDefaults();
    EXPECT_EQ(prices.BurgerPrice(all, false, {}), 5);
    EXPECT_EQ(prices.BurgerPrice(all, true, {1, 1, 1}), 9);
    EXPECT_EQ(prices.BurgerPrice({1, {}}, true, {}), 3);
    // Upgraded bun, patty, and upgraded cheese, lettuce and tomato.
    EXPECT_EQ(BurgerSalePrices({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}).BurgerPrice(all, true, {1, 1, 1}),
        2 + 4 + 10 + 11 + 12);
    // The same burger costs 9 with the production prices above.
    EXPECT_EQ(BurgerSalePrices::PreRebalanceDefaults().BurgerPrice(all, true, {1, 1, 1}), 6);
}

}  // namespace Pelmora::Truck2::Domain
