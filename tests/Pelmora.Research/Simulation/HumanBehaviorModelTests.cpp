/*
 * Leads simulated players into slips and misread orders, and checks what they do, when they may
 * act again and which events they report. The caller supplies the time in milliseconds. A player
 * is asked whether it can plan, may then turn the planned action into a wrong one, and may owe a
 * follow-up. Later calls to CanPlan let it notice the mistake and recover. The tests tell the
 * mistakes apart by the kinds of the events, the newest of which comes last.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "Pelmora.Research/Simulation/HumanBehaviorModel.h"

namespace Pelmora::Research {

namespace {

std::vector<std::string> KindsOf(const HumanBehaviorModel& player) {
    std::vector<std::string> kinds;
    for (const auto& event : player.Events()) kinds.push_back(event.Kind);
    return kinds;
}

// Lets time pass until the simulated player notices the last mistake. Returns the time of that moment.
std::int64_t Discover(HumanBehaviorModel& player, std::int64_t now) {
    while (KindsOf(player).back() != "mistake.recheck") player.CanPlan(now += 100);
    // The moment is known only to the 100 ms step of the loop.
    return now;
}

}  // namespace

// The seeds 0 to 29 lead to every kind of mistake.
TEST(HumanBehaviorModel, MakesEveryKindOfMistakeAndRecovers) {
    const HumanAction planned{"place", "bowl0"}, wrong{"place", "bowl1"}, next{"add", "broth"}, serve{"serve", "plate"};
    const struct {
        const char* Kind;
        std::optional<HumanAction> Now, Later;  // the player's action at once, and 100 ms later
    } slips[] = {{"action.wrong-input", wrong, {}}, {"action.omitted", {}, next},
        {"action.duplicate", planned, planned}, {"action.slow", {}, {}}, {"action.premature-submit", serve, {}}};
    std::set<std::string> seen;
    for (std::uint64_t seed = 0; seed < 30; ++seed) {
        // The 1000 in the third place makes the action slip for each of these seeds. The 100 is
        // the time an action takes, so nothing is possible at 1099, and the 300 is the pause after
        // a mistake is noticed.
        HumanBehaviorModel player({1, 0, 1000, 0}, seed, 100, 300);
        HumanSlips possible(planned, {"bowl0", "bowl1"}, serve);
        possible.OmittedFollowup = next;
        ASSERT_TRUE(player.CanPlan(1000));
        const auto action = player.ChooseAction(1000, planned, possible);
        // The newest event names the slip that the seed led to, and its row in the table says what
        // to expect at once and 100 ms later.
        const auto slip = std::ranges::find(slips, KindsOf(player).back(), [](const auto& it) { return it.Kind; });
        ASSERT_NE(slip, std::end(slips)) << KindsOf(player).back();
        SCOPED_TRACE(slip->Kind);
        seen.insert(slip->Kind);
        EXPECT_EQ(action, slip->Now);
        EXPECT_FALSE(player.CanPlan(1099));
        EXPECT_EQ(player.TryFollowup(1099), std::nullopt);
        EXPECT_EQ(player.TryFollowup(1100), slip->Later);

        // A slip with a follow-up is complete only at 1100. A duplicate is thus noticed between
        // 1300 and 1700, a wrong input between 1200 and 1600.
        const auto lastMistake = slip->Later ? 1100 : 1000;
        const auto discovery = Discover(player, lastMistake);
        EXPECT_GE(discovery, lastMistake + 200);
        EXPECT_LE(discovery, lastMistake + 600);
        EXPECT_FALSE(player.CanPlan(discovery + 299));
        EXPECT_TRUE(player.CanPlan(discovery + 300));
        EXPECT_EQ(KindsOf(player).back(), "mistake.recovered");
    }
    // Without this check the test would also pass if the seeds led to a single kind of slip.
    EXPECT_EQ(seen.size(), std::size(slips));
}

TEST(HumanBehaviorModel, MisreadOrdersStayWrongUntilThePlayerNotices) {
    const auto none = [] { return std::vector<std::string>(); };
    const auto others = [] { return std::vector<std::string>{"ramen without egg"}; };
    HumanBehaviorModel player({1, 0, 1000, 1000}, 5, 100, 0);
    // This player misreads whenever it can, but here there is no other order to take it for, so
    // the reading is right.
    EXPECT_EQ(player.Perceive<std::string>(0, "customer-1", "ramen", nullptr, none), "ramen");
    EXPECT_EQ(player.Perceive<std::string>(0, "customer-1", "ramen", nullptr, others), "ramen") << "read once";
    EXPECT_EQ(player.Perceive<std::string>(0, "customer-2", "ramen", nullptr, others), "ramen without egg");
    EXPECT_EQ(player.Perceive<std::string>(0, "customer-3", "tea", nullptr, others), "tea") << "one mistake at a time";
    EXPECT_TRUE(player.CanPlan(100));
    // The action does not slip although slips are certain for this player, because the misread
    // order is still unnoticed.
    EXPECT_EQ(player.ChooseAction(100, {"place", "bowl0"}, {{}, {}, {}}), (HumanAction{"place", "bowl0"}));
    EXPECT_EQ(player.Perceive<std::string>(100, "customer-2", "ramen", nullptr, none), "ramen without egg");
    // The mistake is noticed in this call. The pause after it is 0 for this player, so it can plan
    // at the same moment and the next reading is right.
    EXPECT_TRUE(player.CanPlan(600));
    EXPECT_EQ(player.Perceive<std::string>(600, "customer-2", "ramen", nullptr, others), "ramen");
    EXPECT_EQ(KindsOf(player),
        (std::vector<std::string>{
            "player.habit", "order.misread", "mistake.discovered", "mistake.recheck", "mistake.recovered"}));

    const std::string theirs = "ramen with roll";
    HumanBehaviorModel confused({1, 0, 0, 1000}, 5, 100, 0);
    // The pointer offers another customer's order. It is taken even though there are no similar
    // orders, and the event is called confused instead of misread.
    EXPECT_EQ(confused.Perceive<std::string>(0, "customer-1", "ramen", &theirs, none), theirs);
    EXPECT_EQ(KindsOf(confused).back(), "order.confused");
}

}  // namespace Pelmora::Research
