/*
 * Plays runs of the ramen truck through its screen and compares what the player sees, hears and
 * keeps. A test builds a RamenPlayerSave first and then a RamenStage on it. Presses, taps and
 * waits drive the stage; the checks read its texts, drawn pictures and sound cues, and ask the
 * save for wallet, level and items. The save outlives the stage, so a test can drop a stage and
 * look at what remains. Disk errors are made with save.Disk->Works, and Errors.emplace() comes
 * before the disk is switched off.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck0.Engine/Gameplay/Truck0SoundEffectCoordinator.h"
#include "Pelmora.Truck0.Engine/Support/RamenStage.h"

namespace Pelmora::Truck0::Engine {
namespace {

using Platform::MainQueue::Await;
using Presentation::PelmoraSfxCue;

// Names the second constructor argument of RamenStage, which is false by default.
constexpr bool InShop = true;

TEST(RamenScreenTests, EarningsPurchasesAndLevelSurviveARestart) {
    RamenPlayerSave save;
    save.Give(1000);
    {
        RamenStage stage(save);
        stage.PlayToEnd();
        const auto coins = save.Wallet().CoinBalance;
        // The settlement shows what this run earned, not the balance: with 1040 coins in the
        // wallet it must say "Total: 40".
        EXPECT_EQ(stage.Text("settlement.total"), "Total: " + std::to_string(coins - 1000));
        EXPECT_GT(coins, 1000);
        EXPECT_EQ(save.Level(), 2);

        ASSERT_TRUE(stage.Press("settlement.next"));
        // Each try lets a tenth of a second pass, much less than a second of the clock, so the
        // exact text "1:59" is not jumped over. Reaching it proves that the second run started and
        // its clock runs.
        EXPECT_TRUE(stage.WaitUntil([&] {
            stage.Wait(0.1);
            return stage.Text("UI/data-time.value") == "1:59";
        }));
        EXPECT_EQ(stage.Text("UI/data-level.value"), "2");
        // The money display starts from zero in each run, although the wallet already holds the
        // gift and the first earnings.
        EXPECT_EQ(stage.Text("UI/data-money.value"), "0");
        stage.PlayToEnd();
        ASSERT_TRUE(stage.Press("settlement.shop"));
        stage.Pass();
        // Taken after the second run, so that its earnings cannot hide the price in the comparison
        // below.
        const auto before = save.Wallet();
        ASSERT_TRUE(stage.Press("shop.shelf.e0-0"));
        ASSERT_TRUE(stage.Press("shop.purchase"));
        // The sound of spending marks the end of the purchase; items and wallet are read only
        // after it.
        ASSERT_TRUE(stage.WaitUntil([&] { return stage.Heard(PelmoraSfxCue::MoneySpend); }));
        EXPECT_EQ(save.Items(), std::vector<std::string>{"e0-0"});
        EXPECT_LT(save.Wallet().CoinBalance, before.CoinBalance);
        stage.Press("shop.close");
        stage.Press("shop.back");
        stage.Pass();
        EXPECT_EQ(stage.Homeward, 1);
    }
    // The inner block has ended, so the first stage is gone and these values come from the save
    // alone. The new stage must show the same after Restart().
    const auto wallet = save.Wallet();
    const int level = save.Level();
    save.Restart();
    RamenStage stage(save);
    EXPECT_EQ(stage.Text("UI/data-level.value"), std::to_string(level));
    EXPECT_EQ(save.Wallet().CoinBalance, wallet.CoinBalance);
    EXPECT_TRUE(stage.Press("bowl.bowl1")) << "what was bought";
    EXPECT_TRUE(stage.Shows("Truck0/gameplay/maindish/bowl1-0"));
}

TEST(RamenScreenTests, WherePotsOverlapTheVisibleOneGetsThePress) {
    RamenPlayerSave save;
    save.BuyEverything();
    save.SetLevel(5);
    RamenStage stage(save);
    // Starts all four pots, which exist because everything was bought. They must all be boiling
    // before the overlap can be tested.
    for (const char* pot : {"noodle.station-0", "noodle.station-1", "noodle.station-2", "noodle.station-3"})
        stage.Press(pot);
    // Counts pictures whose whole id equals `art`, so "pot2" does not include pictures with a
    // longer name.
    const auto count = [&](std::string_view art) {
        return std::ranges::count(stage.Drawn(), art, &Presentation::GameplayDrawObservation::Id);
    };
    EXPECT_EQ(count("Truck0/gameplay/main0/pot1-0"), 4) << "pots in two rows overlap";
    // Long enough for all four pots to finish, which changes their picture from "pot1-0" to
    // "pot2".
    stage.Wait(6.2);
    stage.Press("bowl.bowl1");
    // The strainer above a pot in the front row covers a pot in the back row.
    const auto strainer = Presentation::Canvas::OfScreen().Map({269 + 180, 1355 + 120, 0, 0}).Position();
    // Takes the noodles out of the front pot, so the number of finished pots falls from four to
    // three.
    stage.Tap(strainer);
    EXPECT_EQ(count("Truck0/gameplay/main0/pot2"), 3);
    // The same point again. If the press fell through to the back pot, the count would drop to
    // two.
    stage.Tap(strainer);
    EXPECT_EQ(count("Truck0/gameplay/main0/pot2"), 3) << "the pot behind it is not meant";
    stage.Press("hud.trash");
    EXPECT_TRUE(stage.Shows("Truck0/gameplay/trash-open"));
    EXPECT_FALSE(stage.Shows("Truck0/gameplay/maindish/main0"));
}

TEST(RamenScreenTests, EachKitchenActionPlaysItsSound) {
    RamenPlayerSave save;
    RamenStage stage(save);
    // Clears the cues before the press, so the result holds just the sounds of that one press, in
    // their order.
    const auto heard = [&](std::string_view control) {
        stage.Cues.clear();
        stage.Press(control);
        return stage.Cues;
    };
    using Cue = PelmoraSfxCue;
    using Kitchen = Truck0SoundEffectCoordinator;
    using Cues = std::vector<Cue>;
    // The parentheses around a list with two cues are needed: the macro would otherwise split its
    // arguments at the comma between the braces.
    EXPECT_EQ(heard("noodle.station-0"), (Cues{Cue::TapGame, Kitchen::Boil}));
    // The pot is already boiling, so the press is refused and must not play the boiling sound
    // again.
    EXPECT_EQ(heard("noodle.station-0"), Cues{Cue::TapForbid});
    EXPECT_EQ(heard("tea.machine"), (Cues{Cue::TapGame, Kitchen::Tea}));
    EXPECT_EQ(heard("bowl.bowl0"), Cues{Cue::TapGame});
    EXPECT_EQ(heard("broth"), Cues{Kitchen::Soup});
    // The bell comes from the passing of time and not from a press, so `heard` cannot be used and
    // the cues are cleared by hand.
    stage.Cues.clear();
    stage.Wait(6.1);
    EXPECT_EQ(stage.Cues, Cues{Cue::Ding});
    // Works because the bowl and the broth were put in place above and the noodles are done now.
    EXPECT_EQ(heard("noodle.station-0"), Cues{Kitchen::Noodle});
    EXPECT_EQ(heard("hud.pause"), Cues{Cue::TapUi});
}

TEST(RamenScreenTests, TheClockStopsWhilePausedOrInTheBackground) {
    RamenPlayerSave save;
    RamenStage stage(save);
    // Each call lets two seconds pass before it reads the clock. A running clock therefore drops
    // by two between calls, and a stopped one repeats its text.
    const auto clock = [&] {
        stage.Wait(2);
        return stage.Text("UI/data-time.value");
    };
    EXPECT_EQ(clock(), "1:58");

    stage.Press("hud.pause");
    EXPECT_EQ(clock(), "1:58");
    stage.Press("noodle.station-0");
    EXPECT_FALSE(stage.Shows("Truck0/gameplay/main0/pot1-0")) << "the kitchen is covered";
    stage.Press("hud.back");
    ASSERT_TRUE(stage.Shows("return.confirm"));
    // While the question is open, the pause button must neither close it nor put the pause dialog
    // in its place.
    stage.Press("hud.pause");
    EXPECT_TRUE(stage.Shows("return.confirm"));
    EXPECT_FALSE(stage.Shows("pause.resume"));
    // Closing the question leads back to the paused game, so the clock still stands until
    // "pause.resume" is pressed.
    stage.Press("return.close");
    EXPECT_EQ(clock(), "1:58") << "it was paused before the question";
    stage.Press("pause.resume");
    EXPECT_EQ(clock(), "1:56");

    // Leaves the window for some seconds, then returns with a click at the place of the resume
    // button, as a player does who clicks the window to bring it back.
    const auto useAnotherWindow = [&](double seconds) {
        stage.SetFocus(false);
        stage.Wait(seconds);
        stage.SetFocus(true);
        stage.Tap(stage.MiddleOf("pause.resume"));
    };
    // After 0.2 seconds the click is ignored and the game stays paused, which is why an explicit
    // resume follows. After two seconds, further down, the same click resumes.
    useAnotherWindow(0.2);
    EXPECT_EQ(clock(), "1:56") << "nobody has seen the dialog yet";
    stage.Press("pause.resume");
    EXPECT_EQ(clock(), "1:54");
    useAnotherWindow(2);
    EXPECT_EQ(clock(), "1:52") << "the dialog was in view, so the click that brings the window back counts";

    stage.Pass(120);  // the computer sleeps
    // A run lasts 120 seconds, so counting the sleep would have ended it. The game is paused
    // instead and keeps its 1:52.
    EXPECT_EQ(clock(), "1:52");
    stage.Press("pause.resume");
    EXPECT_EQ(clock(), "1:50");

    stage.Press("hud.back");
    stage.Press("return.confirm");
    stage.Pass();
    EXPECT_EQ(stage.Homeward, 1);
}

TEST(RamenScreenTests, ADoublePressOfEscapeTogglesThePauseOnce) {
    RamenPlayerSave save;
    RamenStage stage(save);
    // For both gaps the first pair of presses must open the pause dialog and the second pair must
    // close it.
    for (const double gap : {0.1, 0.0})  // seconds between the two presses; 0: in one frame
        for (const bool pauses : {true, false}) {
            // Keeps the pairs apart, so that the first press of a pair is not taken for a
            // repetition of the pair before.
            stage.Wait(1);
            for (int press = 0; press < 2; ++press) {
                // If both presses counted, the second would undo the first, and the dialog would
                // be missing in the round that expects it.
                stage.Escape();
                stage.Wait(gap);
            }
            stage.Paint();
            EXPECT_EQ(stage.Shows("pause.resume"), pauses);
        }
}

TEST(RamenScreenTests, TheTutorialHandPointsToTheNextStep) {
    RamenPlayerSave save;
    RamenStage stage(save);
    // The hand is drawn as one of two pictures, so either is accepted. A point 10 units inside its
    // corner must lie in the control's hit area. The control needs such an area whenever a hand is
    // drawn, because the result of that Find is used without a check.
    const auto isHandOn = [&](std::string_view control) {
        const auto* hand = stage.Find(stage.Shows("Shared/UI/hand0") ? "Shared/UI/hand0" : "Shared/UI/hand1");
        return hand && stage.Find(control, "hit")->Rect.Contains(hand->Rect.Position() + Platform::Vec2{10, 10});
    };
    EXPECT_TRUE(isHandOn("noodle.station-0"));
    stage.Press("noodle.station-0");
    EXPECT_TRUE(isHandOn("bowl.bowl0"));
    stage.Press("bowl.bowl0");
    EXPECT_TRUE(isHandOn("broth"));
    // Throwing the bowl away takes the tutorial back by one step, from the broth to the bowl.
    stage.Press("hud.trash");
    EXPECT_TRUE(isHandOn("bowl.bowl0")) << "nothing can be poured without a bowl";
    stage.Press("bowl.bowl0");
    EXPECT_TRUE(isHandOn("broth"));
    stage.Press("hud.pause");
    EXPECT_FALSE(isHandOn("broth"));
    stage.Press("pause.resume");

    stage.Press("broth");
    stage.Wait(6.1);
    stage.Press("noodle.station-0");
    const auto hasRamen = [&] { return stage.Shows("Truck0/gameplay/maindish/main0"); };
    EXPECT_FALSE(isHandOn("assembly.plate")) << "nobody has ordered yet";
    // With no order to match, the press must leave the finished ramen where it is. The same press
    // succeeds after the five seconds below, when a guest has ordered.
    stage.Press("assembly.plate");
    EXPECT_TRUE(hasRamen()) << "it waits for a guest";
    stage.Wait(5);
    EXPECT_TRUE(isHandOn("assembly.plate"));
    stage.Press("assembly.plate");
    EXPECT_EQ(stage.Text("UI/data-money.value"), "3");
}

TEST(RamenScreenTests, TapsMeantForTheKitchenDoNotCloseTheSettlement) {
    RamenPlayerSave save;
    RamenStage stage(save);
    // Taps the kitchen in a position that the settlement covers later.
    const auto tap = [&] {
        stage.Wait(0.25);
        stage.Tap(Presentation::Canvas::OfScreen().Map({2010, 1745, 0, 0}).Position());
    };
    while (!stage.Shows("settlement.next")) tap();
    // Twenty more taps, 0.25 seconds apart, go on for five seconds after the settlement has
    // appeared.
    for (int taps = 0; taps < 20; ++taps) tap();
    EXPECT_TRUE(stage.Shows("settlement.next"));
}

// When the disk fails

TEST(RamenScreenTests, SavingTheEarningsCanBeRetriedAfterADiskError) {
    RamenPlayerSave save;
    RamenStage stage(save);
    stage.Errors.emplace();
    save.Disk->Works = false;
    stage.PlayToEnd();
    ASSERT_TRUE(stage.Shows("settlement.retry-save"));
    stage.Press("settlement.retry-save");
    stage.Pass();
    EXPECT_TRUE(stage.WaitFor("settlement.retry-save")) << "the dialog comes again with the answer";
    // The level counts as complete only when it is saved, so the sound must wait for a successful
    // retry.
    EXPECT_FALSE(stage.Heard(PelmoraSfxCue::LevelComplete));
    stage.Wait(1.5);

    stage.Press("settlement.back");
    ASSERT_TRUE(stage.Shows("return.confirm")) << "leaving would lose them";
    stage.Press("return.close");
    EXPECT_EQ(stage.Homeward, 0);

    save.Disk->Works = true;
    // A working disk alone saves nothing: the level stays 1 until the retry button is pressed.
    EXPECT_EQ(save.Level(), 1);
    stage.Press("settlement.retry-save");
    ASSERT_TRUE(stage.WaitFor("settlement.next"));
    EXPECT_TRUE(stage.Heard(PelmoraSfxCue::LevelComplete));
    // This save began without a gift, so the total must equal the whole balance. Failed tries that
    // were paid as well would make the balance larger.
    EXPECT_EQ(stage.Text("settlement.total"), "Total: " + std::to_string(save.Wallet().CoinBalance));
    EXPECT_EQ(save.Level(), 2);
}

TEST(RamenScreenTests, EarningsGoToTheSaveThatReplacedTheOldOne) {
    // A second player's save with 70 coins, prepared in a folder of its own.
    const Integrations::SaveFolder other;
    Await(Await(Bootstrap::PlayerServices::CreateAsync(other.Folder))
            ->Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Coin, 70, "test-gift"));
    RamenPlayerSave save;
    RamenStage stage(save);
    // One move gets the run going, so the file is replaced in the middle of it.
    stage.Play();
    // Replaces the save file by that of another player.
    save.Folder.Put(save.Folder.Store->PrimaryPath(), other.Primary().c_str());
    stage.PlayToEnd();
    ASSERT_TRUE(stage.Shows("settlement.next"));
    // The 70 coins must survive and the earnings be added to them: if the run earns 30, the wallet
    // holds 100 and the total says 30.
    EXPECT_EQ(stage.Text("settlement.total"), "Total: " + std::to_string(save.Wallet().CoinBalance - 70));
    EXPECT_EQ(save.Level(), 2);
}

TEST(RamenScreenTests, ARunThatCannotStartCanBeRetriedOrLeft) {
    RamenPlayerSave save;
    RamenStage stage(save);
    // The first run ends and is saved while the disk still works, so the error hits only the start
    // of the next run.
    stage.PlayToEnd();
    stage.Errors.emplace();
    save.Disk->Works = false;
    stage.Press("settlement.next");
    ASSERT_TRUE(stage.WaitFor("travel.retry"));
    EXPECT_TRUE(stage.Shows("travel.back"));
    save.Disk->Works = true;
    stage.Press("travel.retry");
    EXPECT_TRUE(stage.WaitUntil([&] {
        stage.Wait(0.1);
        return stage.Text("UI/data-time.value") == "1:58";
    }));
}

TEST(RamenScreenTests, APurchaseCanBeRetriedAfterADiskError) {
    RamenPlayerSave save;
    save.Give(1000);
    RamenStage stage(save, InShop);
    stage.Press("shop.shelf.e0-0");
    stage.Errors.emplace();
    save.Disk->Works = false;
    stage.Press("shop.purchase");
    ASSERT_TRUE(stage.WaitUntil([&] { return !stage.Messages.empty(); }));
    EXPECT_EQ(stage.Messages, std::vector<std::string>{"truck2.runtime.retry-purchase"});
    save.Disk->Works = true;
    // The item is still selected after the error, so pressing the purchase button again is enough.
    stage.Press("shop.purchase");
    ASSERT_TRUE(stage.WaitUntil([&] { return stage.Heard(PelmoraSfxCue::MoneySpend); }));
    EXPECT_EQ(save.Items(), std::vector<std::string>{"e0-0"});
    stage.Press("shop.close");
    stage.Press("shop.back");
    stage.Pass();
    EXPECT_EQ(stage.Homeward, 1);
}

TEST(RamenScreenTests, AnUnaffordablePurchaseShowsAMessage) {
    RamenPlayerSave save;
    RamenStage stage(save, InShop);
    stage.Press("shop.shelf.e0-0");
    stage.Press("shop.purchase");
    ASSERT_TRUE(stage.WaitUntil([&] { return !stage.Messages.empty(); }));
    EXPECT_EQ(stage.Messages, std::vector<std::string>{"purchase.notEnoughCoins"});
}

TEST(RamenScreenTests, BuyingAnItemThatWasBoughtOnAnotherComputerIsSilent) {
    RamenPlayerSave save;
    RamenStage stage(save, InShop);
    stage.Press("shop.shelf.e0-0");
    save.BuyEverything();  // on another computer; this screen does not know it yet
    // Read after everything was bought, so any coin taken by the press below would show up as a
    // difference.
    const auto coins = save.Wallet().CoinBalance;
    stage.Cues.clear();
    stage.Press("shop.purchase");
    // This purchase ends without a sound or a message, so the test waits for the screen to finish
    // its work.
    ASSERT_TRUE(stage.WaitUntil([&] { return !stage.Screen->IsWorking(); }));
    EXPECT_FALSE(stage.Shows("shop.purchase"));
    EXPECT_TRUE(stage.Cues.empty()) << "the player has paid nothing";
    EXPECT_EQ(save.Wallet().CoinBalance, coins);
}

TEST(RamenScreenTests, ClosingTheWindowAtTheEndOfARunLosesNothing) {
    RamenPlayerSave save;
    {
        RamenStage stage(save);
        while (stage.Text("UI/data-time.value") != "0:00") stage.Play();
        // The clock is at zero but the earnings are not saved yet, so the screen asks to stay
        // open.
        EXPECT_FALSE(stage.Screen->MayQuit());
    }
    // The stage no longer exists here. Pumping the main queue lets the save that it began finish,
    // for at most five seconds.
    Platform::MainQueue::PumpUntil([&] { return save.Level() == 2; }, std::chrono::seconds(5));
    EXPECT_EQ(save.Level(), 2);
    EXPECT_GT(save.Wallet().CoinBalance, 0);
}

// Ads

TEST(RamenScreenTests, AnAdStartsAfterSavingAndALateRewardIsPaid) {
    RamenPlayerSave save;
    Presentation::TruckScreenHooks hooks{.Player = save.Source()};
    // Lets the test decide when the ad ends. The lambdas below capture by reference, so all they
    // use is declared before the stage and destroyed after it.
    const Platform::CompletionSource<> ad;
    bool adBegan = false;
    hooks.BeforeSettlementAdAsync = [&](std::string, Platform::CancellationToken) {
        adBegan = true;
        return ad.Task();
    };
    // Keeps the callback that pays the reward, so it can be called after the ad has already
    // answered.
    Presentation::TruckScreenHooks::RewardPaid pay;
    const Platform::CompletionSource<bool> reward;
    hooks.PlaySettlementRewardedAsync = [&](std::string, auto paid) {
        pay = std::move(paid);
        return reward.Task();
    };
    hooks.SettlementReward = [](std::int64_t totalCoins) { return std::optional(totalCoins); };
    RamenStage stage(std::move(hooks));
    // The limit of 500 moves ends the loop if the ad never begins; the check below then fails.
    for (int moves = 0; moves < 500 && !adBegan; ++moves) stage.Play();
    ASSERT_TRUE(stage.WaitUntil([&] { return adBegan; }));
    // The level has gone up before the ad is over, so closing the game during the ad costs
    // nothing.
    EXPECT_EQ(save.Level(), 2);
    stage.Wait(1);
    EXPECT_FALSE(stage.Shows("settlement.back"));
    EXPECT_FALSE(stage.Heard(PelmoraSfxCue::LevelComplete));
    ad.Complete();
    ASSERT_TRUE(stage.WaitFor("settlement.back"));
    EXPECT_TRUE(stage.Heard(PelmoraSfxCue::LevelComplete));
    stage.Wait(1.5);

    stage.Press("settlement.reward");
    // Must have no effect while the rewarded ad is pending: the settlement stays and the screen
    // remains busy.
    stage.Press("settlement.next");
    stage.Wait(1);
    EXPECT_TRUE(stage.Shows("settlement.reward") && stage.Screen->IsWorking()) << "the ad is on its way";
    reward.Complete(false);
    Platform::MainQueue::Drain();
    EXPECT_EQ(stage.Messages, std::vector<std::string>{"settlement.rewarded.unavailable"});
    // The ad has answered false and the player has read a refusal, but a payment that arrives
    // afterwards still counts.
    pay(save.Wallet().Wallet());
    EXPECT_TRUE(stage.WaitFor("Truck0/UI/reward-claimed")) << "the reward came late";
    EXPECT_TRUE(stage.Heard(PelmoraSfxCue::MoneyEarn));
}

}  // namespace
}  // namespace Pelmora::Truck0::Engine
