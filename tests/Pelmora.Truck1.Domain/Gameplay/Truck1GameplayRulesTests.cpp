/*
 * Plays the second truck's rules without a screen. Game wraps a Truck1Run with short calls: Do
 * sends commands and compares the reasons for refusal, At moves the clock, and LastEvent turns the
 * newest event into text. The tests start from one of two trucks, Everything or Strawberry, or
 * from the defaults, and then inspect the rules, the events and the settlement. Time passes only
 * through At, so commands in one Do list happen at the same moment.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"

namespace Pelmora::Truck1::Domain {

using namespace Core::Domain;
using namespace Truck1CommandKinds;

namespace {

struct Game : Truck1Run {
    explicit Game(Truck1LoadoutFields fields, std::uint64_t seed = 1)
        : Truck1Run(RunSessionId("test-run"), seed, std::move(fields)) {}

    // Sends a command. Returns the reason for a refusal, or "" if accepted.
    std::string Do(const char* kind, std::string target = {}) {
        // An accepted command has an empty reason, which is also the default in Step, so a step
        // without a third value is expected to succeed.
        return Session().Command(kind, std::move(target)).RejectionReason;
    }
    struct Step {
        const char* Kind;
        const char* Target;
        const char* Reason = "";
    };
    void Do(std::initializer_list<Step> steps) {
        for (const auto& [kind, target, reason] : steps) EXPECT_EQ(Do(kind, target), reason) << kind << ' ' << target;
    }
    // Takes a time on the run's clock, not a duration: At(25'999) at 24,000 advances by 1999.
    void At(std::int64_t time) { Session().AdvanceBy(time - NowMilliseconds()); }
    std::string LastEvent() const {
        // Needs at least one event, because back() on an empty list is undefined.
        const auto& event = Session().Events().back();
        return event.Kind + " " + event.SubjectId + " " + event.Data;
    }
    void ServeStrawberry() { Do({{PlaceBowl, "bowl0"}, {AddScoop, "main0"}, {SubmitMainDish, ""}}); }
};

// Unlocks all items at their lowest tier and adds a second cone maker; patience and arrivals keep
// their defaults.
const Truck1LoadoutFields Everything{.Bowls = {{"bowl0", 0}, {"bowl1", 0}},
    .Mains = {{"main0", 0}, {"main1", 0}, {"main2", 0}, {"main3", 0}},
    .Sides = {{"side0", 0}, {"side1", 0}, {"side2", 0}},
    .Addons = {{"addon0", 0}, {"addon1", 0}},
    .Softserves = {{"softserve0", 0}, {"softserve1", 0}, {"softserve2", 0}},
    .ConeMakerCount = 2};

// All customers order one scoop of strawberry and have 40 seconds of patience.
const Truck1LoadoutFields Strawberry{.CustomerPatienceMilliseconds = 40'000,
    .ArrivalIntervalMilliseconds = 3000,
    .ArrivalTimingMode = Truck1ArrivalTimingMode::FixedInterval,
    .SoftserveOrderPermille = 0};

}  // namespace

TEST(Truck1GameplayRules, RequireAFullBowlBeforeToppings) {
    Game game(Everything);
    // Three scoops fill the bowl: toppings are refused after two, and a fourth scoop is refused as
    // well. A refused command leaves the dish as it was, so the steps after it continue normally.
    game.Do({{AddScoop, "main0", "target-empty"}, {AddSide, "side0", "recipe-sequence-invalid"},
        {SubmitMainDish, "", "maindish-incomplete"}, {PlaceBowl, "bowl2", "content-locked"}, {PlaceBowl, "bowl1"},
        {PlaceBowl, "bowl0", "target-occupied"}, {AddScoop, "main1"}, {AddScoop, "main0"},
        {AddAddon, "addon0", "recipe-sequence-invalid"}, {AddScoop, "main1"},
        {AddScoop, "main1", "recipe-sequence-invalid"}, {AddAddon, "addon1"}, {AddAddon, "addon0"},
        {AddAddon, "addon0", "recipe-sequence-invalid"}, {AddSide, "side2"},
        {AddSide, "side1", "recipe-sequence-invalid"}});
    // Scoops keep the order in which they were added, but addons are sorted: addon1 went in first
    // and is listed second. Equal dishes thus get equal keys.
    EXPECT_EQ(
        game.Rules().Assembly().CanonicalKey(), "bowl=bowl1;scoops=main1,main0,main1;side=side2;addons=addon0,addon1");
    game.Do({{SubmitMainDish, ""}});
    EXPECT_EQ(game.LastEvent(), "truck1.maindish.unmatched assembly mistake=0") << "nobody had ordered it";
    // Submitting took the dish away although nobody wanted it, so a second submission finds
    // nothing and the discard reports an empty assembly.
    game.Do({{SubmitMainDish, "", "maindish-incomplete"}, {DiscardMainDish, ""}});
    EXPECT_EQ(game.LastEvent(), "truck1.maindish.discarded assembly empty=1");

    Game bare({});
    // A truck without purchases has bowl0, main0, softserve0 and maker-0. Maker names that are no
    // proper number, such as "maker-x" and "maker--0", are refused like content that is locked.
    bare.Do({{PlaceBowl, "bowl1", "content-locked"}, {PlaceBowl, "bowl0"}, {AddScoop, "main1", "content-locked"},
        {AddSide, "side0", "content-locked"}, {AddAddon, "addon0", "content-locked"},
        {StartConeMaker, "maker-1", "content-locked"}, {StartConeMaker, "maker-x", "content-locked"},
        {StartConeMaker, "maker--0", "content-locked"}, {StartSoftserve, "softserve1", "content-locked"},
        {"truck1.unknown", "", "unsupported-command"}});
}

TEST(Truck1GameplayRules, KeepAtMostSixConesInStock) {
    Game game(Everything);
    for (int cone = 0; cone < 7; ++cone) {
        // "maker-01" and "maker-1" mean the same machine, so the second start finds it occupied.
        game.Do({{StartConeMaker, "maker-01"}, {StartConeMaker, "maker-1", "target-occupied"}});
        // The machine is busy for 4200 milliseconds: one before the end it still presents the
        // cone, and the next one frees it for another round.
        game.At(game.NowMilliseconds() + 4199);
        EXPECT_EQ(game.Rules().ConeMakers()[1].State, Truck1ConeMakerState::Presenting);
        game.At(game.NowMilliseconds() + 1);
    }
    // Seven cones were made, but only six fit, so the last one overflows.
    EXPECT_EQ(game.Rules().ConeInventory(), 6);
    EXPECT_EQ(game.Rules().ConeOverflowCount(), 1);
    for (int cone = 0; cone < 6; ++cone) {
        // Starting a softserve uses up one cone. It can be neither delivered nor discarded until
        // it is ready, 4000 milliseconds later.
        game.Do({{StartSoftserve, "softserve2"}, {StartSoftserve, "softserve2", "target-occupied"},
            {SubmitSoftserve, "softserve2", "target-not-ready"}, {DiscardSoftserve, "softserve2", "target-not-ready"}});
        game.At(game.NowMilliseconds() + 4000);
        game.Do({{DiscardSoftserve, "softserve2"}});
    }
    game.Do({{StartSoftserve, "softserve0", "cone-stock-empty"}});
    const auto workload = game.Rules().CaptureEquipmentWorkloadReport(game.Session().Events(), game.NowMilliseconds());
    EXPECT_EQ(workload.RequireUnit("maker-1").OverflowCount, 1);
    EXPECT_EQ(workload.RequireUnit("softserve2").TakenCount, 6);
    EXPECT_EQ(workload.RequireUnit("softserve0").StockoutRejectedCount, 1);
    // The six discarded softserves count as the player's trash; the cone that overflowed is
    // counted separately as automatic waste.
    const auto mistakes = game.Rules().CaptureMistakeReport(game.Session().Events());
    EXPECT_EQ(mistakes.Count(RunMistakeKind::PlayerTrash), 6);
    EXPECT_EQ(mistakes.AutomaticWasteCount, 1);
}

TEST(Truck1GameplayRules, MoveTheQueueUpAfterServingTheFirstCustomer) {
    Game game(Strawberry);
    game.At(24'000);
    // A reference to the live list: the checks below see later states without asking again.
    const auto& customers = game.Rules().Customers();
    ASSERT_EQ(customers.size(), 5u) << "who finds no place goes on";
    game.ServeStrawberry();
    EXPECT_EQ(game.LastEvent(), "order.completed customer-1 score-units=15");
    EXPECT_EQ(game.Rules().Tips().PendingCoins(), 1) << "within half of the patience";
    EXPECT_EQ(game.Score().Coins, 1) << "a plain scoop in Truck1Loadout.cpp";
    // The customer served at 24,000 leaves after two seconds. One millisecond earlier the queue
    // has not moved, and at 26,000 it moves up by one place.
    game.At(25'999);
    EXPECT_EQ(customers[1].StationSlot, 1) << "the first still shows joy";
    game.At(26'000);
    EXPECT_EQ(customers[0].State, Truck1CustomerState::Released);
    EXPECT_EQ(customers[4].StationSlot, 3);
    // The second customer began to wait at 10,500 + 2264 = 12,764, so the patience of 40,000 runs
    // out at 52,764. That one timeout makes the debt of 24 units.
    game.At(10'500 + 2264 + 40'000);  // by now, the second customer has waited for 40 seconds
    EXPECT_EQ(customers[1].State, Truck1CustomerState::TimedOut);
    EXPECT_EQ(game.Rules().FailureDebtUnits(), 24);
}

TEST(Truck1GameplayRules, AcceptConeAndBowlInAnyOrder) {
    auto truck = Strawberry;
    // 1000 permille means that every customer orders a softserve along with the bowl.
    truck.SoftserveOrderPermille = 1000;
    Game game(truck);
    game.Do({{StartConeMaker, "maker-0"}});
    game.At(5000);
    game.Do({{StartSoftserve, "softserve0"}});
    // The softserve was ready at 9000; by now the first customer has arrived and waits.
    game.At(11'000);
    game.Do({{SubmitSoftserve, "softserve0"}});
    EXPECT_EQ(game.LastEvent(), "truck1.softserve.delivered customer-1 softserve0");
    // Half of the order is not enough: the customer stays until the bowl comes too. The completed
    // order then scores 17 units, against 15 for the bowl alone.
    EXPECT_EQ(game.Rules().Customers()[0].State, Truck1CustomerState::Waiting);
    game.ServeStrawberry();
    EXPECT_EQ(game.LastEvent(), "order.completed customer-1 score-units=17");
}

TEST(Truck1GameplayRules, LoseTipsWhenTheJarIsFull) {
    Game game(Strawberry);
    while (game.Status() == RunStatus::Running) {
        // Looks at the customers twice a second and serves each one that is waiting, but never
        // empties the tip jar.
        for (const auto& customer : game.Rules().Customers())
            if (customer.State == Truck1CustomerState::Waiting) game.ServeStrawberry();
        game.At(game.NowMilliseconds() + 500);
    }
    const auto count = [&](std::string_view kind) {
        return std::ranges::count(game.Session().Events(), kind, &RunEvent::Kind);
    };
    EXPECT_EQ(count("tip.added"), 4);
    // Each completed order either adds a tip or loses it. The jar takes four, and all later tips
    // are lost.
    EXPECT_EQ(count("tip.lost"), count("order.completed") - 4);
    EXPECT_GT(count("tip-jar.reminder"), 15);
    // The four tips hold 8 coins, which are forfeited at the end because nobody collected them.
    EXPECT_EQ(game.Settlement()->DiscardedPendingTipCoins, 8);
    EXPECT_EQ(game.Settlement()->CollectedTipCoins, 0);
    EXPECT_EQ(game.Settlement()->Stars, 3);
}

TEST(Truck1GameplayRules, PlayOldRecordedRunsByTheirOldRules) {
    auto older = Everything;
    older.OrderRandomMode = Truck1OrderRandomMode::LegacySingleRejection;
    older.RunEndAccountingMode = Truck1RunEndAccountingMode::LegacyWalkingAndWaiting;
    older.ProductLossDebtMode = ProductLossDebtMode::LegacyPenalized;
    // Both games use the default seed, so the different first order below comes from the older way
    // of drawing random orders.
    Game before(older), today(Everything);
    // Under the older rule, throwing away a bowl that was begun is a mistake and costs 24 units of
    // debt.
    before.Do({{PlaceBowl, "bowl0"}, {DiscardMainDish, ""}});
    EXPECT_EQ(before.LastEvent(), "truck1.maindish.discarded assembly mistake=1");
    EXPECT_EQ(before.Rules().FailureDebtUnits(), 24);
    before.At(120'000);
    today.At(120'000);
    EXPECT_NE(before.Rules().Customers()[0].Order.CanonicalKey(), today.Rules().Customers()[0].Order.CanonicalKey());
    const auto& left = before.Rules().RunEndSummary();
    // The older accounting also counts customers who were still walking in when the run ended, not
    // just those who waited.
    EXPECT_EQ(before.Settlement()->UnresolvedCustomerCount, left.WaitingCount + left.WalkingInCount);
}

TEST(Truck1Loadout, CanonicalTextContainsAllSettings) {
    SCOPED_TRACE("with the prices in Truck1Loadout.cpp");
    // Pins the whole text for a truck with default settings, so a changed default, a new setting
    // or a different order of the parts fails here.
    EXPECT_EQ(Truck1Loadout({}).Canonical(),
        "truck1-loadout.v7;bowls=bowl0:0,;mains=main0:1,;sides=;addons=;softserves=softserve0:1,;main-tiers=main0:0,;"
        "makers=1;maker-upgrade=0;small-dish-tier=OneConeMaker;cone-tier=0;softserve-permille=500;patience=15000;"
        "arrival=7500;arrival-model=conserved-triplet-wave.v1;arrival-wave-short-min-ms=3000;"
        "arrival-wave-short-max-ms=4500;arrival-wave-budget-ms=22500;order-random=independent-modulo.v1;"
        "product-loss-debt=timeout-only.v1");
}

TEST(Truck1Loadout, RefusesInvalidSettings) {
    // Starts from valid defaults and changes one thing, so the exception can only come from that
    // change.
    const auto refuses = [](auto change) {
        Truck1LoadoutFields truck;
        change(truck);
        EXPECT_THROW(Truck1Loadout{truck}, Platform::ArgumentException);
    };
    // Leaves out main0, which is part of the default truck.
    refuses([](auto& truck) { truck.Mains = {{"main1", 0}}; });
    refuses([](auto& truck) { truck.Sides = {{"side3", 0}}; });
    refuses([](auto& truck) { truck.Bowls["bowl1"] = 2; });
    refuses([](auto& truck) { truck.ConeMakersUpgraded = true; });
    refuses([](auto& truck) { truck.ArrivalIntervalMilliseconds = 1842; });
    // A rate in permille cannot exceed 1000.
    refuses([](auto& truck) { truck.SoftserveOrderPermille = 1001; });
    // The smallest interval that is accepted; 1842, one less, was refused above.
    EXPECT_NO_THROW(Truck1Loadout({.ArrivalIntervalMilliseconds = 1843}));
}

}  // namespace Pelmora::Truck1::Domain
