/*
 * Drives the page of trucks through a stage that taps, drags, scrolls and paints it. The fixture
 * turns the actions returned by the page into strings, while the tests edit the snapshot or the
 * clock between inputs. The page only asks for a purchase; the tests then play the answer by
 * calling the popup directly.
 */
#include <gtest/gtest.h>

#include "Pelmora.Presentation/Support/Stage.h"
#include "Pelmora.Presentation/Trucks/TrucksPageView.h"

namespace Pelmora::Presentation {
namespace {

class TrucksPageTests : public testing::Test {
protected:
    // Makes one truck of each kind: truck0 is owned and current, truck1 is owned, and truck2 is
    // for sale.
    TrucksPageTests() {
        for (int index = 0; index < 3; ++index)
            trucks.Cards.push_back({.Truck = Truck("truck" + std::to_string(index)),
                .PicturePath = "Shared/Trucks/icon-truck0",
                .Owned = index < 2,
                .Current = index == 0});
    }

    // The price is one coin more than the 19,999 in the snapshot, so a reported purchase shows
    // that the page does not hold it back for lack of money.
    static Core::Domain::TruckRegistration Truck(const std::string& id) {
        return {.TruckId = id,
            .DisplayName = "Soup",
            .UnlockDescription = "Soup for everybody",
            .UnlockPrices = {{Core::Domain::TruckWalletCurrency::Coin, 20'000}}};
    }

    StageClock clock;
    TrucksPageSnapshot trucks{.Coins = 19'999};
    TrucksPageView view{clock};
    std::vector<std::string> actions;
    Stage stage{[this](const Canvas& page) {
        const auto action = view.Draw(page, trucks);
        // Indexed by the action's kind, so the order must match the enum.
        constexpr const char* Names[] = {"", "back", "select ", "unlock ", "exchange"};
        if (action.Kind != TrucksPageAction::None) actions.push_back(Names[action.Kind] + action.TruckId);
    }};
};

using Actions = std::vector<std::string>;

TEST_F(TrucksPageTests, OwnedTruckIsSelectedByATapNotByADrag) {
    EXPECT_FALSE(stage.Shows("trucks.select.truck0")) << "it is the current one";
    const Vec2 card = stage.Area("trucks.select.truck1").Center();
    // Moving by 13 scrolls the row and selects nothing, while the later move by 10 still counts as
    // a tap. That one starts at the old centre, which must still lie on the card after the row has
    // shifted.
    stage.Drag(card, card + Vec2{-13, 0});
    EXPECT_EQ(actions, Actions{});
    EXPECT_NEAR(stage.Area("trucks.select.truck1").Center().X, card.X - 13, 0.01) << "the row has moved";
    stage.Drag(card, card + Vec2{10, 0});
    EXPECT_EQ(actions, Actions{"select truck1"});
}

TEST_F(TrucksPageTests, StarsAreCentredBelowTheName) {
    const float name = stage.Area("trucks.title.truck0").Center().X;
    const auto& drawn = stage.Paint();
    // The first grey star and the four items painted after it are taken as the stars of truck0, so
    // this depends on the five being painted one after another.
    const auto firstStar = std::ranges::find(drawn, "Shared/UI/star-grey", &GameplayDrawObservation::Id);
    // Index 4 is read below, so five items must be left.
    ASSERT_GE(drawn.end() - firstStar, 5);
    // Halfway between the left edge of the first star and the right edge of the fifth.
    const float stars = (Stage::OnScreen(firstStar[0]).X + Stage::OnScreen(firstStar[4]).XMax()) / 2;
    EXPECT_NEAR(stars, name, 1);
}

TEST_F(TrucksPageTests, RowScrollsNoFurtherThanTheLastCard) {
    // Scrolls much further than the row is long, so that its limit stops it. The rightmost card
    // frame must then end at the right edge of the monitor.
    stage.Wheel({900, 500}, 100);
    const auto frames = stage.Paint();
    float right = 0;
    for (const auto& drawn : frames)
        if (drawn.Id == "Shared/Trucks/linebox") right = std::max(right, Stage::OnScreen(drawn).XMax());
    EXPECT_NEAR(right, Monitor.Size.X, 0.1);
}

TEST_F(TrucksPageTests, LockedTruckIsBoughtInAPopup) {
    trucks.Cards[2].Interactive = false;
    EXPECT_FALSE(stage.Shows("trucks.unlock.truck2")) << "nobody can drive it yet";
    trucks.Cards[2].Interactive = true;
    ASSERT_TRUE(stage.Press("trucks.unlock.truck2"));
    EXPECT_EQ(stage.Text("trucks.unlock.title"), "Unlock Soup Truck");
    EXPECT_EQ(stage.Text("trucks.unlock.price"), "20000");
    clock.Milliseconds += 300;

    stage.Press("trucks.back");
    stage.Tap({750, 230});  // truck1's card, outside the popup
    EXPECT_EQ(actions, Actions{}) << "the popup covers the page";
    // The presses before this have counted taps, so the counter starts again for the purchase
    // alone.
    stage.Taps = 0;
    stage.Press("trucks.unlock.purchase");
    EXPECT_EQ(actions, Actions{"unlock truck2"}) << "the ledger says whether the money is enough";
    EXPECT_EQ(stage.Taps, 0) << "a purchase has its own sound";

    // A refusal leaves the popup open with its reason.
    view.Popup().ShowRefused("Try again.");
    EXPECT_EQ(stage.Text("trucks.unlock.feedback"), "Try again.");
    // Once the purchase is shown, a refusal that arrives later no longer changes the popup.
    view.Popup().ShowPurchased();
    view.Popup().ShowRefused("too late");
    EXPECT_TRUE(stage.Shows("trucks.unlock.purchased"));
    EXPECT_FALSE(stage.Shows("trucks.unlock.purchase"));
    // Moving the clock draws nothing by itself. The paint lets the page see the new time, at which
    // the popup closes without a press.
    clock.Milliseconds += 1000;
    stage.Paint();
    EXPECT_FALSE(view.Popup().IsOpen());
}

TEST_F(TrucksPageTests, PopupCannotBeClosedDuringAPurchase) {
    view.Popup().Open("truck2");
    // While this is off, the close button does nothing. The same press works as soon as it is on
    // again.
    trucks.CanClose = false;
    stage.Press("trucks.unlock.close");
    EXPECT_TRUE(view.Popup().IsOpen());
    trucks.CanClose = true;
    stage.Press("trucks.unlock.close");
    EXPECT_FALSE(view.Popup().IsOpen());
}

}  // namespace
}  // namespace Pelmora::Presentation
