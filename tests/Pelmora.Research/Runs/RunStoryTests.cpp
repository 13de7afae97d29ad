/*
 * Plays scripted presses on the ice cream truck and compares the summary that TellLosses gives of
 * refused presses and food thrown away; a run without losses gives an empty text.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/RunStory.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

TEST(RunStory, ListsRefusedPressesAndThrownAwayFood) {
    const auto& iceCream = Trucks::Require("truck1");
    const auto losses = [&](std::vector<TraceCommand> commands) {
        return TellLosses(iceCream, SimulatedRun::ByScript(iceCream.Begin({}), std::move(commands)));
    };
    EXPECT_EQ(losses({}), "");
    std::vector<TraceCommand> commands{
        {1, 1000, "truck1.softserve.start", "softserve0"}, {2, 2000, "truck1.scoop.add", "main0"}};
    // The truck keeps at most six cones.
    for (int cone = 0; cone < 8; ++cone)
        commands.emplace_back(3 + cone, 10'000 * (cone + 1), "truck1.conemaker.start", "maker-0");
    EXPECT_EQ(losses(commands),
        "Presses refused: 2\nof these, for want of stock: 1\nThrown away by the equipment, for want of room: 2\n");
}

}  // namespace Pelmora::Research
