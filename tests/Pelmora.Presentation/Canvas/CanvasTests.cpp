/*
 * Tests how pages are laid out on screens of different shapes and how their controls react. A
 * Canvas maps page units to screen pixels, and popups, the back button and scrolling rows build on
 * that mapping. A Stage runs a drawing function and sends it presses, drags and wheel turns, so a
 * test draws, acts and then looks at areas, errors or counters. The expected numbers are screen
 * pixels unless they are passed to a Canvas.
 */
#include <gtest/gtest.h>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Canvas/Curves.h"
#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Canvas/Scroller.h"
#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

void ExpectNear(const Rect& actual, const Rect& expected) {
    EXPECT_NEAR(actual.X, expected.X, 0.01);
    EXPECT_NEAR(actual.Y, expected.Y, 0.01);
    EXPECT_NEAR(actual.Width, expected.Width, 0.01);
    EXPECT_NEAR(actual.Height, expected.Height, 0.01);
}

TEST(CanvasTests, PagesAreCentredAndCoverEveryScreen) {
    // The larger of the two ratios is the scale, so that no edge stays empty: 2560 / 3840 = 2/3
    // beats 1440 / 2560. The page is then too tall, and its top 200 units are cut off.
    const Canvas wide({0, 0, 2560, 1440}, {0, 0, 2560, 1440});
    ExpectNear(wide.Map({1920, 1280, 3, 6}), {1280, 720, 2, 4});
    ExpectNear(wide.Map({0, 200, 0, 0}), {0, 0, 0, 0});
    // Here the height decides: 1536 / 2560 = 0.6. The page becomes 2304 wide and hangs over by 128
    // on either side.
    const Canvas tablet({0, 0, 2048, 1536}, {0, 0, 2048, 1536});
    ExpectNear(tablet.Map({0, 0, 3840, 2560}), {-128, 0, 2304, 1536});
    // At shifts by page units, Moved by screen pixels: (100 + 1) × 0.6 = 60.6, but the 10 is taken
    // off unscaled.
    ExpectNear(tablet.At({100, 50}).Moved({-10, 0}).Map({1, 1, 10, 10}), {-128 + 60.6f - 10, 30.6f, 6, 6});
    ExpectNear(tablet.Unmap(tablet.Map({123, 456, 78, 90})), {123, 456, 78, 90});

    // A screen counts as a phone when it is more than 1.6 times as wide as it is high.
    EXPECT_FALSE(Canvas({0, 0, 1600, 1000}, {0, 0, 1600, 1000}).IsPhone());
    EXPECT_TRUE(Canvas({0, 0, 1601, 1000}, {0, 0, 1601, 1000}).IsPhone());
}

TEST(CanvasTests, CorrectsInvalidSafeAreas) {
    // The area is cut to the screen: 20 + 600 would end at 620, so 580 of the height remain. An
    // empty area means the whole screen.
    EXPECT_EQ(Canvas({0, 0, 800, 600}, {-10, 20, 900, 600}).SafeArea(), (Rect{0, 20, 800, 580}));
    EXPECT_EQ(Canvas({0, 0, 800, 600}, {0, 0, 0, 0}).SafeArea(), (Rect{0, 0, 800, 600}));
}

TEST(CanvasTests, ButtonWorksEvenIfItsPictureIsMissing) {
    int pressed = 0;
    std::vector<std::string> errors;
    Stage stage([&](const Canvas& page) {
        page.Art("No/such-picture", {100, 500, 150, 150});
        if (page.Button("close", {100, 500, 150, 150})) ++pressed;
        page.Art("Truck0/UI/btn-close", {0, 0, 100, 100});
    });
    stage.Errors = &errors;
    stage.Press("close");
    stage.Press("close");
    EXPECT_EQ(pressed, 2);
    EXPECT_EQ(stage.Taps, 2);
    EXPECT_EQ(errors.size(), 2u) << "one line each for the missing and for the squeezed picture";
}

TEST(CanvasTests, LogsOnceThatATextDoesNotFit) {
    std::vector<std::string> errors;
    Stage stage([&](const Canvas& page) {
        page.Label("narrow", {100, 500, 300, 100}, "PLAY", {});
        // A single word gives wrapping no place to break. The page is painted twice, but the
        // message must come once.
        page.Label("narrow", {100, 500, 300, 100}, "Geschwindigkeitsbegrenzung", {.WordWrap = true});
    });
    stage.Errors = &errors;
    stage.Paint();
    stage.Paint();
    EXPECT_EQ(errors, std::vector<std::string>{"narrow has no room for: Geschwindigkeitsbegrenzung"});
}

TEST(CanvasTests, BackButtonStaysInTheUpperLeftCorner) {
    const auto area = [](const StageScreen& screen) {
        const Canvas page({0, 0, screen.Size.X, screen.Size.Y}, screen.SafeArea);
        return page.Map(BackButtonArea(page));
    };
    // The button measures 200 page units, so 100 pixels at scale 0.5 and 120 at 0.6. Its top is 15
    // units below the safe area: 15 × 0.5 = 7.5 here, and 20 + 15 × 0.6 = 29 on the tablet.
    ExpectNear(area({"", {1920, 1080}, {50, 0, 1870, 1080}}), {43, 7.5f, 100, 100});
    ExpectNear(area({"", {2048, 1536}, {40, 20, 2008, 1516}}), {55.6f, 29, 120, 120});
}

TEST(CurvesTests, CalculatesPopupScaleStarScaleAndFontSize) {
    EXPECT_FLOAT_EQ(PopupScale(0), 0.82f);
    // Both popup curves overshoot their final size of 1 before they settle on it.
    EXPECT_NEAR(PopupScale(0.5f), 1.0158, 0.0001);
    EXPECT_EQ(PopupScale(1), 1);
    EXPECT_EQ(StarPopupScale(0), 0);
    EXPECT_FLOAT_EQ(StarPopupScale(90), 0.6f);
    EXPECT_FLOAT_EQ(StarPopupScale(250), 1.1f);
    EXPECT_EQ(StarPopupScale(320), 1);
    EXPECT_EQ(FontPixels(81, 0.5f), 40) << "halves to even";
    // 1 × 0.1 would round to 0, but a font never gets smaller than one pixel here.
    EXPECT_EQ(FontPixels(1, 0.1f), 1);
}

// A page with a button, and a popup that covers this button.
class PopupTests : public testing::TestWithParam<StageScreen> {
protected:
    static constexpr PopupFrame Frame{"gift", {1082, 696, 1675, 1167}, {1082, 696, 1675, 1167}};
    StageClock clock;
    // Takes its time from the clock, which therefore has to be declared first.
    PopupOpeningAnimation opening{clock};
    std::vector<std::string> pressed;
    bool open = true;

    void Draw(const Canvas& page) {
        {
            // The scope ends before the popup is drawn. Otherwise the popup's own buttons would be
            // disabled too.
            const Gui::EnabledScope below(!open);
            if (page.Button("page", {1500, 1000, 600, 600})) pressed.push_back("page");
        }
        if (!open) return;
        opening.SetIdentity("gift");
        const PopupScope popup(page, Frame, opening);
        if (popup.Button("claim", {1200, 1400, 400, 200})) pressed.push_back("claim");
        if (popup.CloseButton("close", {1500, 105})) open = false;
    }
};

TEST_P(PopupTests, AcceptsPressesWhileOpeningAndBlocksThePage) {
    Stage stage([&](const Canvas& page) { Draw(page); }, GetParam());
    stage.Paint();
    clock.Milliseconds = 60;  // the popup is still opening
    EXPECT_TRUE(stage.Press("claim"));
    // Press returns true because the button is on the page. Whether it reacted shows in the list,
    // which still holds just the claim.
    EXPECT_TRUE(stage.Press("page"));
    EXPECT_EQ(pressed, std::vector<std::string>{"claim"});
    EXPECT_EQ(stage.Send({.Type = EventType::ScrollWheel, .Pointer = {5, 5}}).Type, EventType::Used);

    const Rect close = stage.Area("close");
    // The button equals its own intersection with the safe area, so no part of it sticks out.
    EXPECT_EQ(close.Intersection(GetParam().SafeArea), close);
    EXPECT_TRUE(stage.Press("close"));
    EXPECT_TRUE(stage.Press("page"));
    EXPECT_EQ(pressed.back(), "page");
}

TEST_P(PopupTests, ButtonsAcceptPressesWhereThePlayerSeesThemOnASlowComputer) {
    Stage stage(
        [&](const Canvas& page) {
            Draw(page);
            // Time passes after each drawing, so the popup has another size at the next one. A
            // press must still hit the button where it was last shown.
            clock.Milliseconds += 150;
        },
        GetParam());
    EXPECT_TRUE(stage.Press("close"));
    EXPECT_FALSE(open);
}

INSTANTIATE_TEST_SUITE_P(Screens, PopupTests, testing::ValuesIn(AllScreens),
    [](const auto& info) { return "Screen" + std::to_string(info.index); });

TEST(PopupFrameTests, FitsTheSafeAreaAndStaysReadable) {
    struct Case {
        StageScreen Screen;
        Rect Panel, Shown;
    };
    // A popup that is too large shrinks to 96% of the safe area: 0.96 × 800 = 768 high. One that
    // would be unreadably small grows to 96% of the width, 0.96 × 480 = 460.8, instead of 1600 ×
    // 0.15 = 240. The ordinary one keeps the page's scale of 0.5.
    const Case cases[] = {
        {{"too flat", {2400, 1000}, {0, 100, 2400, 800}}, {620, 480, 2600, 1600}, {576, 116, 1248, 768}},
        {{"smallest", {480, 384}, {0, 0, 480, 384}}, {1120, 780, 1600, 1000}, {9.6f, 48, 460.8f, 288}},
        {{"ordinary", {1920, 1280}, {0, 0, 1920, 1280}}, {1120, 780, 1600, 1000}, {560, 390, 800, 500}}};
    for (const auto& [screen, panel, shown] : cases) {
        SCOPED_TRACE(screen.Name);
        const PopupOpeningAnimation opening;
        Stage stage(
            [&](const Canvas& page) {
                const PopupScope popup(page, {"popup", panel, panel}, opening);
                popup.Solid("panel", panel, PlayerColors::Panel);
            },
            screen);
        ExpectNear(stage.Area("panel"), shown);
    }
}

TEST(ScrollerTests, DistinguishesTapsFromDrags) {
    Scroller row("row");
    int pressed = 0;
    Stage stage([&](const Canvas& page) {
        // Updates the row before the cards are placed, so that they are drawn with the offset of
        // this frame.
        row.Update(page.Viewport(), 3000);
        const Canvas cards = page.Moved({-row.Offset(), 0});
        if (cards.Button("card", {400, 1000, 800, 800})) ++pressed;
    });
    const Vec2 card{400, 700};
    stage.Drag(card, card + Vec2{-12, 0});
    EXPECT_EQ(pressed, 1) << "a finger may slip a little";
    EXPECT_EQ(row.Offset(), 0);
    stage.Drag(card, card + Vec2{-100, 0});
    EXPECT_EQ(pressed, 1);
    EXPECT_EQ(row.Offset(), 100);
    stage.Drag({1500, 900}, {-3000, 900});
    // 3000 of content in a view 1920 wide leaves 1080 to scroll, however far the finger goes.
    EXPECT_EQ(row.Offset(), 1080) << "as far as the content goes";
    // One notch is worth 80: 1080 - 2 × 80 = 920, and one notch back makes 1000.
    stage.Wheel(card, -2);
    EXPECT_EQ(row.Offset(), 920);
    stage.Wheel({-1, -1}, 1);
    EXPECT_EQ(row.Offset(), 1000) << "wherever the pointer is";
    EXPECT_FALSE(row.IsDragging());
    EXPECT_EQ(Gui::HotControl(), Gui::NoControl);
}

}  // namespace
}  // namespace Pelmora::Presentation
