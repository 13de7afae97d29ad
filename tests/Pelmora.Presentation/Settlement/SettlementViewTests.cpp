/*
 * Checks the dialog at the end of a run: its opening animation, the moment its buttons start to
 * work, its texts and the action behind each button. The Dialog helper joins a model, a time and a
 * stage, so a test changes Model or Elapsed and the next paint follows. Time is a plain number
 * here, which lets a test jump straight to either side of a limit.
 */
#include <set>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Pelmora.Presentation/Settlement/SettlementView.h"
#include "Pelmora.Presentation/Support/Stage.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation {
namespace {

using Action = SettlementAction;

// A settlement dialog on a screen, `Elapsed` milliseconds after the dialog has appeared.
struct Dialog {
    // The amounts fit together: 286 + 62 + 80 = 428, and the rewarded coins are half of that, 214.
    SettlementViewModel Model{.SessionId = "run-1",
        .Stars = 3,
        .OrderIncomeCoins = 286,
        .CollectedTipCoins = 62,
        .StarRewardCoins = 80,
        .TotalCoins = 428,
        .RewardedCoins = 214,
        .TruckIconResourcePath = "Truck0/end-dialogue/icon-truck0"};
    // Late enough for the animation to be over and all buttons to work, so tests about other
    // things need not set it.
    std::int64_t Elapsed = 5000;
    Action Pressed = Action::None;
    // Has to stay the last member, since its callback uses the ones above. The callback also keeps
    // `this`, so a Dialog must not be copied or moved.
    Stage Screen;

    explicit Dialog(const StageScreen& screen = Monitor, std::string_view locale = "en")
        : Screen(
              [this](const Canvas& page) {
                  if (const auto action = SettlementView::Draw(page, Model, Elapsed); action != Action::None)
                      Pressed = action;
              },
              screen, locale) {}

    Action Press(std::string_view control) {
        // Clears the result of an earlier press, so None means that this control did nothing.
        Pressed = Action::None;
        Screen.Press(control);
        return Pressed;
    }
    auto Count(std::string_view art) { return std::ranges::count(Screen.Paint(), art, &GameplayDrawObservation::Id); }
};

TEST(SettlementViewTests, DialogGrowsAndItsTruckSwings) {
    Dialog dialog;
    dialog.Elapsed = 0;
    // At the start only the dimmer is drawn, as the panel still has no size.
    ASSERT_EQ(dialog.Screen.Paint().size(), 1u);
    EXPECT_TRUE(dialog.Screen.Shows("modal.dimmer"));

    constexpr float Half = 595;  // half the panel's width, in pixels
    // The panel grows past its size to 1.08 at 240 ms and settles at 1 by 400 ms. Halfway up, at
    // 120 ms, it has 0.54 of its 1190 pixels. Its centre stays at 975 throughout.
    for (const auto& [elapsed, scale] : {std::pair{120, 0.54f}, {240, 1.08f}, {320, 1.04f}, {400, 1.f}, {9000, 1.f}}) {
        dialog.Elapsed = elapsed;
        const Rect panel = dialog.Screen.Area("Truck0/UI/popup-big");
        EXPECT_NEAR(panel.Width, 2 * Half * scale, 0.1) << elapsed;
        EXPECT_NEAR(panel.Center().X, 380 + Half, 0.1) << elapsed;
    }
    // The truck swings from -11 to 24.5 degrees within 110 ms, passes the middle of that, 6.75, at
    // 55 ms, and hangs straight from 620 ms on.
    for (const auto& [elapsed, degrees] :
        {std::pair{0, -11.f}, {55, 6.75f}, {110, 24.5f}, {170, 8.55f}, {620, 0.f}, {5000, 0.f}})
        EXPECT_NEAR(SettlementView::TruckRotationDegrees(elapsed), degrees, 0.001) << elapsed;
}

TEST(SettlementViewTests, ButtonsAppearAfterTheLastStar) {
    Dialog dialog;
    dialog.Model.Stars = 2;
    // The stars turn yellow at about 440 and 740 ms, 300 ms apart. Yellow and grey always add up
    // to three.
    for (const auto& [elapsed, yellow, grey] :
        {std::tuple{439, 0, 3}, {441, 1, 2}, {739, 1, 2}, {741, 2, 1}, {5000, 2, 1}}) {
        dialog.Elapsed = elapsed;
        EXPECT_EQ(dialog.Count("Truck0/UI/star-yellow"), yellow) << elapsed;
        EXPECT_EQ(dialog.Count("Truck0/UI/star-grey"), grey) << elapsed;
    }
    // The buttons work 320 ms after the last star: 440 + 320 = 760 for one star, and 300 ms more
    // for each further one. Without stars they work at 400 ms, when the panel has reached its
    // size.
    for (const auto& [stars, ready] : {std::pair{0, 400}, {1, 760}, {2, 1060}, {3, 1360}}) {
        dialog.Model.Stars = stars;
        dialog.Elapsed = ready - 1;
        EXPECT_EQ(dialog.Press("settlement.next"), Action::None) << stars;
        dialog.Elapsed = ready;
        EXPECT_EQ(dialog.Press("settlement.next"), Action::Next) << stars;
    }
}

TEST(SettlementViewTests, EveryButtonWorksOnEveryScreen) {
    for (const auto& screen : AllScreens) {
        SCOPED_TRACE(screen.Name);
        Dialog dialog(screen, "de");
        EXPECT_EQ(dialog.Screen.Text("settlement.total"), "Gesamt: 428");
        EXPECT_EQ(dialog.Screen.Text("settlement.tips"), "+62");
        EXPECT_EQ(dialog.Press("settlement.back"), Action::Back);
        EXPECT_EQ(dialog.Press("settlement.shop"), Action::Shop);
        EXPECT_EQ(dialog.Screen.Text("settlement.rewarded-coins"), "214");
        EXPECT_EQ(dialog.Press("settlement.reward"), Action::ClaimRewarded);
        // A claimed reward takes away the amount and makes the button do nothing, so it cannot be
        // claimed twice.
        dialog.Model.RewardedClaimed = true;
        EXPECT_FALSE(dialog.Screen.Shows("settlement.rewarded-coins"));
        EXPECT_EQ(dialog.Press("settlement.reward"), Action::None);
    }
}

TEST(SettlementViewTests, UnsavedRunCanOnlyBeSavedOrLeft) {
    // Covers both a failed run and one with a star, as saving comes first in either case.
    for (const int stars : {0, 1}) {
        Dialog dialog;
        dialog.Model.Stars = stars;
        dialog.Model.PersistenceFailed = true;
        EXPECT_EQ(dialog.Screen.Text("settlement.retry-save"), "RETRY SAVE");
        EXPECT_EQ(dialog.Press("settlement.retry-save"), Action::RetryPersistence);
        EXPECT_EQ(dialog.Press("settlement.back"), Action::Back);
        for (const auto* control : {"settlement.next", "settlement.shop", "settlement.reward"})
            EXPECT_EQ(dialog.Press(control), Action::None) << control;
    }
}

TEST(SettlementViewTests, FailedRunShowsAConsolingQuote) {
    Dialog dialog;
    dialog.Model.Stars = 0;
    EXPECT_EQ(dialog.Screen.Text("settlement.failure.quote"), "“No stars—but how about a cookie?”\n-- Wrenna");
    // The quote depends on the session id alone, so a run shows the same one at every paint. Fixed
    // results also cover an id with characters outside ASCII. A blank id is refused.
    EXPECT_EQ(SettlementView::FailureQuoteKey("run-2"), "settlement.failure.quote.1");
    EXPECT_EQ(SettlementView::FailureQuoteKey("truck0.run.🍜ü"), "settlement.failure.quote.1");
    EXPECT_THROW(SettlementView::FailureQuoteKey(" "), Platform::ArgumentException);
}

// Stage fails the test if a text does not fit.
TEST(SettlementViewTests, ConsolingQuotesFitInEveryLanguage) {
    for (const auto locale : Core::Application::PlayerSettingsSchema::DefaultSupportedLocales) {
        Dialog dialog(Phone, locale);
        dialog.Model.Stars = 0;
        std::set<std::string> quotes;
        // Different session ids lead to different quotes, and 60 of them are enough to reach all
        // nine.
        for (int run = 0; run < 60; ++run) {
            dialog.Model.SessionId = "run-" + std::to_string(run);
            quotes.insert(dialog.Screen.Text("settlement.failure.quote"));
        }
        // A quote that never came up would not have been tested for its fit, so the count has to
        // be complete in each language.
        EXPECT_EQ(quotes.size(), 9u);
    }
}

}  // namespace
}  // namespace Pelmora::Presentation
