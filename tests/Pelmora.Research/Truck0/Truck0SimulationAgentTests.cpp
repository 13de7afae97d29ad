#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Truck0/Truck0EarlyBalanceSimulator.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRegistry.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRunner.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Research {

namespace Runner = Truck0SimulationAgentRunner;
using Truck0SimulationAgentRegistry::Require;

TEST(Truck0SimulationAgentRegistry, TellsAllAboutAPlayerInTheirId) {
    EXPECT_EQ(
        Require("perfect-pipeline").Fingerprint(), "8555243565ae3d446dcc707ca1ab30a1e31db68319a0376333de838e9d0da41a");
    const auto human = Truck0SimulationAgentRegistry::CreateFromSharedAbility(SharedVisibleAbilityProfile::Typical())
                           .With(PlayerStrategy::Human(SharedVisibleAbilityProfile::Typical().CreateHuman(7, 900)));
    EXPECT_EQ(human.AgentId, "typical-visible-calibration-r250-c400-l2-m2-e30-a50-t3-u200-human-v4-p7-a900-e30-r10");
    EXPECT_EQ(human.Fingerprint(), "2c9f8efef866709e48cb885ffb1d25970cfe6d2f10c473e947bfd8407913d85c");

    for (const auto* id : {"novice", "perfect-visible-v2", "skilled-scheduled-v2",
             "typical-scheduled-v2-preproduction-v3-p900", "typical-preproduction-v3-p900-scheduled-v2",
             "typical-visible-calibration-r100-c150-l3-m4-e5-a10-t2", human.AgentId.c_str()})
        EXPECT_EQ(Require(id).AgentId, id);
    EXPECT_EQ(Require(human.AgentId).Fingerprint(), human.Fingerprint());
    EXPECT_EQ(Require("skilled-scheduled-v2").Ability.ActionIntervalMilliseconds, 150);
}

TEST(Truck0SimulationAgentRegistry, KnowsNobodyElse) {
    const auto refusal = [](const std::string& id) { return Platform::FailureOf([&] { Require(id); }); };
    EXPECT_EQ(refusal(" "), "An agent ID is required.");
    EXPECT_EQ(refusal("novice-human-v4-p42-a900-e30"), "Invalid human Agent ID.");
    for (const std::string id : {"expert", "typical-preproduction-v3-pX", "expert-scheduled-v2",
             "typical-visible-calibration-r250-c400-l2-m2-e30-a50-t3-u1000",
             "typical-visible-calibration-r0250-c400-l2-m2-e30-a50-t3-u200",
             "typical-visible-calibration-r250-c400-l6-m2-e30-a50-t3-u200"})
        EXPECT_TRUE(refusal(id).starts_with("Unknown Truck 0 simulation agent: ")) << refusal(id);
}

// One draw more or less changes all that a player does afterwards.
TEST(Truck0SimulationAgentRunner, DrawsTheSameCommandsForever) {
    const auto level = Truck0ResolvedLevelTable::CreateCandidateRow(60).CreateRepresentativeSimulationFixture();
    const auto play = [&](const char* player) {
        return ComputeCommandTraceHash(Runner::RunOwnershipJourneyFixture(level, 60, Require(player), 1).Trace);
    };
    EXPECT_EQ(ComputeCommandTraceHash(Runner::Run("perfect-pipeline", 1).Trace),
        "72536f5c320f5161a029ee96df3b63bbf04346762cdc560a635ea8d88b7f9ff1");
    EXPECT_EQ(ComputeCommandTraceHash(Runner::Run("legal-random", 1).Trace),
        "d85f5afc44078ad78050b0e8768289fd7ed2181a38f353697d9462cb4497fb0f");
    EXPECT_EQ(play("novice"), "ed498547a5ce27f2bf1021fc4ceb85e71cf8bd6f60aabe1ac35125d63b03dd73");
    EXPECT_EQ(
        play("typical-human-v4-p7-a900-e100-r100"), "212ef7d9547e31df90f429027b64a54f5ba13dd66fb534f210e8667dd0a6d233");
}

TEST(Truck0SimulationAgentRunner, LetsEverybodyPlayEveryKindOfLevel) {
    for (const auto players : {Truck0SimulationAgentRegistry::All(), Truck0SimulationAgentRegistry::ResearchProfiles()})
        for (const auto& player : players)
            for (const auto level : {1, 30, 99})
                for (const auto* strategy : {"", "-scheduled-v2", "-preproduction-v3-p1000"}) {
                    const auto id = player.AgentId + strategy;
                    SCOPED_TRACE(id + " at level " + std::to_string(level));
                    const auto row = Truck0ResolvedLevelTable::CreateCandidateRow(level);
                    const auto recorded = Runner::RunResolvedLevel(row, id, 1).Record();
                    EXPECT_GT(recorded.Trace.Commands.size(), 5u);
                    EXPECT_EQ(RunReplay::Verify(recorded, *Trucks::Rebuild(recorded.Trace)).Message, "verified");
                }
}

// Both would have more than 128 characters otherwise.
TEST(Truck0SimulationAgentRunner, FindsAShorterNameForARunThatNeedsIt) {
    const auto player = Require("typical-visible-calibration-r250-c400-l2-m2-e30-a50-t3-u200-human-v4-p" +
        std::to_string(~0ull) + "-a900-e30-r10");
    const auto fixture = Truck0ResolvedLevelTable::CreateCandidateRow(99).CreateRepresentativeSimulationFixture();
    const auto played = Runner::RunOwnershipJourneyFixture(fixture, 99, player, ~0ull);
    EXPECT_EQ(played.Run->SessionId(), "ownership-l99-" + player.Fingerprint().substr(0, 16) + "-18446744073709551615");
    EXPECT_EQ(played.BehaviorEvents.front().Kind, "player.habit");
    EXPECT_GT(played.BehaviorEvents.size(), 1u);
    EXPECT_THROW(Runner::RunResolvedLevel(Truck0ResolvedLevelTable::CreateCandidateRow(1), player.AgentId, 1),
        Platform::NotSupportedException);

    const Truck0EarlyBalanceCandidate candidate(
        "candidate.truck0.early-v1.level-1.a9000.p22000.d20", 1, 1, 9000, 22'000, 20);
    EXPECT_NO_THROW(Truck0EarlyBalanceSimulator::Run(
        candidate, "typical-visible-calibration-r250-c400-l2-m2-e30-a50-t3-u200-scheduled-v2", 1));
}

// A round of seven commands every 9000 ms, the last from 108,100 ms on.
TEST(Truck0EarlyBalanceSimulator, PlaysByRote) {
    const Truck0EarlyBalanceCandidate candidate("candidate", 1, 1, 9000, 22'000, 20);
    const auto* player = "typical-visible-calibration-r100-c500-l1-m1-e0-a0-t1";
    const auto result = Truck0EarlyBalanceSimulator::Run(candidate, player, 1);
    EXPECT_EQ(result.AcceptedCommands + result.RejectedCommands, 13 * 7);
    EXPECT_GT(result.Completed, 5);
    EXPECT_LE(result.Completed + result.TimedOut + result.Unresolved, result.Spawned);
    EXPECT_EQ(Truck0EarlyBalanceSimulator::Run(candidate, player, 1).OutcomeHash, result.OutcomeHash);
}

}  // namespace Pelmora::Research
