/*
 * Drives the launcher's screen as a user would: Stage paints it, and the first test presses
 * buttons by their text and reads back the drawn lines. That test is one long run, in which each
 * step builds on the ones before. The second test checks the layout's sizes and places.
 */
#include "Pelmora.Presentation/Support/Stage.h"
#include "Pelmora.Research/Truck0/DevLauncher.h"

namespace Pelmora::Research {

using namespace Presentation;

TEST(DevLauncher, ButtonsPlayTheRunAndShowItsEvents) {
    DevLauncher launcher;
    Stage stage([&](const Canvas& screen) { launcher.Draw(screen); });
    const auto events = [&] {
        std::vector<std::string> lines;
        for (const auto& drawn : stage.Paint())
            if (drawn.Id == "event") lines.push_back(drawn.Text);
        return lines;
    };
    const auto atStart = events();
    EXPECT_EQ(atStart.front(), "1 @ 0ms • run.started • dev-launcher • duration-ms=120000");
    EXPECT_EQ(stage.Text("result"), "Awaiting Domain command event.");

    ASSERT_TRUE(stage.Press("MISSING • Start noodles"));
    EXPECT_EQ(stage.Text("result"), "command.accepted • sequence=1;kind=truck0.noodle.start;data=");
    ASSERT_TRUE(stage.Press("MISSING • Start noodles"));
    // The refused command still uses up the number 2.
    EXPECT_TRUE(stage.Text("result").starts_with("command.rejected • sequence=2;")) << stage.Text("result");

    for (int more = 0; more < 10; ++more) ASSERT_TRUE(stage.Press("MISSING • Add broth"));
    // 120 steps of 1000 ms reach exactly the duration-ms=120000 of the first event.
    for (int second = 0; second < 120; ++second) ASSERT_TRUE(stage.Press("MISSING • Advance +1000ms"));
    const auto atEnd = events();
    EXPECT_EQ(atEnd.size(), 16u);
    EXPECT_NE(atEnd.back().find(" @ 120000ms • "), std::string::npos) << atEnd.back();
    // The button can still be pressed after the end; it is the list of events that must stay as it
    // was.
    ASSERT_TRUE(stage.Press("MISSING • Place bowl0"));
    EXPECT_EQ(events(), atEnd) << "the run is over";

    ASSERT_TRUE(stage.Press("MISSING • Reset deterministic run"));
    EXPECT_EQ(events(), atStart);
}

TEST(DevLauncher, LayoutFitsWideAndNarrowScreens) {
    const DevLauncherLayout wide({0, 0, 1000, 600});
    // 93 percent of 1000 is 930; of that, 353.4 is 38 percent and 13.95 is 1.5 percent.
    EXPECT_FLOAT_EQ(wide.Panel.Width, 930);
    EXPECT_FLOAT_EQ(wide.Events.X - wide.Panel.X, 353.4f + 13.95f);
    const DevLauncherLayout narrow({0, 0, 400, 600});
    // 93 percent of 400 is 372, which leaves 28, or 14 on each side.
    EXPECT_FLOAT_EQ(narrow.Panel.X, 14);
    EXPECT_FLOAT_EQ(narrow.Controls.Width, 240 - 10);
}

}  // namespace Pelmora::Research
