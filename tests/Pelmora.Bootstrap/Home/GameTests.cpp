/*
 * Plays the game as its players do, through home, runs, shops, travel, daily rewards and settings,
 * and checks that nothing is lost, paid twice or left hanging. Many tests leave a block to close
 * the window at an awkward moment and open a second GameStage on the same folder to see what was
 * kept. Where a save needs a history, the ledger or TruckPlayerSave writes it before the game
 * opens. Disk failures come from something placed where a file or folder is needed, service
 * failures from MakeTrouble or a lock on their database. Tests that expect logged failures clear
 * the log, while many others require it to be empty.
 */
#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Gameplay/TruckGameplayHost.h"
#include "Pelmora.Bootstrap/Player/AccountDeletion.h"
#include "Pelmora.Bootstrap/Player/PlayerKeeper.h"
#include "Pelmora.Bootstrap/Support/GameTest.h"
#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::MainQueue::Await;

// Puts the configuration of the online services back after each test. It is one value for the
// whole program, and WithoutOnlineServicesEverythingElseWorks first changes and then empties it.
class GameTests : public GameTest {
protected:
    ~GameTests() override { PlayerServices::Project() = project; }

    // Signs out, so that the game must ask the services for the date again.
    static void ForgetDay() { Await(PlayerKeeper::Player()->Online->Accounts->SignOutAsync()); }

private:
    // Copied when the fixture is built, before the test can change the original.
    const std::optional<Platform::ServiceProject> project = PlayerServices::Project();
};

// Stands in for gameplay that fails as soon as it is opened. The test of a new truck can thereby
// choose the truck and see the way back home without a real run.
struct ParkedTruck final : TruckGameplayHost {
    Platform::Task<bool> OpenAsync(PlayerState) override { throw Platform::NotSupportedException("parked"); }
};

TEST_F(GameTests, ChangedSettingsRemainAfterClosingTheWindow) {
    {
        GameStage game(folder.Folder);
        ASSERT_TRUE(game.Press("home.settings"));
        ASSERT_TRUE(game.Press("settings.action.SetMusic"));
        ASSERT_TRUE(game.WaitFor("settings.music.off"));
        ASSERT_TRUE(game.Press("settings.action.ChooseLanguage"));
        ASSERT_TRUE(game.Press("settings.languageSelection.choose.de"));
        // This block ends while the game is still saving the language, as if the player closed the window.
    }
    GameStage game(folder.Folder);
    // The first button has its German text, so the language was kept although the window closed
    // during saving.
    ASSERT_TRUE(game.WaitForText("home.button.0.text", "START"));
    ASSERT_TRUE(game.Press("home.settings"));
    EXPECT_TRUE(game.WaitFor("settings.music.off"));
    ASSERT_TRUE(game.Press("settings.action.Back"));
    EXPECT_TRUE(game.WaitFor("home.play"));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, ThePlayerCanReturnHomeFromARunAndAShop) {
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.play"));
    ASSERT_TRUE(game.WaitFor("noodle.station-0"));
    ASSERT_TRUE(game.Press("hud.back"));
    ASSERT_TRUE(game.Press("return.confirm"));
    // The first run has been played by now, so home offers the first gift. Its popup must be
    // closed before the shop can be opened.
    ASSERT_TRUE(game.WaitFor("firstgift.claim"));
    game.Wait(0.3);  // until the popup has finished opening
    ASSERT_TRUE(game.Press("firstgift.close"));
    ASSERT_TRUE(game.Press("home.shop"));
    ASSERT_TRUE(game.WaitFor("shop.back"));
    ASSERT_TRUE(game.Press("shop.back"));
    EXPECT_TRUE(game.WaitFor("home.play"));
    EXPECT_FALSE(game.Shows("cloud.reloading.text")) << "no other save was loaded from the cloud";
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, TheWindowCanCloseAtAnyMoment) {
    // Rounds 0 to 5 close the window that many frames after opening. Rounds 6 to 11 press play
    // first: round 8 runs 8 % 6 = 2 frames after the press.
    for (int frames = 0; frames < 12; ++frames) {
        {
            // A folder for each round, so that each one is the first start of a new player.
            const Integrations::SaveFolder newPlayer;
            GameStage game(newPlayer.Folder);
            if (frames >= 6) game.Press("home.play");
            for (int frame = 0; frame < frames % 6; ++frame) game.Frame();
        }
        // Checked after the block, when the stage is gone. A component that is still found in the
        // world has outlived its window.
        EXPECT_FALSE(GameStage::World().Find<Platform::Component>()) << "something lives on after frame " << frames;
    }
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, ANewTruckIsPaidOnceAndCelebrated) {
    const auto price = Fleet::Require("truck1").Content.Registration.UnlockPrice();
    {
        const auto player = Await(PlayerServices::CreateAsync(folder.Folder));
        // With a price of 500, the credit is 560, so 60 remain if the truck is paid exactly once.
        // The last part of the purchase checks for this 60.
        Await(player->Ledger->CreditAsync("gift", 0, price.Currency, price.Amount + 60, "test-gift"));
    }
    GameStage game(folder.Folder);
    // Replaces the gameplay scene for this stage by one that cannot be opened.
    GameStage::World().Register(
        Scenes::Gameplay, [](Platform::World& scene) { scene.Create("Gameplay").Add<ParkedTruck>(true); });
    ASSERT_TRUE(game.Press("home.trucks"));
    ASSERT_TRUE(game.Press("trucks.unlock.truck1"));
    // Earlier saving must be over before the disk is made to fail. Otherwise something other than
    // the purchase could fail.
    ASSERT_TRUE(game.WaitUntilSaved());
    // A folder in place of the temporary file makes saving fail.
    std::filesystem::create_directories(folder.Store->TempPath() / "in the way");
    ASSERT_TRUE(game.Press("trucks.unlock.purchase"));
    ASSERT_TRUE(game.WaitForText("trucks.unlock.feedback", "Unable to save purchase. Retry safely."));
    // Uses the press of the base class and ignores its result, because the popup is not supposed
    // to close now.
    game.WorldStage::Press("trucks.unlock.close");
    EXPECT_TRUE(game.Find("trucks.unlock.purchase")) << "what is not decided stays open";
    std::filesystem::remove_all(folder.Store->TempPath());
    // Noted while the button is still there, for the tap after the popup has gone.
    const auto finger = game.MiddleOf("trucks.unlock.purchase");
    ASSERT_TRUE(game.Press("trucks.unlock.purchase"));
    ASSERT_TRUE(game.WaitUntil([&] { return !game.Shows("trucks.unlock.close"); })) << "it closes by itself";
    game.Tap(finger);  // a double click must not press the truck's card behind the popup
    ASSERT_TRUE(game.WaitForText("global.toast.text", "Yayyy! You got a new Pelmora!!"));
    // The truck may cost gems or coins, so the rest is looked up in the currency of its price.
    const bool isForGems = price.Currency == Core::Domain::TruckWalletCurrency::Gem;
    EXPECT_EQ(game.Text(isForGems ? "wallet.gem.value" : "wallet.coin.value"), "60");
    ASSERT_TRUE(game.Press("trucks.select.truck1"));
    ASSERT_TRUE(game.WaitFor("Shared/Home/truck1-title"));

    // A truck that fails to load brings the player home.
    ASSERT_TRUE(game.Press("home.play"));
    EXPECT_TRUE(game.WaitForText("global.toast.text", "Loading failed. Please try again."));
    // The new truck is still the chosen one at home. The failed load must not undo the choice.
    EXPECT_TRUE(game.Find("Shared/Home/truck1-title"));
    log.clear();
}

TEST_F(GameTests, AnUnreadableSaveShowsAMessageAndARetryButton) {
    setenv("LANG", "de_AT.UTF-8", 1);  // without a save, the system's language counts
    // A save whose version the game does not know yet. It has to be refused, not overwritten.
    folder.Put(folder.Store->PrimaryPath(), "{\"schemaVersion\":99}");
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.WaitFor("home.failure.retry"));
    EXPECT_TRUE(game.Text("home.failure.message").starts_with("Dein Spielstand")) << game.Text("home.failure.message");
    EXPECT_TRUE(game.Text("home.failure.detail").ends_with("future-schema-version"))
        << game.Text("home.failure.detail");
    EXPECT_EQ(folder.Primary(), "{\"schemaVersion\":99}") << "what the game does not understand stays as it is";
    folder.Put(folder.Store->PrimaryPath(), nullptr);
    // Once the unreadable content is out of the way, the button must lead home without a restart
    // of the game.
    ASSERT_TRUE(game.Press("home.failure.retry"));
    EXPECT_TRUE(game.WaitFor("home.play"));
    log.clear();
}

TEST_F(GameTests, DailyGemsArePaidOnceEvenIfTheDateGoesBack) {
    const auto services = Platform::OnlineServices::Open(folder.Folder);
    // One day is 24 * 60 * 60 * 1000 = 86400000 ms. The third visit returns to a day that has
    // already been paid.
    const char* const days[] = {
        "0", "86400000", "0", "172800000"};  // the date in ms from today: today, tomorrow, today again, in two days
    const auto gem = Core::Domain::DailyRewardTasks::Newest()->Definitions[0].RewardGems;
    // The balance after each visit. If the reward were 5 gems, this would be 5, 10, still 10, and
    // 15.
    const std::string gems[] = {
        std::to_string(gem), std::to_string(2 * gem), std::to_string(2 * gem), std::to_string(3 * gem)};
    for (int visit = 0; visit < 4; ++visit) {
        Await(services->Store->MakeTrouble("days.shift", days[visit]));
        GameStage game(folder.Folder);
        // Visit 2 is the one that goes back in time. It must show no dot and a disabled button,
        // but still the mark of a claimed reward.
        const bool isNewDay = visit != 2;
        if (isNewDay) ASSERT_TRUE(game.WaitFor("GlobalPages/DailyRewards/red-dot")) << visit;
        ASSERT_TRUE(game.Press("home.daily-rewards"));
        ASSERT_TRUE(game.WaitFor("daily.back"));
        if (isNewDay) EXPECT_TRUE(game.Press("daily.claim.0")) << visit;
        else EXPECT_FALSE(game.Find("daily.claim.0")->Enabled);
        ASSERT_TRUE(game.WaitFor("Truck0/UI/reward-claimed"));
        // Leaves the loop and destroys the stage at once. The balance of this visit is checked by
        // the stage that opens after the loop.
        if (visit == 3) break;  // the window closes while the claim is being saved
        // Presses "back" until the page closes: it stays open while the game saves.
        ASSERT_TRUE(game.WaitUntil([&] { return game.Shows("home.play") || !game.WorldStage::Press("daily.back"); }));
        ASSERT_TRUE(game.WaitForText("wallet.gem.value", gems[visit])) << visit;
        EXPECT_TRUE(game.WaitUntil([&] { return !game.Shows("GlobalPages/DailyRewards/red-dot"); }));
    }
    GameStage game(folder.Folder);
    EXPECT_TRUE(game.WaitForText("wallet.gem.value", gems[3]));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, DailyRewardsReportADiskFailureAtOnce) {
    // Puts a file where the services need their folder, so they cannot store anything.
    folder.Put(folder.Folder / "services", "in the way");
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.daily-rewards"));
    EXPECT_TRUE(game.WaitForText("global.toast.text", "Your progress can’t be saved. Is the disk full or locked?"));
    log.clear();
}

TEST_F(GameTests, FailingServicesHideTheDailyRewardsDotButBlockNothing) {
    const auto services = Platform::OnlineServices::Open(folder.Folder);
    GameStage game(folder.Folder);
    const auto hasNews = [&] { return game.Shows("GlobalPages/DailyRewards/red-dot"); };
    ASSERT_TRUE(game.WaitUntil(hasNews));
    Await(services->Store->MakeTrouble("days.offline"));
    // The game already knows the day from before the failure. Only a new question to the services
    // can bring the trouble to light.
    ForgetDay();
    EXPECT_TRUE(game.WaitUntil([&] { return !hasNews(); }));
    Await(services->Store->MakeTrouble("days.offline", ""));
    EXPECT_TRUE(game.WaitUntil(hasNews));

    Platform::Database store(folder.Folder / "services/services.db");
    // Signing out needs the services itself, so it must come before the lock.
    ForgetDay();
    // Held until the end of the test, so the settings below have to open while the services still
    // do not answer.
    const Platform::Database::Transaction others(store);  // blocks the services
    ASSERT_TRUE(game.Press("home.daily-rewards"));
    // Waits for the loading page, which stands in for the daily rewards as long as the date is
    // missing.
    ASSERT_TRUE(game.WaitUntil(SceneLoadingPresenter::IsPageSeen));
    game.Wait(1);
    // The player must be able to leave the waiting page although its answer never came.
    game.Escape();
    EXPECT_TRUE(game.Press("home.settings"));
    EXPECT_TRUE(game.WaitFor("settings.action.Back"));
    log.clear();
}

TEST_F(GameTests, AnOpenDailyPageShowsTheNewDayAfterMidnight) {
    {
        // The player's first day was in another time zone. The daily tasks keep that time zone.
        const Core::Domain::DailyRewardDay first("2020-02-02", "Pacific/Kiritimati");
        // Writes the first check-in directly to the ledger before the game opens, because the game
        // could otherwise make its own day the first one.
        Await(Await(PlayerServices::CreateAsync(folder.Folder))
                ->Ledger->RecordDailyRewardEventAsync({Core::Application::TrustedTimeState::Fresh, first, "test"},
                    Core::Application::DailyCheckIn(first)));
    }
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.daily-rewards"));
    ASSERT_TRUE(game.Press("daily.claim.0"));
    ASSERT_TRUE(game.WaitFor("Truck0/UI/reward-claimed"));
    // The first claim must be stored before the date moves on, so that the two claims belong to
    // two days.
    ASSERT_TRUE(game.WaitUntilSaved());
    Await(Platform::OnlineServices::Open(folder.Folder)->Store->MakeTrouble("days.shift", "86400000"));
    ForgetDay();
    // The page has stayed open since the first claim. Its button can be pressed again only if the
    // page has moved on to the new day.
    ASSERT_TRUE(game.Press("daily.claim.0"));
    ASSERT_TRUE(game.WaitUntil([&] { return game.Shows("home.play") || !game.WorldStage::Press("daily.back"); }));
    const auto gem = Core::Domain::DailyRewardTasks::Newest()->Definitions[0].RewardGems;
    // Two days were claimed, so the balance is twice the reward, for example 10 if it were 5.
    EXPECT_TRUE(game.WaitForText("wallet.gem.value", std::to_string(2 * gem)));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, ALocationKeepsItsPositionWhenItIsUnlocked) {
    TruckPlayerSave save(Fleet::Require("truck0"));
    // Gives the player progress and means enough to unlock a place.
    save.BuyEverything();
    GameStage game(save.Folder.Folder);
    ASSERT_TRUE(game.Press("home.travel"));
    ASSERT_TRUE(game.WaitFor("travel.location1.unlock"));
    // Looks the place up at each call, so the two values come from what is on the screen before
    // and after the purchase.
    const auto left = [&] { return game.Find("travel.location1.preview", "hit")->Rect.X; };
    const auto before = left();
    ASSERT_TRUE(game.Press("travel.location1.unlock"));
    ASSERT_TRUE(game.Press("travel.unlock.purchase"));
    ASSERT_TRUE(game.WaitFor("travel.location1.here"));
    EXPECT_EQ(left(), before);
}

TEST_F(GameTests, ALocationIsPaidOnceDespiteDiskFailuresAndAClosedWindow) {
    TruckPlayerSave save(Fleet::Require("truck0"));
    save.BuyEverything();
    // Reads the balance from the save and not from the screen, so it can also be asked after the
    // window has closed.
    const auto coins = [&] { return save.Wallet().CoinBalance; };
    const auto before = coins();
    const auto& places = Core::Domain::TravelCatalog::Newest()->Locations();
    {
        GameStage game(save.Folder.Folder);
        ASSERT_TRUE(game.Press("home.travel"));
        ASSERT_TRUE(game.Press("travel.location0.unlock"));
        // Nothing else may be waiting to be saved when the disk starts to fail, so that the
        // failure hits the purchase.
        ASSERT_TRUE(game.WaitUntilSaved());
        // A folder in place of the temporary file makes saving fail.
        std::filesystem::create_directories(save.Folder.Store->TempPath() / "in the way");
        ASSERT_TRUE(game.Press("travel.unlock.purchase"));
        ASSERT_TRUE(
            game.WaitForText("travel.unlock.feedback", "The result could not be confirmed. Retry to check it."));
        // The result is ignored because this press must have no effect. The price text below shows
        // that the popup has stayed.
        game.WorldStage::Press("travel.unlock.close");
        EXPECT_EQ(game.Text("travel.unlock.price"), "Retry") << "what is not decided stays open";
        std::filesystem::remove_all(save.Folder.Store->TempPath());
        ASSERT_TRUE(game.Press("travel.unlock.purchase"));
        ASSERT_TRUE(game.WaitForText("global.toast.text", "New location discovered!!"));
        EXPECT_TRUE(game.Shows("travel.location0.here"));
        // The purchase was pressed twice but paid once: 1000 coins and a price of 300 would leave
        // 700, not 400.
        EXPECT_EQ(coins(), before - places[0].UnlockPriceCoins);

        ASSERT_TRUE(game.Press("travel.location1.unlock"));
        // The player exchanges a gem before buying the location.
        ASSERT_TRUE(game.Press("wallet.coin"));
        game.Wait(0.3);  // until the popup has finished opening
        ASSERT_TRUE(game.Press("commerce.exchange.confirm"));
        ASSERT_TRUE(game.Press("travel.unlock.purchase"));
        // This block ends here, which closes the game before the purchase is saved.
    }
    const auto exchanged = save.Player->Ledger->CurrentExchangePolicy()->CoinsPerGem();
    // Read after the window has closed. With 1000 coins, prices of 300 and 400 and 100 coins for a
    // gem, this is 1000 - 300 - 400 + 100 = 400, so both purchases and the exchange count once.
    EXPECT_EQ(coins(), before - places[0].UnlockPriceCoins - places[1].UnlockPriceCoins + exchanged);
    GameStage game(save.Folder.Folder);
    // This popup comes up first and has to go before home can be used.
    ASSERT_TRUE(game.Press("services.thanks.close"));
    ASSERT_TRUE(game.Press("home.travel"));
    ASSERT_TRUE(game.WaitFor("travel.location1.here"));
    ASSERT_TRUE(game.WaitUntilSaved());
    // The disk fails a second time, now for travelling to a place that already belongs to the
    // player.
    std::filesystem::create_directories(save.Folder.Store->TempPath() / "in the way");
    ASSERT_TRUE(game.Press("travel.location0.visit"));
    ASSERT_TRUE(game.WaitForText("travel.feedback", "The result could not be confirmed. Retry to check it."));
    ASSERT_TRUE(game.WaitForText("global.toast.text", "That did not work. Please try again."));
    // The toast has to end where the feedback begins, or before it. An end at 300 passes with
    // feedback at 300 and fails with feedback at 290.
    EXPECT_TRUE(game.WaitUntil([&] {
        const auto* toast = game.Find("global.toast.frame");
        return toast && toast->Matrix.Apply({0, toast->Rect.YMax()}).Y <= game.Find("travel.feedback")->Rect.Y;
    })) << "the toast covers what the player should do";
    std::filesystem::remove_all(save.Folder.Store->TempPath());
    // The visit is repeated with a working disk, and its success must also take away the toast of
    // the failure.
    ASSERT_TRUE(game.Press("travel.location0.visit"));
    ASSERT_TRUE(game.WaitFor("travel.location0.here"));
    EXPECT_FALSE(game.Shows("global.toast.text")) << "the earlier failure no longer matters";
    // Waits until everything is saved, because only then the page accepts presses.
    ASSERT_TRUE(game.WaitUntil(
        [&] { return game.Shows("GlobalPages/Travel/mark-today1") || !game.Press("travel.location0.calendar"); }));
    ASSERT_TRUE(game.Press("travel.calendar.back"));
    ASSERT_TRUE(game.Press("travel.back"));
    // Starting a run at the new place first shows the message about the character, which must be
    // closed before the kitchen can be checked.
    ASSERT_TRUE(game.Press("home.play"));
    ASSERT_TRUE(game.WaitForText("travel.gameplay.unlock.message", "New character unlocked!"));
    game.Wait(0.3);
    ASSERT_TRUE(game.Press("travel.gameplay.unlock.close"));
    ASSERT_TRUE(game.WaitFor("GlobalPages/Travel/location0/c0-0"));
    EXPECT_TRUE(game.Shows("Shared/Home/window-view")) << "their first view comes on the fourth day";
}

TEST_F(GameTests, TheFirstGiftIsOfferedAtEveryVisitAndPaidOnce) {
    {
        GameStage game(folder.Folder);
        ASSERT_TRUE(game.Press("home.trucks"));
        ASSERT_TRUE(game.Press("trucks.back"));
        ASSERT_TRUE(game.Press("home.play")) << "there is no gift yet";
        ASSERT_TRUE(game.WaitFor("noodle.station-0"));
        // This block ends here, which closes the game during the player's first run.
    }
    {
        GameStage game(folder.Folder);
        // Going to the trucks and back makes a new visit to home. Both times the offer is closed
        // without taking the gift, so it has to come again.
        for (int visit = 0; visit < 2; ++visit) {
            ASSERT_TRUE(game.WaitFor("firstgift.claim")) << visit;
            game.Wait(0.3);  // until the popup has finished opening
            ASSERT_TRUE(game.Press("firstgift.close"));
            ASSERT_TRUE(game.Press("home.trucks")) << "no second time on this visit";
            ASSERT_TRUE(game.Press("trucks.back"));
        }
        // The third offer, which is accepted at last.
        ASSERT_TRUE(game.WaitFor("firstgift.claim"));
        game.Wait(0.3);
        ASSERT_TRUE(game.Press("firstgift.claim"));
        // This block ends here, which closes the game while the gift is being saved.
    }
    GameStage game(folder.Folder);
    // Exactly the coins of one gift, although it was offered three times and the window closed
    // during saving.
    EXPECT_TRUE(game.WaitForText("wallet.coin.value", std::to_string(Core::Domain::FirstHomeGift::Newest()->Coins)));
    game.Wait(0.3);
    EXPECT_FALSE(game.Shows("firstgift.body"));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, ANewPlayerCanPlayWhileTheDiskFails) {
    // The disk fails before the first start, so this player does not even have a save yet.
    std::filesystem::create_directories(folder.Store->TempPath() / "in the way");
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.play"));
    ASSERT_TRUE(game.WaitFor("noodle.station-0"));
    EXPECT_TRUE(game.WaitForText("global.toast.text", "Your progress can’t be saved. Is the disk full or locked?"));
    // The first run began while nothing could be saved, so returning from it brings no gift and
    // home.play can be pressed at once. The second run begins with a working disk.
    std::filesystem::remove_all(folder.Store->TempPath());
    ASSERT_TRUE(game.Press("hud.back"));
    ASSERT_TRUE(game.Press("return.confirm"));
    ASSERT_TRUE(game.Press("home.play"));
    ASSERT_TRUE(game.Press("hud.back"));
    // The note about the second run must reach the disk before the disk fails again, because the
    // gift depends on it.
    ASSERT_TRUE(game.WaitUntilSaved());
    std::filesystem::create_directories(folder.Store->TempPath() / "in the way");
    ASSERT_TRUE(game.Press("return.confirm"));
    EXPECT_TRUE(game.WaitFor("firstgift.claim")) << "a run that could be noted brings the gift";
    EXPECT_TRUE(game.WaitForText("global.toast.text", "Unable to save settings. Please try again."));
    log.clear();
}

TEST_F(GameTests, AnExchangeInAShopIsPaidOnceDespiteFailures) {
    std::int64_t rate;  // coins for one gem
    {
        const auto player = Await(PlayerServices::CreateAsync(folder.Folder));
        rate = player->Ledger->CurrentExchangePolicy()->CoinsPerGem();
        // Three gems are enough for one exchange of 2 and one of 1. What is left tells whether
        // either of them was paid twice.
        Await(player->Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Gem, 3, "test-gift"));
    }
    const auto open = [](GameStage& game) {
        ASSERT_TRUE(game.Press("wallet.coin"));
        ASSERT_TRUE(game.WaitFor("commerce.close"));
        game.Wait(0.3);  // until the popup has finished opening
    };
    {
        GameStage game(folder.Folder);
        ASSERT_TRUE(game.Press("home.shop"));
        open(game);
        ASSERT_TRUE(game.Press("commerce.exchange.plus"));
        // The popup starts with one gem, and plus makes it two. At 100 coins for a gem, the quote
        // would be 200.
        EXPECT_EQ(game.Text("commerce.exchange.coinQuote"), std::to_string(2 * rate));
        ASSERT_TRUE(game.WaitUntilSaved());
        // A folder in place of the temporary file makes saving fail.
        std::filesystem::create_directories(folder.Store->TempPath() / "in the way");
        ASSERT_TRUE(game.Press("commerce.exchange.confirm"));
        ASSERT_TRUE(game.WaitForText("global.toast.text", "Exchange not confirmed. Retry the same operation."));
        EXPECT_EQ(game.Text("commerce.exchange.trouble"),
            "Previous exchange not confirmed: 2 gems for " + std::to_string(2 * rate) +
                " coins. Retry the same operation.");
        ASSERT_TRUE(game.Press("commerce.close"));
        // Tries to begin another exchange while the first is undecided. It does not matter whether
        // the press is accepted, because the balance below must be that of one exchange.
        game.WorldStage::Press("commerce.exchange.confirm");
        std::filesystem::remove_all(folder.Store->TempPath());
        ASSERT_TRUE(game.WaitFor("commerce.exchange.retry")) << "what is not decided stays open";
        ASSERT_TRUE(game.Press("commerce.exchange.retry"));
        ASSERT_TRUE(game.WaitForText("wallet.coin.value", std::to_string(2 * rate)));
        // Of the 3 gems, the retried exchange has taken 2 once.
        EXPECT_EQ(game.Text("wallet.gem.value"), "1");
        ASSERT_TRUE(game.WaitUntil([&] { return !game.Shows("commerce.close"); }));

        open(game);
        // Asks for two gems with only one left, which must be refused without changing anything.
        // Minus then goes back to the one gem that the player has.
        ASSERT_TRUE(game.Press("commerce.exchange.plus"));
        ASSERT_TRUE(game.Press("commerce.exchange.confirm"));
        ASSERT_TRUE(game.WaitForText("global.toast.text", "Not enough diamonds."));
        ASSERT_TRUE(game.Press("commerce.exchange.minus"));
        ASSERT_TRUE(game.Press("commerce.exchange.confirm"));
        // The window closes before the exchange is saved.
    }
    GameStage game(folder.Folder);
    // The exchanges of 2 gems and of 1 gem give 3 * rate together and use up all gems, including
    // the one that was under way when the window closed.
    EXPECT_TRUE(game.WaitForText("wallet.coin.value", std::to_string(3 * rate)));
    EXPECT_EQ(game.Text("wallet.gem.value"), "0");
    // Opens the popup at home, among the trucks, at home again and on the travel page. Each entry
    // is the button that leads to the next page, so the order matters.
    for (const char* wayOn : {"home.trucks", "trucks.back", "home.travel", "travel.back"}) {
        open(game);
        ASSERT_TRUE(game.Press("commerce.close"));
        ASSERT_TRUE(game.Press(wayOn));
    }
    log.clear();
}

TEST_F(GameTests, ASlowPurchaseShowsAWaitingRingAndLetsThePlayerLeave) {
    TruckPlayerSave save(Fleet::Require("truck0"));
    save.Give(10'000);
    GameStage game(save.Folder.Folder);
    ASSERT_TRUE(game.Press("home.shop"));
    ASSERT_TRUE(game.Press("shop.shelf.e0-0"));
    ASSERT_TRUE(game.WaitFor("shop.purchase"));
    game.Wait(1);
    {
        const auto& disk = *PlayerKeeper::Player()->Repository;
        // Holds the gate that changes to the save pass through, so the purchase cannot finish
        // before the end of this block. This makes the disk look slow for as long as the test
        // needs.
        const auto busy = Await(Core::Application::SaveGameTransactionGate::For(disk).Enter());
        ASSERT_TRUE(game.Press("shop.purchase"));
        EXPECT_TRUE(game.WaitFor("operation.loading"));
        ASSERT_TRUE(game.Press("shop.close"));
        ASSERT_TRUE(game.Press("shop.back"));
        // The way back has been pressed, but home may appear only when the purchase is through.
        EXPECT_FALSE(game.Shows("home.play"));
    }
    ASSERT_TRUE(game.WaitFor("home.play"));
    // The purchase was completed exactly once although the player had already left the shop.
    EXPECT_EQ(save.Items(), std::vector<std::string>{"e0-0"});
}

TEST_F(GameTests, HomeAndShopShowCoinsEarnedInAnotherWindow) {
    Integrations::SaveFolder other;
    // Writes a save in another folder. Its file is then copied over the one of the open game, as
    // if a second window had saved.
    const auto player = Await(PlayerServices::CreateAsync(other.Folder));
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", "0"));
    // The game must have finished its own saving, which could otherwise replace the file that is
    // put there next.
    ASSERT_TRUE(game.WaitUntilSaved());
    for (const int gift : {1, 2}) {
        // Each credit names the revision before it: 0 for the first gift, 1 for the second. The
        // balances are 70 and then 140.
        Await(player->Ledger->CreditAsync(
            "gift." + std::to_string(gift), gift - 1, Ledger::TruckWalletCurrency::Coin, 70, "test-gift"));
        folder.Put(folder.Store->PrimaryPath(), other.Primary().c_str());
        ASSERT_TRUE(game.WaitForText("wallet.coin.value", std::to_string(70 * gift)));
        // The first change is noticed at home, the second while the shop is open.
        if (gift == 1) ASSERT_TRUE(game.Press("home.shop") && game.WaitFor("shop.back"));
    }
    EXPECT_EQ(log, std::vector<std::string>{});
}

// The game may have been built without online services, or their configuration is damaged.
TEST_F(GameTests, WithoutOnlineServicesEverythingElseWorks) {
    Integrations::SaveFolder other;
    // Takes the ads away first and the whole project two lines later, so both kinds of build are
    // tried. The fixture puts the project back.
    PlayerServices::Project()->Ads.reset();
    EXPECT_FALSE(Await(PlayerServices::CreateAsync(other.Folder))->Ads) << "a build can also lack only the ads";
    PlayerServices::Project().reset();
    const auto player = Await(PlayerServices::CreateAsync(other.Folder));
    // The player has asked to delete an account. The game must work although no online service can do this now.
    const auto last = Await(PlayerServices::CreateAsync(folder.Folder));
    Await(AccountDeletion::NoteAsync(last->Repository, last->InstallId, AccountDeletion{"player", ""}));
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", "0"));
    // The noted deletion must not leave the game waiting for an answer that no service can give.
    EXPECT_TRUE(game.WaitUntil([] { return !PlayerKeeper::Player()->Cloud->MayHaveQuestion(); }));
    EXPECT_FALSE(game.Shows("home.daily-rewards"));
    ASSERT_TRUE(game.Press("home.settings"));
    EXPECT_FALSE(game.Shows("settings.action.SignIn") || game.Shows("settings.action.PrivacyChoices"));
    ASSERT_TRUE(game.Press("settings.action.Back"));
    GameStage::World().Pause(true);
    GameStage::World().Pause(false);  // the player returns to the game
    ASSERT_TRUE(game.Press("home.play"));
    ASSERT_TRUE(game.WaitFor("noodle.station-0"));
    ASSERT_TRUE(game.Press("hud.back"));
    ASSERT_TRUE(game.Press("return.confirm"));
    ASSERT_TRUE(game.WaitFor("firstgift.claim"));
    game.Wait(0.3);  // until the popup has finished opening
    ASSERT_TRUE(game.Press("firstgift.close"));

    Await(player->Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Coin, 70, "test-gift"));
    // Another save replaces the one of the open game, which has to notice this without online
    // services too.
    folder.Put(folder.Store->PrimaryPath(), other.Primary().c_str());
    EXPECT_TRUE(game.WaitForText("wallet.coin.value", "70")) << "another program has saved";
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, DecliningAdsHidesTheDailyTaskForAds) {
    const auto services = Platform::OnlineServices::Open(folder.Folder);
    Await(services->Store->MakeTrouble("ads.ask-first"));
    GameStage game(folder.Folder);
    // Opens the daily rewards from home, looks for the third task and returns home. Because it
    // ends where it began, it can be called again and again by WaitUntil.
    const auto hasBonusTask = [&] {
        EXPECT_TRUE(game.Press("home.daily-rewards") && game.WaitFor("daily.task.0"));
        const bool has = game.Shows("daily.task.2");
        EXPECT_TRUE(game.WaitUntil([&] { return game.Shows("home.play") || !game.WorldStage::Press("daily.back"); }));
        return has;
    };
    ASSERT_TRUE(game.Press("home.trucks"));  // the offer to sign in comes first, when home appears
    ASSERT_TRUE(game.Press("trucks.back"));
    ASSERT_TRUE(game.WaitFor("services.privacy.withoutAds"));
    // The first question must be answered. The same page has a button to close it when it is
    // opened from the settings, as shown below.
    EXPECT_FALSE(game.Shows("services.privacy.close"));
    game.Wait(0.3);  // until the popup has finished opening
    ASSERT_TRUE(game.Press("services.privacy.withoutAds"));
    EXPECT_FALSE(hasBonusTask());

    ASSERT_TRUE(game.Press("home.settings"));
    ASSERT_TRUE(game.Press("settings.action.PrivacyChoices"));
    ASSERT_TRUE(game.WaitFor("services.privacy.close"));
    game.Wait(0.3);
    ASSERT_TRUE(game.Press("services.privacy.withAds"));
    ASSERT_TRUE(game.Press("settings.action.Back"));
    EXPECT_TRUE(game.WaitUntil(hasBonusTask)) << "once the answer is saved";

    // While the player uses another window, the ad network switches off rewarded ads.
    GameStage::World().Focus(false);
    Await(services->Store->MakeTrouble("ads.off", "ads_rewarded_enabled"));
    // One frame without the focus, so the game can notice that the player was away before the
    // focus comes back.
    game.Frame();
    GameStage::World().Focus(true);
    // Each try opens the daily page anew, until the game has learned that the ads are off.
    EXPECT_TRUE(game.WaitUntil([&] { return !hasBonusTask(); }));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, PrivacyChoicesShowAMessageIfTheServicesFail) {
    // A folder where the services need their database file, so they cannot open it.
    std::filesystem::create_directories(folder.Folder / "services" / "services.db");
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.settings"));
    ASSERT_TRUE(game.Press("settings.action.PrivacyChoices"));
    EXPECT_TRUE(game.WaitForText("global.toast.text", "This service is not available yet."));
    EXPECT_FALSE(game.Shows("services.privacy.withAds"));
}

TEST_F(GameTests, PrivacyChoicesDoNotOpenAfterThePlayerHasLeftTheSettings) {
    // Uses the services once, so that they are set up before the test opens and locks their
    // database.
    Await(Platform::OnlineServices::Open(folder.Folder)->Accounts->FetchAsync());
    Platform::Database store(folder.Folder / "services" / "services.db");
    store.Query("BEGIN EXCLUSIVE");  // blocks the services
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.settings"));
    ASSERT_TRUE(game.Press("settings.action.PrivacyChoices"));
    game.Wait(1);
    ASSERT_TRUE(game.Press("settings.action.Back"));
    game.Wait(1);
    // The unanswered request must not block home.
    EXPECT_TRUE(game.Find("home.play", "hit")->Enabled);
    // Now the answer can arrive. The player has left the settings, so it must not open the privacy
    // choices over home.
    store.Query("ROLLBACK");
    game.Wait(1);
    EXPECT_FALSE(game.Shows("services.privacy.withAds"));
}

TEST_F(GameTests, AReplacedSaveEndsTheRunAndOpensAtHome) {
    Integrations::SaveFolder other;
    Await(Await(PlayerServices::CreateAsync(other.Folder))
            ->Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Coin, 70, "test-gift"));
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.play"));
    ASSERT_TRUE(game.WaitFor("noodle.station-0"));
    // The run's own saving must be over, or it could overwrite the save that is put in its place.
    ASSERT_TRUE(game.WaitUntilSaved());
    folder.Put(folder.Store->PrimaryPath(), other.Primary().c_str());
    // The key given here is the one whose text appears as a toast after the game has started again
    // with the other save.
    PlayerKeeper::Replace("globalPages.settingsChanged");
    ASSERT_TRUE(game.WaitForText("global.toast.text", "Settings changed. Please try again."));
    // The 70 coins exist only in the other save, so this proves that it was really loaded.
    EXPECT_EQ(game.Text("wallet.coin.value"), "70");
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(GameTests, TheSaveCanBeReplacedWhileScenesChange) {
    Integrations::SaveFolder other;
    Await(Await(PlayerServices::CreateAsync(other.Folder))
            ->Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Coin, 70, "test-gift"));
    // Replaces the save 0 to 23 frames after the press on play, so that it meets the change of
    // scenes at different moments.
    for (int frames = 0; frames < 24; ++frames) {
        Integrations::SaveFolder mine;
        GameStage game(mine.Folder);
        ASSERT_TRUE(game.WaitFor("home.play"));
        ASSERT_TRUE(game.WaitUntilSaved());
        ASSERT_TRUE(game.Press("home.play"));
        for (int i = 0; i < frames; ++i) game.Frame();
        mine.Put(mine.Store->PrimaryPath(), other.Primary().c_str());
        // A weak pointer watches the store without keeping it alive. It expires only when nothing
        // holds the old player's store any more, not even a request that was still under way.
        const std::weak_ptr<Platform::ServiceStore> services = PlayerKeeper::Player()->Online->Store;
        PlayerKeeper::Replace("globalPages.settingsChanged");
        ASSERT_TRUE(game.WaitForText("global.toast.text", "Settings changed. Please try again.")) << frames;
        ASSERT_TRUE(game.WaitUntil([&] { return services.expired(); })) << "the last player's question for the day";
        EXPECT_EQ(game.Text("wallet.coin.value"), "70");
    }
    log.clear();  // replacing the save may have interrupted the loading of a run, which is logged
}

TEST_F(GameTests, AnExperiencedPlayerIsAskedForAReview) {
    {
        const auto player = Await(PlayerServices::CreateAsync(folder.Folder));
        // Raises the level of the truck in the save, which makes the player experienced without
        // any runs. The service exists only for this statement, and Await ends before it is
        // destroyed.
        Await(std::make_shared<Core::Application::TruckProgressPersistenceService>(
            player->Repository, player->InstallId, "truck0")
                ->SetDebugLevelAsync("level", 0, 12));
    }
    GameStage game(folder.Folder);
    // The game asks only in the first half second after home has appeared. If the computer is too busy for that, the
    // game asks at a later visit.
    for (int visits = 0; visits < 5 && !game.WaitFor("services.thanks.close"); ++visits) {
        // The popup did not come at this visit. Going to the settings and back gives home another
        // chance, five times at most.
        ASSERT_TRUE(game.Press("home.settings"));
        ASSERT_TRUE(game.Press("settings.action.Back"));
    }
    ASSERT_TRUE(game.WaitFor("services.thanks.close"));
    // The attempt must be noted in the save while the popup is still open, so that closing the
    // window now cannot lose it.
    EXPECT_TRUE(game.WaitUntil([&] { return folder.Primary().find("requestAttempted") != std::string::npos; }));
    EXPECT_EQ(log, std::vector<std::string>{});
    // The test ends here, so that the window closes while the popup is open.
}

TEST_F(GameTests, ThePlayerReturnsHomeIfATruckFailsToLoad) {
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.WaitFor("home.play"));
    // Registered once home is there, so only the truck fails. Here the making of the scene itself
    // throws, whereas ParkedTruck fails later, when it is opened.
    GameStage::World().Register(
        Scenes::Gameplay, [](Platform::World&) { throw Platform::InvalidOperationException("broken"); });
    ASSERT_TRUE(game.Press("home.play"));
    ASSERT_TRUE(game.WaitFor("global.toast.text"));
    EXPECT_EQ(game.Text("global.toast.text"), "Loading failed. Please try again.");
    // After the failure, home must take presses again and not stay locked by the load that was
    // broken off.
    EXPECT_TRUE(game.Press("home.settings")) << "home is in order";
    log.clear();
}

}  // namespace
}  // namespace Pelmora::Bootstrap
