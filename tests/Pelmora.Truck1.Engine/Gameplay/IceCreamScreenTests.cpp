/*
 * Plays the ice-cream truck's screen from the outside: the tests press controls by id, let
 * simulated time pass, and compare the pictures, texts and sounds that result. Each test makes a
 * save first and then a stage on top of it, and purchases go into the save before the stage that
 * should show them is built. The stage offers two ways to play: single presses for exact
 * situations, and a simulated player for whole runs.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayBinding.h"
#include "Pelmora.Truck1.Engine/Support/IceCreamStage.h"

namespace Pelmora::Truck1::Engine {
namespace {

using Presentation::PelmoraSfxCue;

// The save outlives the first stage, so whatever the second stage shows must have come through the
// save. The inner block ends the first stage before the save restarts.
TEST(IceCreamScreenTests, APurchaseChangesTheNextRun) {
    IceCreamPlayerSave save;
    save.Give(1000);
    {
        IceCreamStage stage(save);
        EXPECT_FALSE(stage.Shows("main2"));
        stage.PlayToEnd();
        // The wallet began with 1000, so the surplus is what the run earned. With 1040 coins in
        // the wallet, the settlement has to read "Total: 40".
        const auto coins = save.Wallet().CoinBalance;
        EXPECT_GT(coins, 1000);
        EXPECT_EQ(stage.Text("settlement.total"), "Total: " + std::to_string(coins - 1000));
        EXPECT_TRUE(stage.Shows("Truck0/end-dialogue/icon-truck1"));
        EXPECT_EQ(save.Level(), 2);

        ASSERT_TRUE(stage.Press("settlement.shop"));
        stage.Pass();
        ASSERT_TRUE(stage.Press("shop.shelf.e0-0"));
        ASSERT_TRUE(stage.Press("shop.purchase"));
        // The purchase may reach the save some time after the press, so the test waits for it.
        // Without the wait, the stage could close before the item is stored.
        ASSERT_TRUE(stage.WaitUntil([&] { return !save.Items().empty(); }));
    }
    save.Restart();
    IceCreamStage stage(save);
    // The same picture was absent at the start of the first run, so it is the purchase that brings
    // it.
    EXPECT_TRUE(stage.Shows("main2")) << "a tub of vanilla";
    EXPECT_EQ(stage.Text("UI/data-level.value"), "2");
}

TEST(IceCreamScreenTests, AFullyEquippedTruckEarnsThreeStars) {
    IceCreamPlayerSave save;
    save.BuyEverything();
    IceCreamStage stage(save);
    // The limit of 2000 moves ends the loop even if the settlement never appears. The test then
    // fails at the star check instead of running forever.
    for (int moves = 0; moves < 2000 && !stage.Shows("settlement.back"); ++moves) stage.Play(0.1);
    // Leaves the settlement time to play the sound of the third star.
    stage.Wait(1.5);
    EXPECT_TRUE(stage.Heard(PelmoraSfxCue::Star3)) << "somebody who plays well has three stars";
    EXPECT_FALSE(stage.Heard(PelmoraSfxCue::Wrong));
}

TEST(IceCreamScreenTests, ASlowStartShowsALoadingMessage) {
    IceCreamPlayerSave save;
    IceCreamStage stage(save);
    stage.PlayToEnd();
    {
        using Core::Application::SaveGameTransactionGate::For;
        // While the test holds this lock, the next run cannot start.
        const auto lock = Platform::MainQueue::Await(For(*save.Player->Repository).Enter());
        stage.Press("settlement.next");
        stage.Wait(0.6);
        EXPECT_EQ(stage.Text("travel.loading.text"), "Loading Ice Cream Truck");
    }
    // The lock was released at the end of the block above, so the next run can start now. The
    // condition itself moves time on by 0.1 at each check, until the message is gone.
    EXPECT_TRUE(stage.WaitUntil([&] {
        stage.Wait(0.1);
        return !stage.Shows("travel.loading.text");
    }));
}

TEST(IceCreamScreenTests, WhereTubsOverlapTheVisibleOneGetsThePress) {
    IceCreamPlayerSave save;
    save.BuyEverything();
    IceCreamStage stage(save);
    // Takes a point in the coordinates of the canvas and maps it to the screen, so the numbers
    // below don't depend on the screen's size.
    const auto tap = [&](float x, float y) {
        stage.Tap(Presentation::Canvas::OfScreen().Map({x, y, 0, 0}).Position());
    };
    // Counts the scoops of one flavor in the whole drawing. Customers' orders use pictures from
    // the same folder, so the count means the player's bowl only while no order shows that flavor.
    const auto scoops = [&](std::string_view flavor) {
        return std::ranges::count(stage.Drawn(), "Truck1/gameplay/maindish/" + std::string(flavor) + "-1",
            &Presentation::GameplayDrawObservation::Id);
    };
    // A scoop needs a bowl to go into; without one, the tubs refuse the press.
    stage.Press("bowl1");
    // At the next four points, the pictures of two slanted tubs overlap.
    tap(830, 1440);
    EXPECT_EQ(scoops("main0"), 1);
    tap(800, 1600);
    EXPECT_EQ(scoops("main2"), 1);
    // The two earlier taps gave one scoop of each flavor. A sum that is still 2 shows that this
    // tap added neither.
    tap(840, 1420);
    EXPECT_EQ(scoops("main0") + scoops("main2"), 2) << "the gap between them is no tub";
    tap(690, 1660);
    EXPECT_EQ(scoops("main1"), 1);
    // The bowl leaves the counter only if this press reaches the dish rather than a tub beside it.
    tap(1950, 1890);
    EXPECT_FALSE(stage.Shows("assembly/submit")) << "the front of the plate belongs to the dish";

    // Where the lever and a finished soft serve overlap, a press serves the soft serve.
    stage.Press("maker.0/start");
    // With everything bought, a wait of 3.3 is enough for a cone; the tests without purchases wait
    // 4.3.
    stage.Wait(3.3);
    stage.Press("softserve0/start");
    stage.Wait(4.1);
    ASSERT_TRUE(stage.Shows("Truck1/gameplay/smalldish/softserve/softserve0-12"));
    tap(3200, 1650);
    EXPECT_FALSE(stage.Shows("Truck1/gameplay/smalldish/softserve/softserve0-12"));
}

TEST(IceCreamScreenTests, EachKitchenActionPlaysItsSound) {
    IceCreamPlayerSave save;
    IceCreamStage stage(save);
    // Clears the earlier sounds first, so the result holds just those of this press, in the order
    // in which they were played.
    const auto heard = [&](std::string_view control) {
        stage.Cues.clear();
        stage.Press(control);
        return stage.Cues;
    };
    using Cue = PelmoraSfxCue;
    using Kitchen = Truck1GameplayBinding;
    using Cues = std::vector<Cue>;
    EXPECT_EQ(heard("maker.0/start"), (Cues{Cue::TapGame, Kitchen::SlowCone}));
    // Refused because there is no bowl yet. The same press succeeds two lines below, once a bowl
    // stands on the counter.
    EXPECT_EQ(heard("main0"), Cues{Cue::TapForbid});
    EXPECT_EQ(heard("bowl0"), Cues{Cue::TapGame});
    EXPECT_EQ(heard("main0"), (Cues{Cue::TapGame, Kitchen::Scoop}));
    EXPECT_EQ(heard("assembly/submit"), (Cues{Cue::Wrong, Cue::TapGame})) << "nobody is there yet";
    EXPECT_TRUE(stage.Shows("Truck1/gameplay/trash-open"));
    // The cone maker was started by the first press of this test. Soft serve needs its cone, so
    // the lever is tried only after this wait.
    stage.Wait(4.3);
    EXPECT_EQ(heard("softserve0/start"), (Cues{Cue::TapGame, Kitchen::Softserve}));
}

TEST(IceCreamScreenTests, TheTrashEmptiesTheBowlBeforeTheCone) {
    IceCreamPlayerSave save;
    IceCreamStage stage(save);
    // The control for serving a dish is shown only while a bowl is on the counter, so it stands
    // for the bowl.
    const auto hasBowl = [&] { return stage.Shows("assembly/submit"); };
    const auto hasCone = [&] { return stage.Shows("Truck1/gameplay/smalldish/softserve/softserve0-12"); };
    stage.Press("maker.0/start");
    stage.Wait(4.3);
    stage.Press("softserve0/start");
    stage.Wait(4.1);
    stage.Press("bowl0");
    ASSERT_TRUE(hasBowl() && hasCone());
    stage.Press("hud.trash");
    EXPECT_TRUE(!hasBowl() && hasCone());
    stage.Press("hud.trash");
    EXPECT_FALSE(hasCone());
    stage.Cues.clear();
    stage.Press("hud.trash");
    EXPECT_EQ(stage.Cues, std::vector{PelmoraSfxCue::TapGame}) << "an empty truck has nothing to throw away";
}

TEST(IceCreamScreenTests, ADoubleClickWastesNoConeOrSoftserve) {
    IceCreamPlayerSave save;
    save.BuyEverything();
    IceCreamStage stage(save);
    const auto count = [&](std::string_view picture) {
        return std::ranges::count(
            stage.Drawn(), "Truck1/gameplay/" + std::string(picture), &Presentation::GameplayDrawObservation::Id);
    };
    // Two cones are made because the soft serve uses one. The other stays on the stack and shows
    // later whether a lever was pulled by mistake.
    stage.Press("maker.0/start");
    stage.Press("maker.1/start");
    stage.Wait(3.3);
    stage.Press("softserve0/start");
    stage.Wait(4.1);
    ASSERT_EQ(count("smalldish/softserve/softserve0-12"), 1);
    ASSERT_EQ(count("smalldish/stacked-cone1"), 1);

    stage.Press("bowl1");
    for (int scoop = 0; scoop < 3; ++scoop) stage.PressQuickly("main0");
    EXPECT_EQ(count("maindish/main0-1"), 3) << "three quick scoops are three";
    stage.Press("hud.trash");
    // A slower second press would throw away the soft serve, as in the test above. A quick one
    // counts as part of the same double click and is ignored.
    stage.PressQuickly("hud.trash");
    EXPECT_FALSE(stage.Shows("assembly/submit"));
    EXPECT_EQ(count("smalldish/softserve/softserve0-12"), 1) << "the cone was not meant";

    // The first press at `top` serves the soft serve. Behind it is the lever that fills the next cone: the lever must
    // ignore the second press of a double click.
    const auto top =
        stage.MiddleOf("softserve0/submit") - Platform::Vec2{0, 0.4f * stage.Find("softserve0/submit")->Rect.Height};
    // Separates the next tap from the presses before it, so that it is not taken for the second
    // half of a double click.
    Platform::Gui::Advance(1);
    stage.Tap(top);
    EXPECT_EQ(count("smalldish/softserve/softserve0-12"), 0);
    Platform::Gui::Advance(0.2);
    stage.Tap(top);
    EXPECT_EQ(count("smalldish/stacked-cone1"), 1) << "no other cone is used up";
    // Now 0.6 has passed since the tap that served the soft serve, so this tap counts as a new one
    // and the lever takes the last cone.
    Platform::Gui::Advance(0.4);
    stage.Tap(top);
    EXPECT_EQ(count("smalldish/stacked-cone1"), 0);
}

}  // namespace
}  // namespace Pelmora::Truck1::Engine
