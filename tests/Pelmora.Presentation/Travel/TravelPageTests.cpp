/*
 * Drives the travel page through a stage that stands in for the screen: a press makes the page
 * draw, the draw may return an action, and the fixture notes it as a string. The tests change the
 * snapshot between presses, because the page takes from it what it may offer, and then compare the
 * list of actions.
 */
#include <gtest/gtest.h>

#include "Pelmora.Presentation/Support/Stage.h"
#include "Pelmora.Presentation/Travel/TravelPageView.h"

namespace Pelmora::Presentation {
namespace {

class TravelPageTests : public testing::Test {
protected:
    TravelPageTests() {
        const auto& locations = Core::Domain::TravelCatalog::Newest()->Locations();
        travel.Cards = {{.Location = locations[0], .Unlocked = true, .Current = true, .VisitDays = 1},
            {.Location = locations[1], .HasEligibleTruck = true}};
    }

    // The view takes this clock when it is built, so the clock must be declared before it.
    StageClock clock;
    TravelPageSnapshot travel{.Coins = 7'999};
    TravelPageView view{clock};
    std::vector<std::string> actions;
    Stage stage{[this](const Canvas& page) {
        const auto action = view.Draw(page, travel);
        // Indexed by the action's kind, so the order must match the enum. Names without a trailing
        // space run into the location index, as in "retry1".
        constexpr const char* Names[] = {"", "back", "calendar ", "visit ", "unlock ", "retry", "exchange"};
        if (action.Kind != TravelPageAction::None)
            actions.push_back(Names[action.Kind] + std::to_string(action.LocationIndex));
    }};
};

using Actions = std::vector<std::string>;

TEST_F(TravelPageTests, OffersVisitsOnlyToOtherUnlockedLocations) {
    EXPECT_FALSE(stage.Shows("travel.location0.visit")) << "the truck is there";
    EXPECT_EQ(stage.Text("travel.location0.days"), "1");
    EXPECT_FALSE(stage.Shows("travel.location1.days"));
    // A locked location still opens its calendar.
    stage.Press("travel.location1.preview");
    travel.Cards[0].Current = false;
    stage.Press("travel.location0.visit");
    // With CanAct off, neither the visit button nor the back button adds an action, so the list
    // keeps its two entries.
    travel.CanAct = false;
    stage.Press("travel.location0.visit");
    stage.Press("travel.back");
    EXPECT_EQ(actions, (Actions{"calendar 1", "visit 0"}));
}

TEST_F(TravelPageTests, UnlockingALocationNeedsATruckWithStars) {
    ASSERT_TRUE(stage.Press("travel.location1.unlock"));
    EXPECT_EQ(stage.Text("travel.unlock.title"), "Unlock Woodland");
    EXPECT_EQ(stage.Text("travel.unlock.requirement"), "Unlock requirements:\nGet any Pelmora to 5 stars.");
    clock.Milliseconds += 300;
    stage.Press("travel.unlock.purchase");
    stage.Press("wallet.coin");
    EXPECT_EQ(actions, (Actions{"unlock 1", "exchange0"})) << "whoever lacks coins finds some";

    // The popup is still open. It now explains the refusal instead of reporting an action.
    travel.Cards[1].HasEligibleTruck = false;
    stage.Press("travel.unlock.purchase");
    EXPECT_EQ(actions.size(), 2u);
    EXPECT_EQ(stage.Text("travel.unlock.feedback"), "The unlock requirement is not met.");
    // The result of the purchase is unknown: the player can only try again.
    travel.CanAct = false;
    travel.CanRetry = true;
    // Closing has no effect in this state: the popup is still there for the next press, which now
    // reports a retry instead of an unlock.
    stage.Press("travel.unlock.close");
    stage.Press("travel.unlock.purchase");
    EXPECT_EQ(actions.back(), "retry1");
}

}  // namespace
}  // namespace Pelmora::Presentation
