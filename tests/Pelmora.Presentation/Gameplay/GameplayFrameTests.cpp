/*
 * Paints the gameplay footer, the pause and leave popups and the tip jar on a simulated stage,
 * presses their controls by id and checks what comes back, along with the layout and timing
 * functions behind them. A Stage gets a callback that draws a page, and the callback stores the
 * returned result in a local variable of the test. State is captured by reference, so a changed
 * value takes effect at the next paint. Tests of the parameterised fixture run once per entry of
 * AllScreens.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"
#include "Pelmora.Presentation/Gameplay/GameplayHitRegion.h"
#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"
#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"
#include "Pelmora.Presentation/Support/Stage.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation {
namespace {

class GameplayFrameTests : public testing::TestWithParam<StageScreen> {};
// The index gives each screen a unique name such as Screen0. GoogleTest accepts only ASCII
// letters, digits and underscores in these names.
INSTANTIATE_TEST_SUITE_P(Screens, GameplayFrameTests, testing::ValuesIn(AllScreens),
    [](const auto& info) { return "Screen" + std::to_string(info.index); });

TEST_P(GameplayFrameTests, FooterControlsFitSideBySideOnEveryScreen) {
    const GameplayFooterState state{.Money = "248",
        .Level = "12",
        .RemainingMilliseconds = 72'000,
        .Satisfaction = 60,
        .Stars = 1,
        .TrashText = "TRASH"};
    std::vector<GameplayFooterButton> pressed;
    Stage stage(
        [&](const Canvas& page) {
            // Draw runs on every paint and returns None unless a button was pressed, so only real
            // presses enter the list.
            if (const auto button = GameplayFooterView::Draw(page, "Truck0", state);
                button != GameplayFooterButton::None)
                pressed.push_back(button);
        },
        GetParam());
    for (const char* id : {"hud.back", "hud.pause", "hud.trash"}) EXPECT_TRUE(stage.Press(id)) << id;
    using enum GameplayFooterButton;
    EXPECT_EQ(pressed, (std::vector{Back, Pause, Trash}));
    EXPECT_EQ(stage.Text("UI/data-time.value"), "1:12");
    // A satisfaction of 60 must fill 0.6 of the bar's width.
    const float bar = stage.Area("Truck0/UI/progressbar-bg").Width;
    EXPECT_NEAR(stage.Area("Truck0/UI/progressbar-mid").Width, 0.6f * bar, 0.01f);

    // Walks the controls from left to right: each must start no further left than the previous one
    // ends, with 0.01 for rounding, and the last must end inside the safe area.
    float end = GetParam().SafeArea.X;
    for (const char* id : {"hud.back", "hud.pause", "Truck0/UI/data-money", "Truck0/UI/data-time",
             "Truck0/UI/data-level", "Truck0/UI/progressbar-bg", "hud.trash"}) {
        const Rect area = stage.Area(id);
        EXPECT_GE(area.X, end - 0.01f) << id;
        end = area.XMax();
    }
    EXPECT_LE(end, GetParam().SafeArea.XMax() + 0.01f);
}

TEST(GameplayFooterTests, ControlsShrinkWhereTheSafeAreaIsNarrow) {
    // Returns the area of the buttons and figures in the bar at the bottom of a truck screen. The screen has one pixel
    // per design unit.
    const auto row = [](float safeLeft, float safeWidth) {
        const Canvas screen({0, 0, 3840, 2560}, {safeLeft, 0, safeWidth, 2560});
        return GameplayFooterView::RowCanvas(screen).Map({227, 0, 3360, 227});
    };
    // The row keeps at least 23 units free at both safe edges. A safe area that starts at 300
    // moves it to 323, and one that ends at 3500 makes it end at 3477.
    EXPECT_EQ(row(0, 3840), Rect(227, 2333, 3360, 227));
    EXPECT_EQ(row(300, 3540).X, 323) << "pushed by a notch";
    EXPECT_EQ(row(0, 3500).XMax(), 3477) << "pushed by the other edge";
    // The row and its margins need 3360 + 2 × 23 = 3406 units. A width of 1703 halves them all:
    // the margin is 11.5, so the row starts at 100 + 11.5 and is 1680 wide.
    const Rect half = row(100, 1703);
    EXPECT_NEAR(half.X, 111.5, 0.01);
    EXPECT_NEAR(half.Width, 1680, 0.01);
    EXPECT_NEAR(half.Center().Y, 2446.5, 0.01) << "in the middle of the bar";
}

TEST(GameplayFooterTests, RoundsTheRemainingTimeUp) {
    // A started second counts in full: 59,001 ms is shown as 60 seconds, or 1:00. Negative time is
    // shown as zero.
    const auto time = GameplayFooterView::RemainingTime;
    EXPECT_EQ(time(120'000), "2:00");
    EXPECT_EQ(time(59'001), "1:00");
    EXPECT_EQ(time(4'001), "0:05");
    EXPECT_EQ(time(-5'000), "0:00");
}

// Records the slot that the popup reports. Slot stays an empty Rect until the first report, so a
// test can tell whether one has come.
class Banner final : public IPauseMrecSlot {
public:
    Rect Slot;
    bool HasBanner() override { return true; }
    void ReportVisible(const Rect& slot) override { Slot = slot; }
};

TEST_P(GameplayFrameTests, ResumeButtonContinuesAPausedRun) {
    StageClock clock;
    PopupOpeningAnimation opening(clock);
    Banner banner;
    // The first pass has no banner, the second has one. The cast gives both entries the type
    // Banner*, without which the type of the list could not be deduced.
    for (Banner* slot : {static_cast<Banner*>(nullptr), &banner}) {
        int resumed = 0;
        Stage stage([&](const Canvas& page) { resumed += GameplayModalView::DrawPause(page, opening, "RESUME", slot); },
            GetParam());
        // Both passes share the opening, so its identity has to change away from "run:pause" and
        // back for the popup to open anew in the second pass.
        opening.SetIdentity("");
        opening.SetIdentity("run:pause");
        stage.Paint();
        EXPECT_EQ(banner.Slot, Rect()) << "not while it still moves";
        clock.Milliseconds += 300;
        EXPECT_TRUE(stage.Press("pause.resume"));
        EXPECT_EQ(resumed, 1);
        const Rect button = stage.Area("pause.resume");
        // The intersection equals the button only if the whole button lies in the safe area.
        EXPECT_EQ(button.Intersection(GetParam().SafeArea), button);
        if (!slot) continue;
        EXPECT_GT(banner.Slot.X, GetParam().SafeArea.X);
        EXPECT_GT(banner.Slot.Y, GetParam().SafeArea.Y);
        EXPECT_NEAR(banner.Slot.Width / banner.Slot.Height, 1.2, 1e-4);
        EXPECT_NEAR(button.Width, 0.75 * banner.Slot.Width, 0.1);
        EXPECT_GT(button.Y, banner.Slot.YMax());
    }
}

TEST(GameplayPauseTests, AdBannerFillsTheAreaAboveTheResumeButton) {
    // The slot is centred, as (1280 − 600) / 2 = 340, and its 600 × 500 units have the ratio of
    // 1.2.
    const Rect slot = GameplayModalView::PauseMrecRect({0, 0, 1280, 720});
    EXPECT_NEAR(slot.X, 340, 0.01);
    EXPECT_NEAR(slot.Y, 38.16, 0.01);
    EXPECT_EQ(slot.Width, 600);
    EXPECT_EQ(slot.Height, 500);
}

TEST_P(GameplayFrameTests, LeavingARunNeedsConfirmation) {
    const PopupOpeningAnimation opening;
    auto choice = GameplayReturnChoice::None;
    Stage stage(
        [&](const Canvas& page) {
            // Later paints return None, and max keeps the earlier choice. This relies on the enum
            // order None, Stay, Leave, so the test must press Stay before Leave.
            choice = std::max(choice,
                GameplayModalView::DrawReturn(page, opening,
                    "Möchtest du das Spiel wirklich verlassen? Der bisherige Fortschritt geht verloren.",
                    "SPIEL VERLASSEN"));
        },
        GetParam(), "de");
    EXPECT_TRUE(stage.Press("return.close"));
    EXPECT_EQ(choice, GameplayReturnChoice::Stay);
    EXPECT_TRUE(stage.Press("return.confirm"));
    EXPECT_EQ(choice, GameplayReturnChoice::Leave);
}

TEST(GameplayHitRegionTests, OnlyOpaquePixelsAcceptPresses) {
    // A picture with 3 × 3 pixels: only the diagonal accepts presses.
    const GameplayHitRegion region(3, 3, {0b00010001, 0b1});
    // Each pixel covers 10 × 10 units here. The point (25, 25) falls on pixel (1, 1), which is bit
    // 4 of the mask, and (25, 15) on pixel (1, 0), whose bit 1 is clear. The right and lower edges
    // at 40 are already outside.
    const Rect area{10, 10, 30, 30};
    EXPECT_TRUE(region.Contains(area, {10, 10}));
    EXPECT_TRUE(region.Contains(area, {25, 25}));
    EXPECT_TRUE(region.Contains(area, {39.9f, 39.9f}));
    EXPECT_FALSE(region.Contains(area, {40, 40}));
    EXPECT_FALSE(region.Contains(area, {25, 15}));
    // Nine pixels need two bytes of mask, so a single byte is refused.
    EXPECT_THROW(GameplayHitRegion(3, 3, {1}), Platform::ArgumentException);

    int pressed = 0;
    Stage stage([&](const Canvas& page) { pressed += region.Button(page.Placed({}, 1), "tub", area); });
    // Only this tap counts. The next one hits a clear pixel, and the drag starts on the diagonal
    // but ends on a clear pixel.
    stage.Tap({15, 15});
    stage.Tap({25, 15});
    stage.Drag({15, 15}, {25, 15});
    EXPECT_EQ(pressed, 1);
}

TEST(GameplayTipJarTests, ShowsCoinsAndMovesWhenPressedOrFull) {
    // The page is drawn at 1160, which is 160 ms into the bounce, so the press below has to hit a
    // jar that is moving.
    GameplayTipJarState jar{.Coins = 9, .BouncedAt = 1000, .RemindedAt = 1000};
    int collected = 0;
    Stage stage([&](const Canvas& page) { collected += GameplayTipJarView::Draw(page, {100, 900}, jar, 1160); });
    EXPECT_TRUE(stage.Shows("Truck0/gameplay/tipjar/tipjar-coin3"));
    EXPECT_TRUE(stage.Press("tip-jar"));
    EXPECT_EQ(collected, 1);
    jar.Coins = 0;
    EXPECT_FALSE(stage.Shows("Truck0/gameplay/tipjar/tipjar-coin0"));
    // The jar is 18 units up after 160 ms and back at rest after 320 ms.
    EXPECT_NEAR(GameplayTipJarView::BounceY(1160, 1000), -18, 0.001);
    EXPECT_EQ(GameplayTipJarView::BounceY(1320, 1000), 0);
    EXPECT_NEAR(GameplayTipJarView::ReminderRotation(1075, 1000), 6, 0.001);
    EXPECT_EQ(GameplayTipJarView::ReminderRotation(900, -1), 0);
}

}  // namespace
}  // namespace Pelmora::Presentation
