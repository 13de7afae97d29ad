/*
 * Sends taps, drags and the back key to small pages and checks which control acts. A page is a
 * function that runs anew for each event, and a button reports its press by returning true in that
 * run. GuiTest covers areas, scopes and errors. PressTest adds a popup and a clock, to check how
 * long presses are ignored after a page appears or after another press. Time passes only in Look,
 * so a tap takes none.
 */
#include <cmath>
#include <functional>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Gui/Gui.h"

namespace Platform {
namespace {

// Sends input to `page` as the frame loop does: each event is followed by a repaint.
class GuiTest : public testing::Test {
protected:
    // The tests replace it, or change the variables it refers to, between two events.
    std::function<void()> page;
    std::vector<std::string> pressed;

    void Press(std::string_view id, const Rect& area) {
        if (Gui::Button(id, area)) pressed.emplace_back(id);
    }
    void Send(EventType type, Vec2 at) {
        Event event{.Type = type, .RawType = type, .Pointer = at};
        Gui::RunPass(event, {0, 0, 400, 300}, "test", page);
        Gui::EndPasses(event);
    }
    // Clears the list first, so the result holds just the presses of this tap. Repaints follow
    // both events, since a page may look different after each.
    std::vector<std::string> Tap(Vec2 down, Vec2 up) {
        pressed.clear();
        Send(EventType::MouseDown, down);
        Send(EventType::Repaint, up);
        Send(EventType::MouseUp, up);
        Send(EventType::Repaint, up);
        return pressed;
    }
    std::vector<std::string> Tap(Vec2 at) { return Tap(at, at); }
    std::vector<std::string> Escape() {
        pressed.clear();
        Send(EventType::Back, {});
        Send(EventType::Repaint, {});
        return pressed;
    }
};

using Ids = std::vector<std::string>;

TEST_F(GuiTest, TheFirstOfTwoOverlappingControlsGetsThePress) {
    // The order of the calls decides: the first control that contains the point takes the press,
    // so what lies on top must be called first.
    page = [&] {
        Press("popup", {100, 100, 100, 100});
        Press("page", {0, 0, 400, 300});
    };
    EXPECT_EQ(Tap({150, 150}), Ids{"popup"});
    EXPECT_EQ(Tap({199.9f, 100}), Ids{"popup"});
    EXPECT_EQ(Tap({200, 150}), Ids{"page"}) << "the right edge lies outside";
    EXPECT_EQ(Tap({150, 150}, {50, 50}), Ids{}) << "released outside, and nobody else gets the release";
    EXPECT_EQ(Tap({50, 50}, {50, 50}), Ids{"page"}) << "a press that ended outside leaves nothing behind";
}

TEST_F(GuiTest, APressWorksWhileOtherControlsAppearOrDisappear) {
    bool more = false;
    // The new button is called before the pressed one. A press must therefore be tied to the id of
    // a control and not to its position in the order of calls.
    page = [&] {
        if (more) Press("new", {300, 0, 50, 50});
        Press("play", {0, 0, 100, 100});
    };
    Send(EventType::MouseDown, {10, 10});
    more = true;
    Send(EventType::MouseUp, {10, 10});
    EXPECT_EQ(pressed, Ids{"play"});
    Send(EventType::Repaint, {});

    Send(EventType::MouseDown, {310, 10});
    more = false;  // the button disappears while it is pressed
    Send(EventType::MouseUp, {310, 10});
    // The release above found no owner. It must not block this press.
    EXPECT_EQ(Tap({10, 10}), Ids{"play"});
}

TEST_F(GuiTest, DisabledControlsLetThePressThrough) {
    page = [&] {
        {
            Gui::EnabledScope off(false);
            // An inner scope can't enable what an outer one has disabled.
            Gui::EnabledScope nested(true);
            Press("covered", {0, 0, 400, 300});
        }
        Press("below", {0, 0, 400, 300});
    };
    EXPECT_EQ(Tap({10, 10}), Ids{"below"});
}

TEST_F(GuiTest, EscapePressesTheTopmostBackButton) {
    bool popupMayClose = true;
    const auto back = [&](std::string_view id) {
        if (Gui::BackButton(id, {0, 0, 50, 50})) pressed.emplace_back(id);
    };
    page = [&] {
        Press("play", {0, 0, 400, 300});
        {
            Gui::EnabledScope enabled(popupMayClose);
            back("popup.close");
        }
        back("page.back");
    };
    // In the first round the popup is called first and takes the key. In the second its button is
    // disabled, and the key goes on to the page.
    for (const char* expected : {"popup.close", "page.back"}) {
        EXPECT_EQ(Escape(), Ids{expected});
        popupMayClose = false;
    }
}

// A page with a button that opens a popup. The popup has a button in the same spot (Here) and one elsewhere (There).
class PressTest : public GuiTest {
protected:
    // NearHere is about 14 units away from Here and counts as the same place. There is 200 away
    // and counts as another.
    static constexpr Vec2 Here{100, 100}, NearHere{110, 110}, There{300, 100};
    // With `isSlow`, opening the popup starts a wait, which lasts until the test clears
    // `isWaiting`.
    bool isPopupOpen = false, isSlow = false, isWaiting = false;

    PressTest() {
        // In the popup, "close" fills the right half and "buy" the left, so There hits "close" and
        // Here hits "buy". On the page, "open" lies under both. Cover is called from the bottom
        // layer to the top one.
        page = [&] {
            if (isWaiting) return Gui::Await();
            Gui::Cover("page");
            if (isPopupOpen) {
                Gui::Cover("popup");
                if (Gui::BackButton("close", {200, 0, 200, 300})) isPopupOpen = false;
                Press("buy", {0, 0, 200, 300});
            } else if (Gui::Button("open", {0, 0, 400, 300})) {
                isPopupOpen = true;
                isWaiting = isSlow;
                pressed.emplace_back("open");
            }
        };
        // Presses are ignored for half a second after a page appears, so the tests start when this
        // time is over.
        Look(0.6);
    }
    // Gui keeps its state between tests. An empty page, shown for long enough, takes the popup and
    // the recent presses of this test out of the way.
    ~PressTest() override {
        page = [] {};
        Look(0.6);
    }
    // Shows 100 frames for each second. Without rounding, 100 * 0.55 is slightly more than 55 as a
    // double, and the loop would run 56 times.
    void Look(double seconds) {
        for (int frame = 0; frame < std::lround(100 * seconds); ++frame) {
            Send(EventType::Repaint, {});
            Gui::Advance(0.01);
        }
    }
};

TEST_F(PressTest, ADoubleClickIsOnePress) {
    EXPECT_EQ(Tap(Here), Ids{"open"});
    // The ignored clicks come 0, 0.12, 0.24 and 0.36 seconds after the popup opened, and the one
    // below after 0.48. At 0.52 the half second is over, although the last click was just 0.04
    // seconds ago.
    for (int more = 0; more < 4; ++more) {
        EXPECT_EQ(Tap(NearHere), Ids{}) << "click " << more;
        Look(0.12);
    }
    EXPECT_EQ(Tap(NearHere), Ids{}) << "after 0.48 seconds";
    Look(0.04);
    EXPECT_EQ(Tap(Here), Ids{"buy"}) << "no press makes the wait longer";
    EXPECT_EQ(Tap(Here), Ids{"buy"}) << "which brings nothing, and hears the next at once";
}

TEST_F(PressTest, ACostlyButtonIgnoresRepeatedPresses) {
    int secondPresses = 0;
    page = [&] {
        const auto press = [&](bool isPressed, std::string_view id) {
            if (!isPressed) return;
            pressed.emplace_back(id);
            if (Gui::IsSecondPress()) ++secondPresses;
        };
        press(Gui::Button("switch", {0, 0, 400, 150}), "switch");
        press(Gui::CostlyButton("buy", {0, 150, 400, 150}), "buy");
        Gui::Await();  // as if the player had to wait for the save after each press
    };
    Look(0.6);
    // The two points are 10 units apart but lie on different controls, whose border is at y = 150.
    const Vec2 below{100, 155}, above{100, 145};
    EXPECT_EQ(Tap(above), Ids{"switch"});
    Look(0.1);
    EXPECT_EQ(Tap(above), Ids{"switch"});
    EXPECT_EQ(Tap({300, 145}), Ids{"switch"});
    EXPECT_EQ(secondPresses, 2) << "anywhere on the same control";
    EXPECT_EQ(Tap({200, 155}), Ids{"buy"}) << "away from the other presses";
    // The waits add up to 1.6 seconds, but none is longer than 0.45. Each ignored press starts the
    // wait of a costly button again, unlike that of a new page.
    for (const double wait : {0.1, 0.2, 0.4, 0.45, 0.45}) {
        EXPECT_EQ(Tap(below), Ids{}) << "the presses before it count, heard or not";
        Look(wait);
    }
    EXPECT_EQ(Tap(below), Ids{});
    for (int deliberate = 0; deliberate < 3; ++deliberate) {
        // 0.95 seconds without a press are enough for the next one to count as deliberate.
        Look(0.95);
        EXPECT_EQ(Tap(below), Ids{"buy"});
    }
    EXPECT_EQ(secondPresses, 2);
}

TEST_F(PressTest, ABuyButtonIgnoresHastyPressesAfterItAppears) {
    page = [&] {
        if (isWaiting) return Gui::Await();
        Gui::Cover(isPopupOpen ? "card" : "page");
        if (isPopupOpen && Gui::CostlyButton("buy", {0, 0, 400, 300})) pressed.emplace_back("buy");
        if (!isPopupOpen && Gui::Button("open", {0, 0, 400, 300})) {
            isPopupOpen = true;
            isWaiting = isSlow;
        }
    };
    // Each player opens the card with a press Here. At the same place, 0.8 seconds are too short,
    // and presses every 0.35 seconds keep the button deaf. Elsewhere 0.2 seconds are too short and
    // 0.35 are enough. If the card came after a wait, 0.45 are too short and 0.55 are enough.
    const struct {
        const char* Player;
        Vec2 Place;  // where the player presses after opening the popup
        // The seconds before each press. Their number is the number of presses, of which `Bought`
        // must succeed.
        std::vector<double> Waits;
        std::size_t Bought;
        bool IsSlow = false;
    } cases[] = {
        {"tries again when nothing happens", Here, {0.75, 0.6}, 1},
        {"taps on", Here, std::vector<double>(15, 0.35), 0},
        {"clicks twice, slowly", Here, {0.8}, 0},
        {"knows where the price will be", There, {0.35}, 1},
        {"is too quick, and tries again", There, {0.2, 0.2}, 1},
        {"buys with a double click", There, {0.35, 0.2}, 1},
        {"buys with a slow one", There, {0.35, 0.8}, 1},
        {"had to wait for the card", There, {0.45}, 0, true},
        {"had to wait, and looks at it", There, {0.55}, 1, true},
    };
    for (const auto& [player, place, waits, bought, isSlowNow] : cases) {
        isPopupOpen = false;
        isSlow = isSlowNow;
        // A second of quiet keeps the presses of the previous player from counting for this one.
        Look(1);
        Tap(Here);
        // This second passes before the card is shown, so it must not count as time to look at the
        // card.
        if (isSlow) Look(1);
        isWaiting = false;
        std::size_t count = 0;
        for (const double wait : waits) {
            Look(wait);
            count += Tap(place).size();
        }
        EXPECT_EQ(count, bought) << "whoever " << player;
    }
}

TEST_F(PressTest, ASlowDoubleClickDoesNotOpenAndCloseAPage) {
    bool isOpen = false;
    page = [&] {
        Gui::Cover(isOpen ? "settings" : "home");
        if (isOpen ? Gui::BackButton("back", {0, 0, 200, 200}) : Gui::Button("gear", {0, 0, 200, 200}))
            isOpen = !isOpen;
    };
    Look(0.6);
    // The second tap, 0.8 seconds after the first, would undo it and is ignored, so the state
    // changes once in each round. The next round begins 1.1 seconds after the tap that acted, and
    // is heard.
    for (const bool opens : {true, false, true}) {
        Tap(Here);
        Look(0.8);
        Tap(NearHere);
        EXPECT_EQ(isOpen, opens);
        Look(0.3);
    }
}

TEST_F(PressTest, APressFarFromTheLastOneActsAtOnce) {
    Tap(Here);
    Look(0.02);
    // Hits "close", 200 units from the press that opened the popup, so 0.02 seconds are enough.
    Tap(There);
    EXPECT_FALSE(isPopupOpen);
    Look(0.02);
    EXPECT_EQ(Tap(There), Ids{}) << "the page is uncovered";
    EXPECT_EQ(Tap(Here), Ids{"open"});
    Look(0.02);
    Escape();
    EXPECT_FALSE(isPopupOpen);
    EXPECT_EQ(Tap(Here), Ids{"open"}) << "the key lies in no place of the screen";
    Look(0.02);
    Escape();
    // This time the popup comes without a press, so even the key has to wait until it has been in
    // view.
    isPopupOpen = true;
    Look(0.02);
    Escape();
    EXPECT_TRUE(isPopupOpen) << "nobody has seen it";
}

TEST_F(PressTest, RepeatedEscapeDoesNotCloseTheQuestionItOpened) {
    int popups = 3;
    bool asks = false;
    page = [&] {
        Gui::Cover("page");
        for (int popup = 0; popup < popups; ++popup) Gui::Cover("popup " + std::to_string(popup));
        if (asks) Gui::Cover("question");
        // One button serves all layers: the key removes one popup after another, and with none
        // left it opens or closes the question.
        if (!Gui::BackButton("back", {})) return;
        if (popups > 0) --popups;
        else asks = !asks;
    };
    Look(0.6);
    // `left` is lowered before the body runs, so it is 2, 1 and 0 there. Uncovering the next popup
    // starts no wait for the key, so 0.05 seconds are enough.
    for (int left = 3; left-- > 0; Look(0.05)) {
        Escape();
        EXPECT_EQ(popups, left);
    }
    // The first key press opens the question, and the other four, up to 0.36 seconds later, must
    // not close it. After 5 * 0.09 + 0.1 = 0.55 seconds the key is heard again.
    for (int more = 0; more < 5; ++more) {
        Escape();
        EXPECT_TRUE(asks) << "nobody has seen the question";
        Look(0.09);
    }
    Look(0.1);
    Escape();
    EXPECT_FALSE(asks);
}

TEST_F(PressTest, ASlowlyLoadedPopupIgnoresOnlyASecondPressAtTheSamePlace) {
    isSlow = true;
    Tap(Here);
    // These two seconds pass while the popup is still loading, so they don't count for the tap
    // below.
    Look(2);
    isWaiting = false;
    Look(0.02);
    EXPECT_EQ(Tap(Here), Ids{}) << "half a second counts from when it has come";
    Tap(There);
    EXPECT_FALSE(isPopupOpen);
}

TEST_F(PressTest, PressesAreIgnoredRightAfterThePageChangesByItself) {
    for (const bool comes : {true, false}) {
        isPopupOpen = comes;
        // The taps come up to 0.4 seconds after the change and do not make the wait longer: at
        // 0.52 seconds the next one is heard.
        for (int more = 0; more < 5; ++more) {
            EXPECT_EQ(Tap(Here), Ids{});
            EXPECT_EQ(Tap(There), Ids{});
            Look(0.1);
            EXPECT_EQ(isPopupOpen, comes);
        }
        Look(0.02);
        EXPECT_EQ(Tap(Here), Ids{comes ? "buy" : "open"});
    }
}

TEST_F(PressTest, NoButtonActsIfAPopupAppearsBeforeTheRelease) {
    // Presses "open". At the release "close" lies at this point, but it did not get the press, so
    // neither of them acts.
    Send(EventType::MouseDown, There);
    isPopupOpen = true;
    Look(0.6);
    Send(EventType::MouseUp, There);
    EXPECT_TRUE(isPopupOpen);

    isPopupOpen = false;
    Look(0.6);
    // The first tap opens the popup, and the second hits "close" without a repaint between them.
    for (const Vec2 at : {Here, There})  // two taps in one frame
        for (const auto type : {EventType::MouseDown, EventType::MouseUp}) Send(type, at);
    EXPECT_TRUE(isPopupOpen) << "nobody has seen the way to close it";
}

TEST_F(GuiTest, ScaledAndRotatedButtonsArePressedWhereTheyAreDrawn) {
    page = [&] {
        Gui::TransformScope grown(Matrix::Scaling(2, {100, 100}));
        Press("grown", {90, 90, 20, 20});  // covers 80 to 120 on the screen
        // Is applied within the scaling. The center of the button, (135, 100), is doubled to (170,
        // 100) and then turned to (100, 170). The last tap checks that nothing is left at the
        // place before the turn.
        Gui::TransformScope turned(Matrix::Rotation(90, {100, 100}));
        Press("turned", {130, 95, 10, 10});  // rotated around the center to about (100, 170)
    };
    EXPECT_EQ(Tap({81, 119}), Ids{"grown"});
    EXPECT_EQ(Tap({100, 170}), Ids{"turned"});
    EXPECT_EQ(Tap({170, 100}), Ids{});
}

TEST_F(GuiTest, ScrolledContentIsClippedAndMoved) {
    page = [&] {
        // Content at x is seen at 100 + x - 50. "first" thus covers 50 to 110, of which 100 to 110
        // is visible, and "third" covers 210 to 270, beyond the edge at 200. The taps at 95 and
        // 215 hit the buttons, but outside the clip.
        Gui::ClipScope shelf({100, 100, 100, 100}, {50, 0});
        Press("first", {0, 0, 60, 50});   // only its right end is seen
        Press("third", {160, 0, 60, 50});  // outside the visible area
        // The clip is given in the coordinates of the content, so it begins at the scrolled
        // distance.
        EXPECT_EQ(Gui::Clip(), (Rect{50, 0, 100, 100}));
    };
    EXPECT_EQ(Tap({105, 110}), Ids{"first"});
    EXPECT_EQ(Tap({95, 110}), Ids{});
    EXPECT_EQ(Tap({215, 110}), Ids{});
}

TEST_F(GuiTest, ADragCanTakeThePressAwayFromAButton) {
    page = [&] {
        // Runs before the button, which has then lost the press when its own code sees the drag.
        // The release must clear the hot control, although no control called "shelf" is on the
        // page.
        if (Gui::Current().Type == EventType::MouseDrag && Gui::HotControl() == Gui::IdOf("item"))
            Gui::SetHotControl(Gui::IdOf("shelf"));
        Press("item", {0, 0, 100, 100});
    };
    Send(EventType::MouseDown, {10, 10});
    Send(EventType::MouseDrag, {30, 10});
    Send(EventType::MouseUp, {30, 10});
    EXPECT_EQ(pressed, Ids{});
    EXPECT_EQ(Gui::HotControl(), Gui::NoControl);
}

TEST_F(GuiTest, AnExceptionIsLoggedOnceAndLeavesACleanState) {
    int reports = 0;
    SetLogSink([&](LogLevel, std::string_view, std::string_view) { ++reports; });
    page = [&] {
        Press("first", {0, 0, 10, 10});
        Gui::EnabledScope off(false);
        Gui::ClipScope small({0, 0, 1, 1});
        // Leaves two open scopes behind, which must be closed while the exception passes.
        throw InvalidDataException("a picture is missing");
    };
    // Sends four events, and the page throws in each of them, but the same error is reported once.
    Tap({5, 5});
    EXPECT_EQ(pressed, Ids{"first"});
    EXPECT_EQ(reports, 1);
    SetLogSink({});
    // There is no current event outside a pass, so this shows that the failed pass has ended.
    EXPECT_THROW(Gui::Current(), InvalidOperationException);
    page = [&] { Press("next", {0, 0, 400, 300}); };
    // A scope left over from the failed page would disable this button or clip it to one unit, and
    // the tap would miss.
    EXPECT_EQ(Tap({300, 200}), Ids{"next"});
}

}  // namespace
}  // namespace Platform
