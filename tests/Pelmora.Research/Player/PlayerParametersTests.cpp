/*
 * Writes coins, gems, truck level and purchased items into a player's save and reads them back.
 * The fixture gives each of its tests one save folder and one PlayerServices, and its helpers wait
 * for the asynchronous calls, so that test bodies read as plain sequences. Whether an apply has
 * written anything shows in the wallet's SaveGameRevision before and after. The last test reaches
 * the same parameters through PlayerCommands and their printed text, and points the phone's data
 * folder at a temporary path for a while.
 */
#include "Pelmora.Research/Player/PlayerParameters.h"

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Research/Player/PlayerCommands.h"
#include "Pelmora.Research/Support/TemporaryFolder.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

using Ledger::TruckWalletCurrency;
using Platform::MainQueue::Await;

namespace {

// Folder stands before Player because members are built in this order and Player takes its
// repository from Folder.
struct PlayerParameterTests : testing::Test {
    Integrations::SaveFolder Folder;
    std::shared_ptr<Bootstrap::PlayerServices> Player =
        std::make_shared<Bootstrap::PlayerServices>(Folder.Repository(), "local-1");

    Ledger::LedgerSnapshot Wallet() const { return Await(Player->Ledger->LoadAsync()); }
    PlayerParameters Load(const ITruckResearch& truck) const {
        return Await(PlayerParameters::LoadAsync(Player, truck.TruckId()));
    }
    PlayerParameters Apply(const ITruckResearch& truck, PlayerParameters wanted) const {
        return Await(PlayerParameters::ApplyAsync(Player, truck, std::move(wanted)));
    }
};

}  // namespace

TEST_F(PlayerParameterTests, AreWrittenWhereTheyDiffer) {
    for (const auto* truck : Trucks::All().first(3)) {
        SCOPED_TRACE(truck->TruckId());
        auto wanted = Load(*truck);
        // Coins and gems are raised from what is loaded, so that both differ from the save
        // whatever it starts with.
        wanted.CoinBalance += 70;
        wanted.GemBalance += 3;
        wanted.TruckLevel = 30;
        wanted.PurchasedItemIds = truck->Content().Catalog->ItemIds();
        EXPECT_EQ(Apply(*truck, wanted), Load(*truck));
        EXPECT_EQ(Load(*truck).PurchasedItemIds.size(), wanted.PurchasedItemIds.size());
        EXPECT_EQ(Load(*truck).TruckLevel, 30);

        // Loaded again, the parameters equal the save. Applying them must leave the revision
        // alone; taking two gems away must then raise it by exactly one and keep the coins.
        wanted = Load(*truck);
        const auto before = Wallet();
        Apply(*truck, wanted);
        EXPECT_EQ(Wallet().SaveGameRevision, before.SaveGameRevision) << "nothing differs";
        wanted.GemBalance -= 2;
        Apply(*truck, wanted);
        EXPECT_EQ(Wallet().SaveGameRevision, before.SaveGameRevision + 1);
        EXPECT_EQ(Wallet().GemBalance, before.GemBalance - 2);
        EXPECT_EQ(Wallet().CoinBalance, before.CoinBalance);
    }
}

TEST_F(PlayerParameterTests, MakeAFreshStartAtTheSameLevel) {
    const Core::Application::TruckProgressPersistenceService progress(Player->Repository, "local-1", "truck0");
    // Even after a settled run, applying the parameters just loaded must leave truck0 with a
    // default-constructed progress state.
    Await(progress.ApplySettlementAsync("lost-run", 0, 0));
    const auto& truck = *Trucks::All().front();
    Apply(truck, Load(truck));
    EXPECT_EQ(Await(progress.LoadAsync()).State, Core::Application::TruckProgressState());
}

TEST_F(PlayerParameterTests, ThatNobodyCanHaveAreRefused) {
    const auto& truck = *Trucks::All()[1];
    const auto rich = PlayerParameters{.CoinBalance = 9, .GemBalance = 9, .TruckLevel = 9, .PurchasedItemIds = {}};
    const std::pair<const char*, std::function<void(PlayerParameters&)>> cases[] = {
        {"coins", [](auto& player) { player.CoinBalance = -1; }},
        {"gems", [](auto& player) { player.GemBalance = -1; }},
        {"level", [](auto& player) { player.TruckLevel = 100; }},
        {"unknown item", [](auto& player) { player.PurchasedItemIds = {"kitchen-sink"}; }},
        {"item without the one before", [](auto& player) { player.PurchasedItemIds = {"e0-1"}; }},
    };
    for (const auto& [name, change] : cases) {
        auto wanted = rich;
        change(wanted);
        EXPECT_THROW(Apply(truck, wanted), Platform::Exception) << name;
    }
    EXPECT_THROW(Apply(*Trucks::All()[3], rich), Platform::Exception) << "a truck that the save does not know";
    // The revision is still -1 after all the refusals, so none of them wrote to the wallet.
    EXPECT_EQ(Wallet().SaveGameRevision, -1);
}

TEST_F(PlayerParameterTests, StopWhenTheGameSavesMeanwhile) {
    const auto& truck = *Trucks::All().front();
    // This call is started but not awaited, so that the credit below comes in between. Awaiting it
    // here would let it finish first, and there would be no conflict.
    const auto change = PlayerParameters::ApplyAsync(Player, truck, {5, 0, 1, {}});
    const auto earned = Player->Ledger->CreditAsync("run", 0, TruckWalletCurrency::Coin, 100, "test");
    EXPECT_EQ(Ledger::LedgerFixture::Failure([&] { return change; }),
        "The player wallet changed while applying Editor parameters.");
    Await(earned);
    // The 100 earned coins remain alone: the 5 coins of the refused change neither replace them
    // nor add to them.
    EXPECT_EQ(Wallet().CoinBalance, 100);
}

// What is printed can be given back; the save that the developer plays with is only changed on purpose.
TEST(PlayerCommands, ChangeTheSaveThatIsMeant) {
    const TemporaryFolder temporary;
    const auto& truck = *Trucks::All().front();
    const auto printed = [&](auto command, std::vector<std::string> words) {
        testing::internal::CaptureStdout();
        command(truck, words);
        auto text = testing::internal::GetCapturedStdout();
        // Drops the final newline, so that the text can serve as a path or be compared. The
        // command must print something, as pop_back needs a string that is not empty.
        text.pop_back();
        return text;
    };
    const auto root = printed(PlayerCommands::Prepare, {"12"});
    printed(PlayerCommands::Set, {root, "coins=5", "gems=7", "items="});
    // Given a folder and no changes, Set prints the present values in the same form that it
    // accepts.
    EXPECT_EQ(printed(PlayerCommands::Set, {root}), "coins=5 gems=7 level=12 items=");

    Platform::Phone::SetDataFolder(temporary.Path / "game");
    // The game folder must exist before the rename, which does not create parent folders.
    std::filesystem::create_directory(temporary.Path / "game");
    const auto own = (temporary.Path / "game/player-v1").string();
    std::filesystem::rename(root, own);
    // The slash at the end makes the text differ from the save's path, yet the folder must still
    // be recognised.
    EXPECT_THROW(printed(PlayerCommands::Set, {own + "/", "coins=6"}), Platform::ArgumentException);
    // The exception left printed before it could end its capture. GoogleTest allows one capture of
    // stdout at a time, so it has to end here before the next call.
    testing::internal::GetCapturedStdout();
    printed(PlayerCommands::Set, {"mine", "items=e0-0,d0"});
    // Coins are still 5, so the refused 6 was not written. The items come back as d0,e0-0 although
    // they were given the other way round.
    EXPECT_EQ(printed(PlayerCommands::Set, {"mine"}), "coins=5 gems=7 level=12 items=d0,e0-0");
    // The data folder is a setting of the whole process and would otherwise still point at the
    // temporary path in later tests.
    Platform::Phone::SetDataFolder(std::nullopt);
}

}  // namespace Pelmora::Research
