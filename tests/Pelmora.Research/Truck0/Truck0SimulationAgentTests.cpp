/*
 * Pins down the simulated players of Truck 0: an id must rebuild the same player, and a player
 * must give the same commands. The registry tests compare ids and fingerprints. The run tests play
 * through Truck0Research with a player id, a level and a named balance, and mostly compare a hash
 * of the commands with a recorded one.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Truck0/Truck0SimulationAgentRegistry.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Research {

using Truck0SimulationAgentRegistry::Require;

TEST(Truck0SimulationAgentRegistry, IdAloneRestoresThePlayer) {
    EXPECT_EQ(
        Require("perfect-pipeline").Fingerprint(), "8555243565ae3d446dcc707ca1ab30a1e31db68319a0376333de838e9d0da41a");
    // Builds the player from its parts and not from an id. The figures 7 and 900 given here appear
    // in the id as p7 and a900.
    const auto human = Truck0SimulationAgentRegistry::CreateFromSharedAbility(SharedVisibleAbilityProfile::Typical())
                           .With(PlayerStrategy::Human(SharedVisibleAbilityProfile::Typical().CreateHuman(7, 900)));
    EXPECT_EQ(human.AgentId, "typical-visible-calibration-r250-c400-l2-m2-e30-a50-t3-u200-human-v4-p7-a900-e30-r10");
    EXPECT_EQ(human.Fingerprint(), "2c9f8efef866709e48cb885ffb1d25970cfe6d2f10c473e947bfd8407913d85c");

    // Two of these ids name the same parts, scheduled and preproduction, in opposite order. Both
    // are accepted, and each stays as written.
    for (const auto* id : {"novice", "perfect-visible-v2", "skilled-scheduled-v2",
             "typical-scheduled-v2-preproduction-v3-p900", "typical-preproduction-v3-p900-scheduled-v2",
             "typical-visible-calibration-r100-c150-l3-m4-e5-a10-t2", human.AgentId.c_str()})
        EXPECT_EQ(Require(id).AgentId, id);
    EXPECT_EQ(Require(human.AgentId).Fingerprint(), human.Fingerprint());
    EXPECT_EQ(Require("skilled-scheduled-v2").Ability.ActionIntervalMilliseconds, 150);
}

TEST(Truck0SimulationAgentRegistry, RefusesUnknownIds) {
    const auto refusal = [](const std::string& id) { return Platform::FailureOf([&] { Require(id); }); };
    EXPECT_EQ(refusal(" "), "An agent ID is required.");
    EXPECT_EQ(refusal("novice-human-v4-p42-a900-e30"), "Invalid human Agent ID.");
    // A number may have one spelling, or a player could have several ids: 0250 and -0 are refused,
    // though 250 is accepted above. 99999999999 does not fit into 32 bits. The last id differs
    // from an accepted one in l6 instead of l2.
    for (const std::string id : {"expert", "typical-preproduction-v3-pX", "typical-preproduction-v3-p99999999999",
             "typical-preproduction-v3-p-0", "expert-scheduled-v2",
             "typical-visible-calibration-r250-c400-l2-m2-e30-a50-t3-u1000",
             "typical-visible-calibration-r0250-c400-l2-m2-e30-a50-t3-u200",
             "typical-visible-calibration-r250-c400-l6-m2-e30-a50-t3-u200"})
        EXPECT_TRUE(refusal(id).starts_with("Unknown Truck 0 simulation agent: ")) << refusal(id);
}

namespace {

// No seed is given, so each run uses the default of the choice, and the recorded hashes depend on
// it.
SimulatedRun Play(const std::string& player, std::int32_t level, const char* balance) {
    return Truck0Research().Play({.Level = level, .PlayerId = player, .Balance = balance});
}

}  // namespace

// A single random draw more or less would change all later commands.
TEST(Truck0SimulationAgent, GivesTheSameCommandsInEveryBuild) {
    const auto play = [](const char* player) { return ComputeCommandTraceHash(Play(player, 60, "study").Trace); };
    EXPECT_EQ(play("legal-random"), "74ddc41c6ef8e7fefa0fad9921c90bfe486e8d77b8e18b886ba1cb73e0603b13");
    EXPECT_EQ(play("novice"), "ed498547a5ce27f2bf1021fc4ceb85e71cf8bd6f60aabe1ac35125d63b03dd73");
    EXPECT_EQ(
        play("typical-human-v4-p7-a900-e100-r100"), "212ef7d9547e31df90f429027b64a54f5ba13dd66fb534f210e8667dd0a6d233");
}

TEST(ScriptedRuns, GiveTheSameCommandsInEveryBuild) {
    constexpr const char* BigRamen = "recipe-tip-settlement.v1";
    const auto commands = [&](const char* player) { return ComputeCommandTraceHash(Play(player, 1, BigRamen).Trace); };
    EXPECT_EQ(
        commands("perfect-pipeline-by-script"), "72536f5c320f5161a029ee96df3b63bbf04346762cdc560a635ea8d88b7f9ff1");
    EXPECT_EQ(commands("legal-random-by-script"), "d85f5afc44078ad78050b0e8768289fd7ed2181a38f353697d9462cb4497fb0f");
    // On this balance the demonstration must match the perfect pipeline, so it needs no recorded
    // hash of its own.
    EXPECT_EQ(commands("demonstration"), commands("perfect-pipeline-by-script"));
    EXPECT_EQ(Play("demonstration", 1, "full-unlock.v2").Run->Settlement()->OrderIncomeCoins, 9);
    const auto served = Play("demonstration", 1, "full-order-tea.v2");
    EXPECT_EQ(served.Run->NowMilliseconds(), 7500);
    EXPECT_EQ(std::ranges::count(served.Run->Session().Events(), "order.completed", &Core::Domain::RunEvent::Kind), 1);
}

// The player repeats 7 commands every 9 s, for the last time at 108.1 s.
TEST(Truck0EarlyBalanceSimulator, RepeatsTheSameCommandsUntilTheRunEnds) {
    // From 0.1 s, 12 steps of 9 s lead to 108.1 s. That makes 13 rounds, or 13 * 7 = 91 commands.
    const auto played = Play("typical-visible-calibration-r100-c500-l1-m1-e0-a0-t1-by-rote", 1, "early");
    EXPECT_EQ(played.Trace.Commands.size(), 13u * 7);
    EXPECT_GT(played.Run->Settlement()->OrderIncomeCoins, 15);
}

}  // namespace Pelmora::Research
