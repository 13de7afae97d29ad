#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/RandomPlay.h"
#include "Pelmora.Research/Truck0/Truck0SimulationFuzzRunner.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

// `tools/runs fuzz` plays as many as one likes.
TEST(RandomPlay, FindsNoBrokenRunOfAnyTruck) {
    for (const auto* truck : Trucks::All()) {
        SCOPED_TRACE(truck->Id());
        const auto summary = RandomPlay::PlaySeeds(*truck, 1, 50);
        EXPECT_GT(summary.RunsByStars[0], 0);
        EXPECT_GT(summary.RunsByStars[3], 0);
        EXPECT_NE(summary.OutcomeHash, RandomPlay::PlaySeeds(*truck, 2, 50).OutcomeHash);
    }
}

TEST(Truck0SimulationFuzzRunner, DrawsTheSameCommandsForever) {
    const auto result = Truck0SimulationFuzzRunner::Run(1);
    EXPECT_EQ(ComputeCommandTraceHash(result.RecordedTrace.Trace),
        "f4e338ed93150f8afb219e0906738322744fa1192cfe5ef4b12a734e295aed37");
    EXPECT_EQ(result.AcceptedCommands + result.RejectedCommands, 24);
    EXPECT_GT(result.RejectedCommands, 0);
}

}  // namespace Pelmora::Research
