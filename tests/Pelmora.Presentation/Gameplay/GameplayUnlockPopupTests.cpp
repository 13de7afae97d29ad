/*
 * Takes the popup that announces unlocks through its whole life on every screen of AllScreens. The
 * presentation tracks which unlocks are left for the bound run, while the view only draws and
 * returns true when the player closes one; the caller must then call Close to move on.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Pelmora.Presentation/Gameplay/GameplayUnlockPopupView.h"
#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

using Core::Domain::TravelRunContext;

// A run on the truck's first day in the woodland, which unlocks a customer and a background.
std::shared_ptr<const TravelRunContext> FirstDay(const std::string& run) {
    // Each call creates a new object, so the test can bind an equal run through a different
    // pointer.
    return std::make_shared<const TravelRunContext>(*Core::Domain::TravelCatalog::Newest(), run, "truck0", 1, 1);
}

TEST(GameplayUnlockPopupTests, ShowsEachUnlockOnceAndBlocksTheScreen) {
    for (const auto& screen : AllScreens) {
        StageClock clock;
        GameplayUnlockPopupView view(clock);
        GameplayUnlockPopupPresentation unlocks;
        int below = 0;
        Stage stage(
            [&](const Canvas& page) {
                // The popup comes first in the paint and must still keep presses from the button
                // that is drawn after it.
                if (view.Draw(page, unlocks)) unlocks.Close();
                if (page.Button("below", {0, 1000, 3840, 600})) ++below;
            },
            screen, "ja");
        const auto run = FirstDay("run-1");
        unlocks.Bind(run);
        const auto count = unlocks.RemainingCount();
        ASSERT_GT(count, 0u);
        EXPECT_TRUE(stage.Shows("travel.gameplay.unlock.message"));
        stage.Press("below");
        EXPECT_EQ(below, 0);
        EXPECT_TRUE(stage.Press("travel.gameplay.unlock.close"));
        EXPECT_EQ(unlocks.RemainingCount(), count - 1);
        unlocks.Bind(FirstDay("run-1"));
        EXPECT_EQ(unlocks.RemainingCount(), count - 1) << "what was closed stays closed";
        while (unlocks.IsActive()) ASSERT_TRUE(stage.Press("travel.gameplay.unlock.close"));
        // With the popup gone, the same press gets through.
        stage.Press("below");
        EXPECT_EQ(below, 1);
        // Another run id brings the unlocks back, and binding null ends them.
        unlocks.Bind(FirstDay("run-2"));
        EXPECT_TRUE(unlocks.IsActive());
        unlocks.Bind(nullptr);
        EXPECT_FALSE(unlocks.IsActive());
    }
}

}  // namespace
}  // namespace Pelmora::Presentation
