/*
 * Checks how the player's services use the save: how often opening the pages reads it, and what a
 * confirmed deletion leaves behind. Await runs each asynchronous call to its end. The deletion
 * test keeps the old player's services in use while new ones are created for the same folder, so
 * both work on one save.
 */
#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"
#include "Pelmora.Bootstrap/Player/AccountDeletion.h"
#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::MainQueue::Await;

TEST(PlayerServicesTests, OpeningASceneReadsTheSaveOnce) {
    TruckPlayerSave save(Fleet::Require("truck1"));
    // Counts only the reads from here on. Loading, opening the pages and SourceOf share the one
    // read expected below, because they pass state along.
    save.Disk->Reads = 0;
    const auto state = Await(save.Player->LoadAsync());
    GlobalPlayerPages pages(*save.Player, state, PagesPlace::Truck, Presentation::NullPelmoraMusicSession::Instance());
    Await(pages.LoadAsync());
    const auto truck = save.Player->SourceOf("truck1", state);
    EXPECT_EQ(save.Disk->Reads, 1);
    EXPECT_EQ(truck.Progress.State.TruckLevel, 1);
    EXPECT_TRUE(truck.Wallet.IsOwned());
}

TEST(PlayerServicesTests, DeletingAnAccountStartsANewPlayer) {
    const Integrations::SaveFolder folder;
    const auto gift = [](PlayerServices& player) {
        return player.Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Coin, 70, "test-gift");
    };
    const auto old = Await(PlayerServices::CreateAsync(folder.Folder));
    Await(gift(*old));
    Await(MarkAccountDeletionConfirmed(folder.Folder));
    // The save is marked for deletion, but a transaction still runs.
    const auto late = old->Ledger->CreditAsync("late", 1, Ledger::TruckWalletCurrency::Coin, 5, "test-gift");
    const auto next = Await(PlayerServices::CreateAsync(folder.Folder));
    EXPECT_TRUE(late.IsDone()) << "nobody writes while the save goes";
    EXPECT_NE(next->InstallId, old->InstallId);
    for (const auto& file : {folder.Primary(), folder.Backup()}) EXPECT_EQ(file.find("gift"), std::string::npos);
    // The balance is this gift alone. If the 5 coins of late had survived, it would be 75.
    EXPECT_EQ(Await(gift(*old)).Snapshot.CoinBalance, 70) << "who still plays there has begun anew, too";
    EXPECT_EQ(Await(PlayerServices::CreateAsync(folder.Folder))->InstallId, next->InstallId) << "deleted once";
}

}  // namespace
}  // namespace Pelmora::Bootstrap
