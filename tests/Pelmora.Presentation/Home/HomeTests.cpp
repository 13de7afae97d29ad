/*
 * Draws the truck home page, its first gift popup and the page for failures on a simulated stage,
 * and checks presses, positions and which controls are enabled. The views report a pressed control
 * through their return value, which the callbacks keep for the test. Values that a callback
 * captures by reference can change between two checks, since the stage paints again.
 */
#include <gtest/gtest.h>

#include "Pelmora.Presentation/Home/HomeFailureView.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"
#include "Pelmora.Presentation/Offers/FirstHomeGiftView.h"
#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

const TruckHomeArtwork Burger{{}, "Truck2/Home/truck2-bg", "Truck2/Home/truck2-title"};
constexpr HomeButton Settings{"home.settings", "Shared/UI/btn-setting", true},
    Daily{"home.daily-rewards", "Shared/UI/btn-achievement", true}, Travel{"home.travel", "Shared/UI/btn-travel"},
    Trucks{"home.trucks", "Shared/UI/btn-trucks"};

class HomeTests : public testing::TestWithParam<StageScreen> {};
// The prefix makes this suite Screens/HomeTests, so its name does not clash with the plain tests
// of HomeTests below.
INSTANTIATE_TEST_SUITE_P(Screens, HomeTests, testing::ValuesIn(AllScreens),
    [](const auto& info) { return "Screen" + std::to_string(info.index); });

TEST_P(HomeTests, EveryButtonCanBePressedOnEveryScreen) {
    std::string_view pressed;
    Stage stage(
        [&](const Canvas& page) {
            const auto button =
                TruckHomeView::Draw(page, Burger, {.Stars = 2, .Buttons = {Settings, Daily, Travel, Trucks}});
            // Draw returns an empty id when nothing was pressed. Skipping it keeps the last press
            // through later paints.
            if (!button.empty()) pressed = button;
        },
        GetParam());
    for (const auto id : {TruckHomeView::Play, TruckHomeView::Shop, Travel.Id, Trucks.Id, Settings.Id, Daily.Id,
             TruckHomeView::Exchange}) {
        EXPECT_TRUE(stage.Press(id)) << id;
        EXPECT_EQ(pressed, id);
        // Compares with the whole screen, not the safe area: a button may reach under a notch but
        // not past the edge.
        const Rect area = stage.Area(id), screen{0, 0, GetParam().Size.X, GetParam().Size.Y};
        EXPECT_EQ(area.Intersection(screen), area) << id << " is cut off";
    }
    const auto& drawn = stage.Paint();
    EXPECT_EQ(std::ranges::count(drawn, "Shared/UI/star-yellow", &GameplayDrawObservation::Id), 2);
}

TEST(HomeTests, GiftPopupCanRequireAClaimBeforeItCloses) {
    FirstHomeGiftView view;
    auto phase = FirstHomeGiftPhase::Available;
    auto rule = FirstHomeGiftPresentationRule::RequireClaimBeforeClose;
    Stage stage([&](const Canvas& page) { view.Draw(page, phase, false, rule); });
    // Looks the button up anew on each call, so the answer follows the current phase and rule.
    const auto canClose = [&] { return stage.Find("firstgift.close")->Enabled; };
    EXPECT_FALSE(canClose());
    phase = FirstHomeGiftPhase::Claimed;
    EXPECT_TRUE(canClose());
    phase = FirstHomeGiftPhase::Available;
    rule = FirstHomeGiftPresentationRule::AllowUnclaimedDismissal;
    EXPECT_TRUE(canClose());
    // While the rule is unconfirmed, the popup draws nothing at all, not even a disabled close
    // button.
    rule = FirstHomeGiftPresentationRule::Unconfirmed;
    EXPECT_TRUE(stage.Paint().empty());
}

TEST(HomeTests, MissingButtonsLeaveNoGap) {
    Stage stage([](const Canvas& page) { TruckHomeView::Draw(page, Burger, {.Buttons = {Trucks}}); });
    for (const auto id : {Travel.Id, Daily.Id}) EXPECT_FALSE(stage.Shows(id)) << id;
    // The distance from play to shop is the normal step. With travel and daily rewards left out,
    // trucks must follow shop at that same step.
    const float step = stage.Area("home.shop").Y - stage.Area("home.play").Y;
    EXPECT_NEAR(stage.Area("home.trucks").Y - stage.Area("home.shop").Y, step, 0.01);
}

TEST(HomeTests, FailurePageOffersToTryAgain) {
    bool again = false;
    // The |= keeps a press that was seen once, as later paints return false.
    Stage stage([&](const Canvas& page) { again |= HomeFailureView::Draw(page, "IOException: The disk is full."); });
    EXPECT_EQ(stage.Text("home.failure.detail"), "IOException: The disk is full.");
    EXPECT_TRUE(stage.Press("home.failure.retry"));
    EXPECT_TRUE(again);
}

}  // namespace
}  // namespace Pelmora::Presentation
