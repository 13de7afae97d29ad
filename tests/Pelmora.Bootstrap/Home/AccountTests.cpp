/*
 * Plays through the life of an account: signing in, cancelling, signing out, changing accounts and
 * deleting. A test opens Game on a save folder, drives it by pressing ids on the screen and closes
 * it by leaving the block; another Game on the same folder then shows what was kept. The members
 * folder and otherComputer stand for two computers, which reach the same services through the
 * environment variable PELMORA_SERVICES. Failures come from an error code set by Trouble, from a
 * lock on the services' database, or from a folder that lies where a file should be. Tests that
 * cause logged failures clear the log before they end.
 */
#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Player/AccountDeletion.h"
#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Bootstrap/Support/GameTest.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::MainQueue::Await;

// Two computers with the same online services, and a player who can sign in on both.
class AccountTests : public GameTest {
protected:
    // Adds the steps of signing in and of the account options to the stage. An ASSERT in one of
    // the void methods leaves only that method, so the calling test goes on after a failed step
    // and fails again later.
    struct Game : GameStage {
        explicit Game(const std::filesystem::path& dataFolder) : GameStage(dataFolder) { WantsAccount = true; }

        // Waits until the popup has finished opening, because its buttons move until then.
        bool PressOnPopup(std::string_view id) {
            if (!WaitFor(id)) return false;
            Wait(0.3);
            return Press(id);
        }
        // Needs the offer to sign in to be open or about to open. Returns when the window of the
        // services has gone, which does not mean that the progress has arrived, so the tests wait
        // for coins or names themselves.
        void SignIn(const std::string& player = "2") {
            ASSERT_TRUE(PressOnPopup("commerce.signIn.confirm"));
            ASSERT_TRUE(WaitFor("services.signIn.player." + player));
            // The game ignores a quick second press close to the last pressed button.
            Wait(1);
            const auto* name = Find("services.signIn.player." + player + ".text");
            // The rectangle is in the label's own coordinates. The matrix turns its centre into
            // the point on the screen to tap.
            Tap(name->Matrix.Apply(name->Rect.Center()));
            ASSERT_TRUE(WaitUntil([&] { return !Shows("services.signIn.title"); }));
        }
        // Opens the settings. Returns the name of the account that is signed in; empty if none.
        std::string Player() {
            // A failed press or wait gives an empty text too. The settings stay open afterwards,
            // and Choose relies on that.
            return Press("home.settings") && WaitFor("settings.playerId.value") ? Text("settings.playerId.value") : "";
        }
        // Needs the open settings page. It returns after the confirming press without waiting for
        // the services, so the caller must wait for the outcome.
        void Choose(const std::string& option) {
            ASSERT_TRUE(Press("settings.action.AccountOptions"));
            ASSERT_TRUE(PressOnPopup("settings.account.option." + option));
            ASSERT_TRUE(PressOnPopup("settings.account.confirm"));
        }
    };

    // Members are built before this body runs, so the folder of the services is known here. The
    // destructor removes the variable because the environment belongs to the whole program and
    // would otherwise lead other tests to these services.
    AccountTests() { setenv("PELMORA_SERVICES", services.Folder.c_str(), 1); }
    ~AccountTests() override { unsetenv("PELMORA_SERVICES"); }

    // Makes all account requests fail with this error code of the services. If `code` is empty, they work again.
    void Trouble(const std::string& code) {
        Await(Platform::OnlineServices::Open(folder.Folder)->Store->MakeTrouble("accounts.fail", code));
    }
    // The id of the signed-in account in the online services.
    std::string PlayerId() const {
        // Somebody must be signed in, because value() throws if there is no account.
        return Await(Platform::OnlineServices::Open(folder.Folder)->Accounts->FetchAsync()).value().Id;
    }
    // How many failures of account requests the game has logged.
    auto Failures() const {
        // The log goes on across restarts of the game within a test, so the failures add up: the
        // deletion test expects 1, then 2, and still 2 in its second game.
        return std::ranges::count_if(log, [](const auto& line) { return line.starts_with("account: "); });
    }
    // Credits 70 coins directly in the save, without opening a game. The ledger is loaded first
    // because a credit names the revision it builds on, which is no longer 0 after an earlier
    // credit.
    static void Earn(const std::filesystem::path& dataFolder, std::string gift = "gift") {
        const auto ledger = Await(PlayerServices::CreateAsync(dataFolder))->Ledger;
        const auto revision = Await(ledger->LoadAsync()).LedgerRevision;
        Await(ledger->CreditAsync(std::move(gift), revision, Ledger::TruckWalletCurrency::Coin, 70, "test-gift"));
    }

    Integrations::SaveFolder services, otherComputer;
};

TEST_F(AccountTests, HomeOffersToSignInOnlyOnce) {
    {
        Game game(folder.Folder);
        ASSERT_TRUE(game.WaitFor("commerce.signIn.confirm"));
        // The player closes the game without answering the offer to sign in.
    }
    // Each way back to home is a chance for the offer to appear again, so this game leaves home
    // twice before the check.
    Game game(folder.Folder);
    ASSERT_TRUE(game.Press("home.trucks"));
    ASSERT_TRUE(game.Press("trucks.back"));
    ASSERT_TRUE(game.Press("home.shop"));
    ASSERT_TRUE(game.Press("shop.back"));
    ASSERT_TRUE(game.WaitFor("home.play"));
    // Gives a late popup time to show up before its absence is checked.
    game.Wait(0.5);
    EXPECT_FALSE(game.Shows("commerce.signIn.confirm"));
    // The settings page always offers to sign in, even after the player has declined there.
    ASSERT_TRUE(game.Press("home.settings"));
    ASSERT_TRUE(game.Press("settings.action.SignIn"));
    ASSERT_TRUE(game.PressOnPopup("commerce.signIn.confirm"));
    // Cancelling in the window of the services leads back to the offer, which has to be closed
    // separately. The last press on SignIn shows that the offer can be opened again after that.
    ASSERT_TRUE(game.PressOnPopup("services.signIn.close"));
    ASSERT_TRUE(game.WaitForText("global.toast.text", "Sign-in cancelled. You can keep playing locally."));
    ASSERT_TRUE(game.PressOnPopup("commerce.close"));
    EXPECT_TRUE(game.Press("settings.action.SignIn"));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(AccountTests, APlayerSignsInOnTwoComputersAndSignsOut) {
    // The coins are earned before there is an account. The first sign-in has to bring them to the
    // cloud, because the second computer starts with a save of its own that lacks them.
    Earn(folder.Folder);
    {
        Game game(folder.Folder);
        game.SignIn();
        EXPECT_EQ(game.Player(), "Player 2");
    }
    {
        Game game(otherComputer.Folder);
        game.SignIn();
        ASSERT_TRUE(game.WaitForText("wallet.coin.value", "70")) << "the progress comes along";
    }
    {
        const auto store = Platform::OnlineServices::Open(folder.Folder)->Store;
        // The cloud fails before the game opens, so the tick cannot come from a moment in which it
        // still worked.
        Await(store->MakeTrouble("cloud.offline"));
        Game game(folder.Folder);
        EXPECT_EQ(game.Player(), "Player 2") << "still signed in";
        EXPECT_FALSE(game.Shows("GlobalPages/Settings/setting0-1")) << "no tick while the cloud save is offline";
        Await(store->MakeTrouble("cloud.offline", ""));
        EXPECT_TRUE(game.WaitFor("GlobalPages/Settings/setting0-1")) << "the tick: all progress is in the cloud";
        Trouble("100");
        game.Choose("SignOut");
        ASSERT_TRUE(game.WaitForText("global.toast.text", "Could not sign out. Please try again."));
        Trouble("");
        // Holds the lock that account requests have to pass, so the sign-out cannot finish before
        // Release. This gives a steady moment in which to look at the open question and its
        // disabled button.
        auto services = Await(PlayerKeeper::Player()->Online->AccountLock.Enter());
        // The question is still open after the failed attempt, so confirming again needs no new
        // Choose.
        ASSERT_TRUE(game.Press("settings.account.confirm"));
        game.Wait(0.5);
        EXPECT_TRUE(game.Shows("settings.account.signOut.title")) << "the question stays until the services answer";
        EXPECT_FALSE(game.Find("settings.account.confirm", "hit")->Enabled);
        services.Release();
        ASSERT_TRUE(game.WaitForText("global.toast.text", "Signed out. Local progress is still available."));
        EXPECT_TRUE(game.WaitFor("settings.action.SignIn"));
    }
    // Signing out must leave the progress on the computer but not the account, also after a
    // restart.
    Game game(folder.Folder);
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", "70"));
    ASSERT_TRUE(game.Press("home.settings"));
    EXPECT_TRUE(game.WaitFor("settings.action.SignIn"));
    // The one failure is the sign-out under Trouble. The time in which the cloud was offline must
    // not add a line that starts with "account: ".
    EXPECT_EQ(Failures(), 1);
    log.clear();
}

TEST_F(AccountTests, TheAccountOfTheLastSignInIsUsedAfterARestart) {
    {
        // Player 1 comes first so that a restart which took up the earlier session instead of the
        // latest would be noticed.
        Game game(folder.Folder);
        game.SignIn("1");
        EXPECT_EQ(game.Player(), "Player 1");
        game.Choose("SignOut");
        ASSERT_TRUE(game.Press("settings.action.SignIn"));
        game.SignIn();
        EXPECT_TRUE(game.WaitForText("settings.playerId.value", "Player 2"));
    }
    Game game(folder.Folder);
    EXPECT_EQ(game.Player(), "Player 2") << "and the save is theirs";
    EXPECT_EQ(game.Text("global.toast.text"), "(nothing)") << "the player has not just signed in";
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(AccountTests, ACancelledSignInStaysCancelledWhenTheServicesAnswer) {
    // A second connection to the database of the services, through which the test can lock them
    // out and later look at their sessions.
    Platform::Database store(services.Folder / "services.db");
    Game game(folder.Folder);
    // Declines the offer that home makes by itself, so that this sign-in starts from the settings.
    ASSERT_TRUE(game.PressOnPopup("commerce.close"));
    ASSERT_TRUE(game.Press("home.settings"));
    ASSERT_TRUE(game.Press("settings.action.SignIn"));
    ASSERT_TRUE(game.PressOnPopup("commerce.signIn.confirm"));
    ASSERT_TRUE(game.WaitFor("services.signIn.player.2"));
    // The lock comes only after the window of the services is open, so it hits the choice of the
    // player and not the steps before it.
    store.Query("BEGIN EXCLUSIVE");  // blocks the services
    ASSERT_TRUE(game.PressOnPopup("services.signIn.player.2"));
    ASSERT_TRUE(game.WaitFor("commerce.signIn.signingIn"));
    game.Wait(3);
    EXPECT_TRUE(game.Shows("commerce.signIn.signingIn")) << "and the game still waits";
    // The settings behind the popup must not take presses while the sign-in is under way.
    EXPECT_FALSE(game.Find("settings.action.SetMusic", "hit")->Enabled);
    ASSERT_TRUE(game.Press("commerce.close"));
    // The popup is still there after the first press on close, so it takes a second one to get
    // back to the settings.
    ASSERT_TRUE(game.Press("commerce.close"));
    store.Query("ROLLBACK");
    // The services can answer only now that the lock is gone. The game must have finished with
    // that answer before the sessions are read, or the check would come too early.
    ASSERT_TRUE(game.WaitUntil([] { return !PlayerKeeper::Player()->Cloud->IsWorking(); }));
    // Asks the services and not the game: the late answer must not leave a session for a player
    // who has cancelled.
    EXPECT_EQ(store.Find("SELECT subject FROM sessions JOIN players ON id = player WHERE subject <> ''"), std::nullopt);
    EXPECT_TRUE(game.Press("settings.action.SignIn"));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(AccountTests, CancellingANewSignInKeepsTheEarlierSession) {
    {
        Game game(folder.Folder);
        game.SignIn();
        EXPECT_EQ(game.Player(), "Player 2");
    }
    Platform::Database store(services.Folder / "services.db");
    // The lock comes before the game opens, so the game cannot learn yet that Player 2 is signed
    // in, and the settings offer to sign in.
    store.Query("BEGIN EXCLUSIVE");
    Game game(folder.Folder);
    ASSERT_TRUE(game.Press("home.settings"));
    ASSERT_TRUE(game.Press("settings.action.SignIn"));
    ASSERT_TRUE(game.PressOnPopup("commerce.signIn.confirm"));
    ASSERT_TRUE(game.PressOnPopup("commerce.close"));
    store.Query("ROLLBACK");
    // With the lock gone, the session of the first game must show up again. Cancelling the new
    // sign-in must not have ended it.
    EXPECT_TRUE(game.WaitForText("settings.playerId.value", "Player 2"));
}

TEST_F(AccountTests, ClosingTheGameEndsAnOpenSignIn) {
    {
        Game game(folder.Folder);
        ASSERT_TRUE(game.WaitFor("commerce.signIn.confirm"));
        // Built after the game and therefore destroyed before it, so the lock does not outlast the
        // game that is closing.
        Platform::Database store(services.Folder / "services.db");
        store.Query("BEGIN EXCLUSIVE");  // blocks the services
        ASSERT_TRUE(game.PressOnPopup("commerce.signIn.confirm"));
        // Quits while the sign-in still waits for the locked services.
        GameStage::World().Quit();
    }
    Game game(folder.Folder);
    ASSERT_TRUE(game.WaitFor("home.play"));
    // A sign-in that had survived the restart would get this second to show its window.
    game.Wait(1);
    EXPECT_FALSE(game.Shows("services.signIn.title"));
}

TEST_F(AccountTests, TwoAccountsOnOneComputerKeepSeparateProgress) {
    Earn(folder.Folder);
    {
        Game game(folder.Folder);
        game.SignIn("1");
        EXPECT_EQ(game.Player(), "Player 1");
        game.Choose("SignOut");
        ASSERT_TRUE(game.Press("settings.action.SignIn"));
        // The save on this computer still holds the progress of Player 1, so the game has to ask
        // Player 2 what to do with it.
        game.SignIn("2");
        ASSERT_TRUE(game.WaitForText("cloud.title", "Welcome, Player 2!"));
        // Player 2 takes the cloud's progress, which is still empty. The 70 coins vanish from the
        // screen, but they must come back when Player 1 signs in again.
        ASSERT_TRUE(game.PressOnPopup("cloud.choose-cloud"));
        EXPECT_EQ(game.Text("cloud.confirm.note"), "START FRESH?\n\nPlayer 1 keeps everything.");
        ASSERT_TRUE(game.PressOnPopup("cloud.confirm-action"));
        ASSERT_TRUE(game.WaitForText("wallet.coin.value", "0"));
        EXPECT_EQ(game.Player(), "Player 2");
        game.Choose("SignOut");
        ASSERT_TRUE(game.Press("settings.action.SignIn"));
        game.SignIn("1");
        ASSERT_TRUE(game.WaitForText("wallet.coin.value", "70")) << "without a question";
        EXPECT_EQ(game.Player(), "Player 1");
        game.Choose("SignOut");
        ASSERT_TRUE(game.WaitFor("settings.action.SignIn"));
    }
    // Nobody is signed in now, so these 70 coins are added to Player 1's progress on this computer
    // without reaching the cloud. This is why the game turns Player 2 away below.
    Earn(folder.Folder, "another-gift");
    Game game(folder.Folder);
    ASSERT_TRUE(game.Press("home.settings"));
    ASSERT_TRUE(game.Press("settings.action.SignIn"));
    game.SignIn("2");
    ASSERT_TRUE(game.WaitForText("cloud.other-account",
        "Some of Player 1’s progress is only here.\nSign in as Player 1, answer if asked,\nand sign out again. "
        "Then it’s your turn."));
    // Empties the cloud, so Player 1's next sign-in finds a difference between cloud and computer
    // and has to ask.
    Platform::Database(services.Folder / "services.db").Query("DELETE FROM items");
    game.SignIn("1");
    ASSERT_TRUE(game.Press("cloud.sync")) << "home asks at once";
    EXPECT_EQ(game.Player(), "Player 1");
    game.Choose("SignOut");
    ASSERT_TRUE(game.Press("settings.action.SignIn"));
    // Player 1's progress has been synchronized by now, so Player 2 gets the usual question
    // instead of being turned away.
    game.SignIn("2");
    EXPECT_TRUE(game.WaitForText("cloud.title", "Welcome, Player 2!"));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(AccountTests, DeletingTheAccountDeletesItsProgress) {
    Earn(folder.Folder);
    std::string playerId;
    const auto marker = folder.Folder / ".pelmora-account-deletion-confirmed";
    {
        Game game(folder.Folder);
        game.SignIn();
        EXPECT_EQ(game.Player(), "Player 2");
        playerId = PlayerId();
        ASSERT_TRUE(game.Press("settings.action.AccountOptions"));
        ASSERT_TRUE(game.WaitFor("settings.account.option.DeleteAccount"));
        game.Wait(1);
        // The point is noted once, so the five clicks hit the same spot even after the next popup
        // has opened there. None of them may confirm the deletion.
        const auto finger = game.MiddleOf("settings.account.option.DeleteAccount");
        for (int click = 0; click < 5; ++click) {
            game.Tap(finger);
            game.Wait(0.2);
        }
        EXPECT_TRUE(game.Shows("settings.account.delete.title")) << "nobody deletes anything without being asked";
        ASSERT_TRUE(game.Press("settings.account.close"));

        // First failure: the services refuse, and the question has to come back.
        Trouble("100");
        game.Choose("DeleteAccount");
        ASSERT_TRUE(game.WaitUntil([&] { return Failures() == 1; }));
        EXPECT_TRUE(game.WaitFor("settings.account.delete.title")) << "and may try again";
        Trouble("");
        // A folder in place of the marker file makes the disk fail.
        std::filesystem::create_directories(marker / "in the way");
        // Second failure: the services work again, but the marker cannot be written.
        ASSERT_TRUE(game.Press("settings.account.confirm"));
        ASSERT_TRUE(game.WaitUntil([&] { return Failures() == 2; }));
    }
    // With the marker's path free again, the next start must show an empty save without another
    // press on delete.
    std::filesystem::remove_all(marker);
    Game game(folder.Folder);
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", "0"));
    game.SignIn();
    EXPECT_EQ(game.Player(), "Player 2");
    EXPECT_NE(PlayerId(), playerId) << "somebody new, whom the services do not know either";
    EXPECT_EQ(Failures(), 2);
    log.clear();
}

TEST_F(AccountTests, AnAccountDeletionIsFinishedEvenIfTheAnswerIsLost) {
    Earn(folder.Folder);
    {
        Game game(folder.Folder);
        game.SignIn();
        EXPECT_EQ(game.Player(), "Player 2");
    }
    {
        // The power has failed after the game saved the request to delete the account, but before sending it.
        const auto player = Await(PlayerServices::CreateAsync(folder.Folder));
        // Saves only the note that a deletion was requested. The services have not heard of it, so
        // the account still exists.
        Await(AccountDeletion::NoteAsync(player->Repository, player->InstallId, AccountDeletion{PlayerId(), ""}));
    }
    Game game(folder.Folder);
    // A note in the save does not prove that the account is gone. The services still know the
    // player, so the game has to report a failure and keep the coins.
    ASSERT_TRUE(game.WaitForText("global.toast.text", "Could not delete your account. Please try again."));
    EXPECT_EQ(game.Text("wallet.coin.value"), "70");
    EXPECT_EQ(game.Player(), "Player 2");
    // Now the services delete the account, but their answer is lost.
    {
        Platform::Database store(services.Folder / "services.db");
        // Keeps the services from answering the game until Commit, so that the deletion below can
        // happen behind the game's back.
        Platform::Database::Transaction held(store);
        game.Choose("DeleteAccount");
        // The note must be in the save before the account vanishes. Without it, the game could not
        // tell a lost answer from an account that was never meant to be deleted.
        ASSERT_TRUE(game.WaitUntil([] {
            return AccountDeletion::Find(PlayerKeeper::Player()->Repository->Synchronization()->Image).has_value();
        }));
        // The insert must come before the deletes, because it reads the player from the sessions
        // that are emptied next.
        store.Query("INSERT INTO deleted SELECT player FROM sessions");
        for (const char* table : {"sessions", "items", "players"}) store.Query(std::string("DELETE FROM ") + table);
        // Frees the database. The waiting game now meets an account that is already deleted and
        // must treat its request as done.
        held.Commit();
    }
    EXPECT_TRUE(game.WaitForText("wallet.coin.value", "0"));
    log.clear();
}

}  // namespace
}  // namespace Pelmora::Bootstrap
