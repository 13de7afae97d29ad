/*
 * Drives the whole burger screen with presses and simulated time, and checks what a player sees,
 * hears and is paid. A test fills a save, builds a stage on it and names controls such as grill.1
 * to act. Cues gathers sounds until it is cleared, so exact comparisons later in a run need it
 * emptied first. What is bought in one stage goes back to the save, and shows in the next stage
 * built on it.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck2.Engine/Gameplay/Truck2GameplayBinding.h"
#include "Pelmora.Truck2.Engine/Support/BurgerStage.h"

namespace Pelmora::Truck2::Engine {
namespace {

using Presentation::PelmoraSfxCue;

TEST(BurgerScreenTests, PurchasesChangeTheNextRun) {
    BurgerPlayerSave save;
    save.Give(1000);
    save.SetLevel(10);
    {
        // This stage has a scope of its own, so that it is gone before the save restarts and the
        // second run begins.
        BurgerStage stage(save);
        EXPECT_FALSE(stage.Shows("ingredient.addon0"));
        EXPECT_EQ(
            stage.Grill(), (std::vector<std::string>{"main-unlocked", "main-locked", "main-locked", "main-locked"}));
        stage.Press("grill.1");
        EXPECT_EQ(stage.Cues, std::vector{PelmoraSfxCue::TapForbid}) << "a locked part of the grill";
        stage.PlayToEnd();
        const auto coins = save.Wallet().CoinBalance;
        EXPECT_GT(coins, 1000);
        // The total is the gain of this run and not the balance: with 1040 coins at the end it
        // reads "Total: 40".
        EXPECT_EQ(stage.Text("settlement.total"), "Total: " + std::to_string(coins - 1000));

        ASSERT_TRUE(stage.Press("settlement.shop"));
        stage.Pass();
        for (const char* item : {"e0-0", "e2-0"}) {
            // Without this, the sound of the first purchase would also satisfy the wait for the
            // second.
            stage.Cues.clear();
            ASSERT_TRUE(stage.WaitFor("shop.shelf." + std::string(item)));
            stage.Press("shop.shelf." + std::string(item));
            ASSERT_TRUE(stage.Press("shop.purchase")) << item;
            ASSERT_TRUE(stage.WaitUntil([&] { return stage.Heard(PelmoraSfxCue::MoneySpend); })) << item;
            stage.Press("shop.close");
        }
        EXPECT_EQ(save.Items().size(), 2u);
        stage.Press("shop.back");
        stage.Pass();
        EXPECT_EQ(stage.Homeward, 1);
    }
    save.Restart();
    BurgerStage stage(save);
    EXPECT_EQ(stage.Grill()[1], "main-unlocked");
    EXPECT_TRUE(stage.Shows("ingredient.addon0"));
}

TEST(BurgerScreenTests, AFullyEquippedTruckEarnsThreeStars) {
    BurgerPlayerSave save;
    save.BuyEverything();
    BurgerStage stage(save);
    // The limit ends a run in which the player gets stuck, and the star check below then fails.
    for (int moves = 0; moves < 2000 && !stage.Shows("settlement.back"); ++moves) stage.Play(0.1);
    stage.Wait(1);
    EXPECT_TRUE(stage.Heard(PelmoraSfxCue::Star3)) << "somebody who plays well has three stars";
    // A new stage, because the first one already stands at its settlement.
    BurgerStage(save).PlayCarelessly();
}

TEST(BurgerScreenTests, EachKitchenActionPlaysItsSound) {
    BurgerPlayerSave save;
    save.BuyEverything();
    BurgerStage stage(save);
    const auto heard = [&](std::string_view control) {
        stage.Cues.clear();
        stage.Press(control);
        return stage.Cues;
    };
    using Cue = PelmoraSfxCue;
    using Cues = std::vector<Cue>;
    using Kitchen = Truck2GameplayBinding;
    EXPECT_EQ(heard("ingredient.main"), (Cues{Kitchen::Sizzle, Cue::TapGame}));
    EXPECT_EQ(heard("fryer.start"), (Cues{Kitchen::Frying, Cue::TapGame}));
    // The patty has just been put on, so it can't be taken yet.
    EXPECT_EQ(heard("grill.0"), Cues{Cue::TapForbid});
    EXPECT_EQ(heard("bun.1"), Cues{Cue::TapGame});
    stage.Cues.clear();
    // Patty and fries were both started, yet just one ding may sound in this time.
    stage.Wait(4.1);
    EXPECT_EQ(stage.Cues, Cues{Cue::Ding});
    stage.Wait(2);
    EXPECT_EQ(heard("ingredient.addon0"), (Cues{Kitchen::Melt, Cue::TapGame}));
    stage.Wait(1.1);
    stage.Press("grill.0");
    stage.Press("bun.1");
    stage.Cues.clear();
    stage.Press("hud.trash");
    EXPECT_TRUE(stage.Shows("Truck2/gameplay/trash-open"));
    EXPECT_FALSE(stage.Shows("assembly.submit"));
}

TEST(BurgerScreenTests, ADoubleClickServesOnePortionOfFries) {
    BurgerPlayerSave save;
    save.BuyEverything();
    BurgerStage stage(save);
    for (int portion = 0; portion < 3; ++portion) {
        stage.Press("fryer.start");
        stage.Wait(4.1);
    }
    ASSERT_TRUE(stage.Shows("fries.serve.2"));
    // Three portions become two. The quick second press on the same place is ignored, so places 0
    // and 1 stay filled. The quick press on place 1 counts, because it is another control, and
    // leaves one portion at place 0.
    stage.Press("fries.serve.0");
    stage.PressQuickly("fries.serve.0");
    EXPECT_TRUE(stage.Shows("fries.serve.1")) << "the next one has only come nearer";
    stage.PressQuickly("fries.serve.1");
    EXPECT_FALSE(stage.Shows("fries.serve.1")) << "whoever serves two quickly presses another";
}

}  // namespace
}  // namespace Pelmora::Truck2::Engine
