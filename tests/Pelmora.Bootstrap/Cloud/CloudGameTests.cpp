/*
 * Answers the question which save to keep by pressing buttons in the running game. Play prepares a
 * computer's save without a screen, and GameStage then opens the game on the same folder. The
 * folders tablet and laptop stand for two computers of one account, and both find the shared
 * services through PELMORA_SERVICES, which must be set before a player is created. Different coins
 * on both sides make the laptop ask, and the wallet's number shows which save has won.
 */
#include "Pelmora.Bootstrap/Support/GameStage.h"
#include "Pelmora.Bootstrap/Support/OtherComputer.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"

namespace Pelmora::Bootstrap {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;

// One player with the game on two computers, each with its own save.
class CloudGameTests : public testing::Test {
protected:
    // The 1 replaces a value that the variable may already have, so the test cannot reach other
    // services.
    CloudGameTests() { setenv("PELMORA_SERVICES", services.Folder.c_str(), 1); }
    ~CloudGameTests() override { unsetenv("PELMORA_SERVICES"); }

    // Earns coins on a computer, signs in there and uploads the save.
    static void Play(const Integrations::SaveFolder& computer, std::int64_t coins) {
        // The player is loaded from the computer's folder, so coins add up over several calls: 100
        // and later 20 give 120.
        const auto player = Await(PlayerServices::CreateAsync(computer.Folder));
        const auto revision = Await(player->Ledger->LoadAsync()).LedgerRevision;
        // A new id makes each gift a transaction of its own, and the credit names the ledger
        // revision it was based on.
        Await(player->Ledger->CreditAsync(
            "gift." + Platform::NewGuid(), revision, Ledger::TruckWalletCurrency::Coin, coins, "test-gift"));
        Await(player->SignInPrompt->MarkOfferedAsync());
        SignIn(*player);
    }
    static void SignIn(const PlayerServices& player) {
        const auto known = Await(player.Online->Accounts->SignInAsync("player-1"));
        player.Cloud->Begin(std::make_shared<const VerifiedPlatformAccount>(
                                PlatformAccountProvider::Google, known.Subject, known.Id, "binding"),
            PlayerCloud::SessionStart::SignIn);
        player.Cloud->Tick();
        Finish(player);
    }
    // Waits for the end of the work and not for success: a save that ends in an open question
    // counts as finished, too.
    static void Finish(const PlayerServices& player) {
        EXPECT_TRUE(Platform::MainQueue::PumpUntil([&] { return !player.Cloud->IsWorking(); }));
    }

    const Integrations::SaveFolder services, tablet, laptop;
};

TEST_F(CloudGameTests, HomeAsksWhichSaveToKeepAndIgnoresRepeatedClicks) {
    Play(tablet, 100);
    Play(laptop, 7);
    {
        GameStage game(laptop.Folder);
        ASSERT_TRUE(game.WaitFor("cloud.choose-cloud"));
        game.Wait(0.6);  // until the question accepts presses
        const auto* button = game.Find("cloud.choose-cloud", "hit");
        // The place is computed once, so the second and third tap hit whatever the first one has
        // opened there. The note must still be open afterwards, without an answer having been
        // given.
        const auto finger = button->Matrix.Apply(button->Rect.Center());
        for (int tap = 0; tap < 3; ++tap) game.Tap(finger);
        const auto note = game.Text("cloud.confirm.note");
        EXPECT_TRUE(note.starts_with("USE CLOUD SAVE?\n\nWhoever played here will lose this:\n")) << note;
        EXPECT_TRUE(note.ends_with("\nCoins: 7")) << note;
        ASSERT_TRUE(game.Press("cloud.confirm.back"));
        ASSERT_TRUE(game.Press("cloud.later"));
        ASSERT_TRUE(game.Press("home.settings"));
        ASSERT_TRUE(game.Press("settings.action.Back"));
        // Gives the question a second in which it could wrongly come back.
        game.Wait(1);
        EXPECT_FALSE(game.Shows("cloud.choose-cloud")) << "later means later";
        EXPECT_EQ(game.Text("wallet.coin.value"), "7");
    }
    {
        GameStage game(laptop.Folder);
        ASSERT_TRUE(game.Press("cloud.choose-cloud"));
        // Holds the gate that saving has to pass, so the confirmed answer cannot be completed
        // before Release. This makes the short moment of saving long enough to look at.
        auto disk = Await(SaveGameTransactionGate::For(*PlayerKeeper::Player()->Repository).Enter());
        ASSERT_TRUE(game.Press("cloud.confirm-action"));
        game.Wait(0.5);
        EXPECT_TRUE(game.Shows("cloud.confirm.note")) << "the question stays while the answer is saved";
        EXPECT_FALSE(game.Find("cloud.confirm.back", "hit")->Enabled);
        disk.Release();
        // The game closes while the cloud save is replacing the local save. If the replacement is not completed, the
        // next start asks again which save to keep.
    }
    GameStage game(laptop.Folder);
    // Both results are right: the replacement was completed, or it was not and the question
    // returns. In the second case the local save must be whole, with its 7 coins.
    const auto hasCloudSave = [&] { return game.Text("wallet.coin.value") == "100"; };
    ASSERT_TRUE(game.WaitUntil([&] { return hasCloudSave() || game.Shows("cloud.choose-cloud"); }));
    if (!hasCloudSave()) {
        EXPECT_EQ(game.Text("wallet.coin.value"), "7");
        ASSERT_TRUE(game.Press("cloud.choose-cloud"));
        ASSERT_TRUE(game.Press("cloud.confirm-action"));
    }
    ASSERT_TRUE(game.WaitUntil(hasCloudSave));
    EXPECT_TRUE(game.Press("home.settings"));
}

TEST_F(CloudGameTests, AnAnswerOnAnotherComputerClosesTheQuestion) {
    Play(tablet, 100);
    Play(laptop, 7);
    GameStage game(laptop.Folder);
    ASSERT_TRUE(game.WaitFor("cloud.choose-cloud"));
    const OtherComputer other(laptop.Folder);
    SignIn(*other.Player);
    auto& cloud = *other.Player->Cloud;
    // There is no home page here to permit the replacement of the save, so the test gives the
    // permission itself.
    cloud.MayReplacePlayer = [] { return true; };
    cloud.ShowQuestion();
    cloud.Choose(CloudConflictChoice::Cloud);
    cloud.Confirm();
    Finish(*other.Player);
    // The open game has to take over the answer without a press: its coins change to 100 and its
    // question goes away.
    EXPECT_TRUE(game.WaitForText("wallet.coin.value", "100"));
    EXPECT_TRUE(game.WaitUntil([&] { return !game.Shows("cloud.choose-cloud"); }));
}

TEST_F(CloudGameTests, ProgressFromAnotherComputerArrivesWithoutAQuestion) {
    Play(tablet, 100);
    Play(laptop, 1);
    {
        GameStage game(laptop.Folder);
        ASSERT_TRUE(game.Press("cloud.choose-cloud"));
        ASSERT_TRUE(game.Press("cloud.confirm-action"));
        ASSERT_TRUE(game.WaitForText("wallet.coin.value", "100"));
    }
    // The laptop has already taken the 100 coins and has earned nothing since, so the tablet's 100
    // + 20 can replace its save without a question.
    Play(tablet, 20);
    GameStage game(laptop.Folder);
    EXPECT_TRUE(game.WaitForText("wallet.coin.value", "120"));
    EXPECT_TRUE(game.WaitForText("global.toast.text", "Last cloud sync completed."));
}

}  // namespace
}  // namespace Pelmora::Bootstrap
