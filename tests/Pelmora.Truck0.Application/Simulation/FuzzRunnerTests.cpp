/*
 * Plays runs with generated commands and checks that their results depend on the seed alone. One
 * test covers a range of seeds, the other pins the commands of a single seed and replays its
 * trace.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck0.Application/Debugging/Truck0DebugReplayService.h"
#include "Pelmora.Truck0.Application/Simulation/Truck0SimulationFuzzRunner.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Truck0::Application {

// `tools/runs fuzz` plays as many as one likes.
TEST(Truck0SimulationFuzzRunner, FindsNoBrokenRun) {
    const auto summary = Truck0SimulationFuzzRunner::RunSeeds(0, 50);
    // Runs with no star and with three stars must both occur, or the seeds would cover too little
    // of the game.
    EXPECT_GT(summary.RunsByStars[0], 0);
    EXPECT_GT(summary.RunsByStars[3], 0);
    EXPECT_NE(summary.OutcomeHash, Truck0SimulationFuzzRunner::RunSeeds(1, 50).OutcomeHash);
}

TEST(Truck0SimulationFuzzRunner, DrawsTheSameCommandsForever) {
    const auto result = Truck0SimulationFuzzRunner::Run(1);
    std::string commands;
    for (const auto& command : result.RecordedTrace.Trace.Commands)
        commands += std::to_string(command.Sequence) + "|" + std::to_string(command.IssuedAtMs) + "|" + command.Kind +
                    "|" + command.TargetId + "|" + command.Data + "\n";
    // A change to the order or number of random draws shows up in this hash.
    EXPECT_EQ(Platform::Sha256Hex(commands), "f4e338ed93150f8afb219e0906738322744fa1192cfe5ef4b12a734e295aed37");
    EXPECT_EQ(result.AcceptedCommands + result.RejectedCommands, 24);
    EXPECT_TRUE(Truck0DebugReplayService::Verify(result.RecordedTrace).Succeeded);
}

}  // namespace Pelmora::Truck0::Application
