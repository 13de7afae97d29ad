/*
 * Checks widgets that several pages share: toasts, the wallet, loading pictures, celebration
 * confetti and the exchange of gems for coins. Most tests draw on a simulated stage and press
 * controls there; the others call layout and timing functions directly with fixed numbers. One
 * test rehearses a drawing to learn which pictures it will need, without a stage.
 */
#include <gtest/gtest.h>

#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Pelmora.Presentation/Commerce/GemToCoinExchangeView.h"
#include "Pelmora.Presentation/Pages/CelebrationOverlayView.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Pages/LoadingPageView.h"
#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

class PageWidgetTests : public testing::TestWithParam<StageScreen> {};
INSTANTIATE_TEST_SUITE_P(Screens, PageWidgetTests, testing::ValuesIn(AllScreens),
    [](const auto& info) { return "Screen" + std::to_string(info.index); });

TEST_P(PageWidgetTests, ToastSlidesInFromBelowAndFitsItsText) {
    const auto& screen = GetParam();
    for (const std::string text : {"Danke!",
             "Die Verbindung ist unterbrochen. Dein Fortschritt ist auf diesem Gerät sicher "
             "gespeichert und wird übertragen, sobald du wieder online bist."}) {
        // The callback reads this by reference, so one stage shows both ends of the movement: at 0
        // the panel is wholly below the screen, at 1 wholly on it.
        float slide = 0;
        Stage stage(
            [&](const Canvas& page) { GlobalToastView::DrawPanel(page, "toast", text, ToastPlace::Bottom, slide); },
            screen, "de");
        EXPECT_GE(stage.Area("toast.panel").Y, screen.Size.Y - 0.01f);
        slide = 1;
        const Rect panel = stage.Area("toast.panel");
        EXPECT_LT(panel.YMax(), screen.Size.Y);
        EXPECT_GE(panel.Y, screen.SafeArea.Y);
        EXPECT_NEAR(panel.Center().X, screen.Size.X / 2, 0.1);
    }
}

TEST_P(PageWidgetTests, WalletCanBePressedOnEveryScreen) {
    std::vector<TruckWalletCurrency> pressed;
    Stage stage(
        [&](const Canvas& page) {
            PlayerWalletView::Draw(page, 1'234'567, 89, true);
            for (const auto currency : {TruckWalletCurrency::Coin, TruckWalletCurrency::Gem})
                if (PlayerWalletView::Button(page, currency)) pressed.push_back(currency);
        },
        GetParam());
    // The amount is shown without separators between the thousands.
    EXPECT_EQ(stage.Text("wallet.coin.value"), "1234567");
    // Presses the gem first although the callback asks for the coin first, so the recorded order
    // can only come from the presses.
    EXPECT_TRUE(stage.Press("wallet.gem"));
    EXPECT_TRUE(stage.Press("wallet.coin"));
    EXPECT_EQ(pressed, (std::vector{TruckWalletCurrency::Gem, TruckWalletCurrency::Coin}));
}

TEST(LoadingPageTests, PicturesHopOneAfterTheOther) {
    // Turns the position into a height above the resting place at Y = 1118, since Y grows
    // downwards.
    const auto height = [](int index, int elapsed) {
        return 1118 - LoadingPageView::IllustrationRect(index, elapsed).Y;
    };
    // A hop lasts 200 ms and is 31 units high in the middle. Each picture starts 100 ms after the
    // one before it: at 100 ms the first is at the top while the second still rests, and at 200 ms
    // the second is at the top.
    EXPECT_EQ(height(0, 0), 0);
    EXPECT_NEAR(height(0, 100), 31, 0.1);
    EXPECT_EQ(height(1, 100), 0);
    EXPECT_NEAR(height(0, 200), 0, 0.1);
    EXPECT_NEAR(height(1, 200), 31, 0.1);
    EXPECT_EQ(height(2, 500), 0);
    EXPECT_EQ(OperationLoadingView::RotationDegrees(750), 180);
}

TEST(LoadingPageTests, MissingPictureDoesNotHideTheRest) {
    const std::string pictures[] = {"load-c0", "no-such-picture", "load-f3"};
    // Declared before the stage, which gets a pointer to it, so that the list outlives the stage.
    std::vector<std::string> errors;
    Stage stage([&](const Canvas& page) { LoadingPageView::Draw(page, pictures, 0.5, 0); });
    stage.Errors = &errors;
    // The number in the id is the index in the list, counted from 0. The third picture keeps its 2
    // even though the second is missing.
    EXPECT_TRUE(stage.Shows("loading.2.load-f3"));
    EXPECT_TRUE(stage.Shows("loading.progress.fill"));
}

TEST(AssetWarmupTests, PicturesWithTheirOwnIdsAreLoadedAhead) {
    const std::string pictures[] = {"load-c0"};
    // Runs the drawing only to observe it. The loading page names its picture by a short id, yet
    // the result has to hold the full resource path, in the order of drawing.
    const auto paths = AssetWarmup::Rehearse([&](DrawObserver observe) {
        const auto screen = Canvas::OfScreen(std::move(observe));
        LoadingPageView::Draw(screen, pictures, 0.5, 0);
        screen.Art("Truck0/UI/btn-back", {0, 0, 200, 200});
    });
    EXPECT_EQ(paths, (std::vector<std::string>{"GlobalPages/Loading/load-c0", "Truck0/UI/btn-back"}));
}

TEST(CelebrationTests, ConfettiPoppersAppearInBothLowerCorners) {
    const Canvas screen({0, 0, 1920, 1080}, {0, 0, 1920, 1080});
    // The flag selects the left corner when true and the right one when false. Both functions
    // answer in the units of the canvas, so Map has to turn the result into pixels: the right
    // popper starts 300 pixels from the right edge and 400 from the lower one.
    const Rect right = screen.Map(CelebrationOverlayView::PopperRect(screen, false));
    EXPECT_NEAR(right.X, 1620, 0.01);
    EXPECT_NEAR(right.Y, 680, 0.01);
    const Vec2 left = CelebrationOverlayView::EmitterPoint(screen, true);
    EXPECT_NEAR(screen.Map({left.X, left.Y, 0, 0}).X, 167, 0.01);
    EXPECT_NEAR(screen.Map({left.X, left.Y, 0, 0}).Y, 770, 0.01);
}

TEST(GemExchangeTests, RepeatingAnExchangeMakesNoTapSound) {
    using namespace Core::Application;
    // The amounts of the policy and the intent agree: 12 × 50 = 600.
    const auto policy = std::make_shared<GemToCoinExchangePolicy>("sample", 50, std::string(64, '0'));
    const GemToCoinExchangePageSnapshot exchange{.State = GemToCoinExchangeWorkflowState::RetryRequired,
        .IsVisible = true,
        .Policy = policy,
        .PendingIntent = std::make_shared<GemToCoinExchangeIntent>("sample", 1, 12, policy, 600),
        .Issue = GemToCoinExchangeIssue::CommitResultUnknown};
    GemToCoinExchangeView view;
    auto pressed = GemToCoinExchangeAction::None;
    Stage stage([&](const Canvas& page) {
        const auto action = view.Draw(page, exchange, false);
        if (action != GemToCoinExchangeAction::None) pressed = action;
    });
    stage.Press("commerce.exchange.retry");
    EXPECT_EQ(pressed, GemToCoinExchangeAction::Retry);
    // Retry must be silent, while reload below makes the usual tap sound and raises the count to
    // 1.
    EXPECT_EQ(stage.Taps, 0) << "a successful exchange has its own sound";
    stage.Press("commerce.exchange.reload");
    EXPECT_EQ(stage.Taps, 1);
}

TEST(CurrencyPurchaseTests, RecognisesMessagesAboutMissingCoinsOrGems) {
    using namespace CurrencyPurchasePresentation;
    // Having exactly the price is enough for full opacity; one less gives 0.3.
    EXPECT_EQ(Alpha(5, 5), 1);
    EXPECT_EQ(Alpha(4, 5), 0.3f);
    EXPECT_TRUE(IsFundsMessage("Not enough gems."));
    // The check is case-sensitive.
    EXPECT_FALSE(IsFundsMessage("not enough gems."));
    EXPECT_FALSE(IsFundsMessage(""));
}

}  // namespace
}  // namespace Pelmora::Presentation
