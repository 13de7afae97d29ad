/*
 * Offers a scheduler a fixed queue of customers and changing lists of work, and checks what it
 * picks and when it wants to decide again. The scheduler remembers the orders it has read and the
 * time of the last call, so the calls within a test build on each other.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Simulation/ResourceAwareOrderScheduler.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research {

using enum SimulationWorkKind;

namespace {

const std::vector<SimulationVisibleOrder> Queue{{"a", false}, {"b", true}, {"c", true}};

// Turns "no action" into "none", a name that no work in these tests has as its target.
std::string Choose(ResourceAwareOrderScheduler& player, std::int64_t now, const std::vector<SimulationWork>& work) {
    const auto action = player.Select(now, Queue, work);
    return action ? action->TargetId : "none";
}

}  // namespace

TEST(ResourceAwareOrderScheduler, ChoosesTheMostUrgentWorkOfTheFirstCustomer) {
    ResourceAwareOrderScheduler player(0);
    const SimulationWork tips{"", Housekeeping, {"", "tips"}}, teaForA{"a", DeliverIndependent, {"", "tea a"}},
        teaForB{"b", DeliverIndependent, {"", "tea b"}}, noodles{"b", StartAutomatic, {"", "noodles"}},
        bowlForB{"b", AssembleMain, {"", "bowl b"}}, bowlForC{"c", AssembleMain, {"", "bowl c"}},
        ahead{"", Preproduction, {"", "ahead"}}, gone{"z", DeliverIndependent, {"", "tea z"}};
    // The list is roughly in reverse order of urgency, so its order cannot be what decides. Each
    // call then leaves out the last winner to reveal the next one. Customer z is not in the queue,
    // and work for them is not taken even when little else is left.
    EXPECT_EQ(Choose(player, 0, {ahead, bowlForB, noodles, tips, teaForB, teaForA, gone}), "tea a");
    EXPECT_EQ(Choose(player, 0, {ahead, bowlForB, noodles, tips}), "tips");
    EXPECT_EQ(Choose(player, 0, {ahead, bowlForB, noodles}), "noodles");
    EXPECT_EQ(Choose(player, 0, {bowlForC, ahead}), "ahead") << "b gets their bowl before c";
    EXPECT_EQ(Choose(player, 0, {bowlForC, gone}), "none");
    EXPECT_EQ(player.NextDecisionAtMilliseconds(), 50);
}

TEST(ResourceAwareOrderScheduler, DoesNothingElseWhileReadingAnOrder) {
    ResourceAwareOrderScheduler player(500);
    const SimulationWork tips{"", Housekeeping, {"", "tips"}}, tea{"a", DeliverIndependent, {"", "tea"}};
    // Reading takes 500 ms, so the order first seen at 1000 is known at 1500. Until then even the
    // tips have to wait.
    EXPECT_EQ(Choose(player, 1000, {tea}), "none");
    EXPECT_EQ(player.NextDecisionAtMilliseconds(), 1500);
    EXPECT_EQ(Choose(player, 1499, {tips}), "none");
    EXPECT_FALSE(player.HasRecognized("a", 1499));
    EXPECT_EQ(Choose(player, 1500, {tips}), "tips");
    EXPECT_EQ(Choose(player, 1500, {tea}), "tea");
    // Time may stand still between two calls but not run backwards.
    EXPECT_THROW(Choose(player, 1499, {}), Platform::ArgumentOutOfRangeException);

    // Reading b's order would last until 2500. The queue is empty at 2100, which ends the reading
    // early and frees the player for the tips.
    EXPECT_EQ(Choose(player, 2000, {{"b", DeliverIndependent, {"", "tea"}}}), "none");
    EXPECT_TRUE(player.Select(2100, {}, std::vector{tips})) << "whoever reads an order forgets it when it is gone";
}

}  // namespace Pelmora::Research
