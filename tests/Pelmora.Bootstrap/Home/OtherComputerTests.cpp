/*
 * Plays the game on a stage while its save changes underneath it. The change comes from a second
 * set of player services on the same folder, or from an older primary file that is put back. The
 * tests then wait until the running game notices and shows the result on the page that is open.
 * Ledger writes carry the revision they build on, so a test has to load the current revision
 * before it writes to a save that may have moved on.
 */
#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Support/GameTest.h"
#include "Pelmora.Bootstrap/Support/OtherComputer.h"
#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"

namespace Pelmora::Bootstrap {
namespace {

using Ledger::TruckWalletCurrency;
using Platform::MainQueue::Await;

// A player with the game open on two computers that share one save.
class OtherComputerTests : public GameTest {
protected:
    // The second computer is created at the first call and kept for later ones. A fresh identifier
    // makes each gift a credit of its own, and the revision is loaded right before the write
    // because the open game may have written since the last gift.
    void Give(std::int64_t amount, TruckWalletCurrency currency = TruckWalletCurrency::Coin) {
        if (!other) other.emplace(folder.Folder);
        const auto ledger = other->Player->Ledger;
        Await(ledger->CreditAsync(
            "gift." + Platform::NewGuid(), Await(ledger->LoadAsync()).LedgerRevision, currency, amount, "test"));
    }

    // Empty until the first Give, so a test must give something before it reads through this.
    std::optional<OtherComputer> other;
};

TEST_F(OtherComputerTests, OpenPagesShowChangesFromAnotherComputer) {
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.trucks"));
    Give(3, TruckWalletCurrency::Gem);
    ASSERT_TRUE(game.WaitForText("wallet.gem.value", "3"));
    ASSERT_TRUE(game.Press("wallet.coin"));
    ASSERT_TRUE(game.WaitFor("commerce.close"));
    // Arrives while the exchange panel is open, so the confirmation below is pressed after the
    // wallet has changed behind the panel.
    Give(70);
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", "70"));
    game.Wait(0.3);
    ASSERT_TRUE(game.Press("commerce.exchange.confirm"));
    // One gem is exchanged, so the 70 coins grow by the price of a single gem.
    const auto coins = 70 + other->Player->Ledger->CurrentExchangePolicy()->CoinsPerGem();
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", std::to_string(coins))) << "an open exchange goes on from there";

    ASSERT_TRUE(game.Press("trucks.back"));
    ASSERT_TRUE(game.Press("home.settings"));
    Give(1);
    // Three cloud periods leave the game enough time to find the gift while the settings are open.
    // Only then does pressing Back show that the page survived the change.
    const auto noticed = std::chrono::steady_clock::now() + 3 * PlayerCloud::Period;
    ASSERT_TRUE(game.WaitUntil([&] { return std::chrono::steady_clock::now() > noticed; }));
    ASSERT_TRUE(game.Press("settings.action.Back")) << "nobody closed them";
    EXPECT_TRUE(game.WaitForText("wallet.coin.value", std::to_string(coins + 1)));
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(OtherComputerTests, TheOpenTravelPageShowsATripMadeOnAnotherComputer) {
    TruckPlayerSave save(Fleet::Require("truck0"));
    save.BuyEverything();
    GameStage game(save.Folder.Folder);
    ASSERT_TRUE(game.Press("home.travel"));
    ASSERT_TRUE(game.WaitFor("travel.location0.unlock"));
    const OtherComputer away(save.Folder.Folder);
    const auto revision = Await(away.Player->Ledger->LoadAsync()).LedgerRevision;
    // The first 0 is the number of journeys so far and the second is the location. Naming a truck
    // sends it there as well, which is why the page must end at "here" and not merely offer a
    // visit.
    Await(away.Player->Ledger->UnlockTravelLocationAsync("go", 0, revision, 0, "truck0"));
    EXPECT_TRUE(game.WaitFor("travel.location0.here"));
}

// While the game is open, the player puts back an older save, from before an ad paid coins.
TEST_F(OtherComputerTests, HomeStaysUsableAfterTheReturnToAnOlderSave) {
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", "0") && game.WaitUntilSaved());
    const auto player = PlayerKeeper::Player();
    Await(player->Ledger->ApplySettlementAsync("run", 0, 0, "truck0", 1, 100));
    // Holds the 100 coins of the run but not yet the reward of the ad.
    const auto before = folder.Primary();
    ASSERT_TRUE(game.WaitUntil([&] { return player->Ads->Permission->Allows(AdFormat::Rewarded); }));
    // The task is kept and awaited later, because it cannot finish before the card of the ad is
    // closed by the press below.
    const auto paid = player->Ads->PostGame->RequestRewardedAsync("truck0", "run", {});
    ASSERT_TRUE(game.Press("services.card.close"));
    const auto reward = Core::Domain::PostGameRewardPolicy::Newest()->Coins(100);
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", std::to_string(100 + reward)));
    EXPECT_TRUE(Await(paid)) << "otherwise the game says that the bonus is unavailable";
    // Takes the balance from 100 plus the reward back to 100.
    folder.Put(folder.Store->PrimaryPath(), before.c_str());
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", "100"));
    game.Wait(1);
    // Looks at twenty frames in a row, since a button that flickers between enabled and disabled
    // could pass a single look.
    for (int frame = 0; frame < 20; ++frame) {
        game.Frame();
        EXPECT_TRUE(game.Find("home.play", "hit")->Enabled);
    }
}

TEST_F(OtherComputerTests, ARunEndsWithAMessageIfItsTruckIsNoLongerOwned) {
    const auto price = Fleet::Require("truck1").Content.Registration.UnlockPrice();
    const auto ledger = Await(PlayerServices::CreateAsync(folder.Folder))->Ledger;
    Await(ledger->CreditAsync("gift", 0, price.Currency, price.Amount, "test-gift"));
    // Copied between the gift and the purchase, so this save has the money for truck1 but not the
    // truck.
    const auto before = folder.Primary();
    Await(ledger->UnlockTruckAsync("unlock", Await(ledger->LoadAsync()).LedgerRevision, "truck1"));
    GameStage game(folder.Folder);
    ASSERT_TRUE(game.Press("home.trucks"));
    ASSERT_TRUE(game.Press("trucks.select.truck1"));
    ASSERT_TRUE(game.Press("home.play"));
    ASSERT_TRUE(game.WaitUntil([&] { return !game.Shows("home.play"); }));
    // A write of the game that is still pending could otherwise replace the older file that is put
    // in place next.
    ASSERT_TRUE(game.WaitUntilSaved());
    folder.Put(folder.Store->PrimaryPath(), before.c_str());
    ASSERT_TRUE(game.WaitForText(
        "global.toast.text", "On another device you chose a save without the truck you were driving."));
    EXPECT_TRUE(game.WaitFor("home.play"));
}

// The other computer has a newer version of the game. There, the player buys a truck at a price that is unknown here.
TEST_F(OtherComputerTests, FailingToReadTheSaveOfANewerGameIsLoggedOnlyOnce) {
    Await(Await(PlayerServices::CreateAsync(folder.Folder))->SignInPrompt->MarkOfferedAsync());
    GameStage game(folder.Folder);
    Give(10);
    ASSERT_TRUE(game.WaitForText("wallet.coin.value", "10"));
    auto options = PlayerServices::LedgerOptionsOfTheGame();
    // Only this copy of the options knows the price of 10 coins, which is exactly what Give has
    // paid in.
    options.Trucks[1].Registration.UnlockPrices.push_back({TruckWalletCurrency::Coin, 10});
    const auto newer = std::make_shared<PlayerServices>(
        other->Player->Repository, other->Player->InstallId, nullptr, std::move(options));
    Await(newer->Ledger->UnlockTruckAsync("unlock", Await(newer->Ledger->LoadAsync()).LedgerRevision, "truck1"));
    ASSERT_TRUE(game.WaitUntil([&] { return !log.empty(); }));
    // The first entry has arrived by now. Another 300 ms give a repeated failure the chance to add
    // a second one, which the count below would reveal.
    const auto later = std::chrono::steady_clock::now() + std::chrono::milliseconds(300);
    ASSERT_TRUE(game.WaitUntil([&] { return std::chrono::steady_clock::now() > later; }));
    EXPECT_EQ(log.size(), 1u);
}

}  // namespace
}  // namespace Pelmora::Bootstrap
