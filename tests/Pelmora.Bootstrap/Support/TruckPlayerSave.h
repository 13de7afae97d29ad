/*
 * Sets up a player for tests of a truck's screen, with a save on a disk that can be made to fail.
 * Loads and saves go from the player's services through a repository to the failing disk, and from
 * there to the temporary folder's store. A restart replaces the services but keeps the disk, so
 * the files, the failure switch and the read count carry over. Ledger and progress changes are
 * sent with the revision they build on, so the helpers load the current one just before each
 * change.
 */
#pragma once

#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"
#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Bootstrap {

// The files of a save, on a disk that fails while `Works` is false.
class FailingDisk final : public Core::Application::IAtomicSaveStore {
    using Text = Core::Application::StoredText;
    using Token = Platform::CancellationToken;

public:
    explicit FailingDisk(std::shared_ptr<IAtomicSaveStore> files) : files(std::move(files)) {}

    bool Works = true;
    // Counts attempts, not successes: the count rises before the disk can throw. Reads of the
    // backup are not counted.
    int Reads = 0;

    Platform::Task<Text> ReadPrimaryAsync(Token token) override {
        ++Reads;
        return Files().ReadPrimaryAsync(token);
    }
    Platform::Task<Text> ReadBackupAsync(Token token) override { return Files().ReadBackupAsync(token); }
    Platform::Task<> CommitAsync(Text text, Token token) override { return Files().CommitAsync(text, token); }
    Platform::Task<> RestorePrimaryAsync(Text text, Token token) override {
        return Files().RestorePrimaryAsync(text, token);
    }
    // Goes past the `Works` check, since it touches no file: the synchronization stays available
    // while the disk fails.
    const std::shared_ptr<Core::Application::SaveGameSynchronization>& Synchronization() const override {
        return files->Synchronization();
    }

private:
    // The methods above are plain functions, not coroutines, so a failing disk throws from the
    // call itself, before there is a task to await.
    IAtomicSaveStore& Files() const {
        if (!Works) throw Platform::IOException("The disk fails.");
        return *files;
    }
    std::shared_ptr<IAtomicSaveStore> files;
};

// A new player who owns the given truck, with a save in a temporary folder.
class TruckPlayerSave {
public:
    // Restart comes first, because the other helpers use `Player`. A truck that is not owned from
    // the start is bought with a gift of exactly its price, in its own currency.
    explicit TruckPlayerSave(const Presentation::TruckDescription& truck) : truck(truck) {
        Restart();
        const auto& registration = truck.Content.Registration;
        if (registration.InitiallyOwned) return;
        Give(registration.UnlockPrice().Amount, registration.UnlockCurrency());
        Platform::MainQueue::Await(Player->Ledger->UnlockTruckAsync("unlock", Wallet().LedgerRevision, truck.Id()));
    }

    // Loads the save again, as after a restart of the game.
    void Restart() {
        Player =
            std::make_shared<PlayerServices>(std::make_shared<Core::Application::SaveGameRepository>(Disk), "local-1");
    }
    // The player's data for the truck's screen.
    Presentation::TruckPlayerSource Source() const {
        return Player->SourceOf(truck.Id(), Platform::MainQueue::Await(Player->LoadAsync()));
    }

    Ledger::LedgerSnapshot Wallet() const { return Platform::MainQueue::Await(Player->Ledger->LoadAsync()); }
    std::vector<std::string> Items() const { return Wallet().PurchasedItemIdsForTruck(truck.Id()); }
    int Level() const { return Platform::MainQueue::Await(Progress()->LoadAsync()).State.TruckLevel; }

    // The revision is part of the operation's id, such as "gift.3" at revision 3, so gifts at
    // different revisions have different ids.
    void Give(std::int64_t amount, Ledger::TruckWalletCurrency currency = Ledger::TruckWalletCurrency::Coin) {
        const auto revision = Wallet().LedgerRevision;
        Platform::MainQueue::Await(
            Player->Ledger->CreditAsync("gift." + std::to_string(revision), revision, currency, amount, "test-gift"));
    }
    // The id names only the level, so setting the same level twice sends the same id again.
    void SetLevel(int level) {
        const auto revision = Platform::MainQueue::Await(Progress()->LoadAsync()).ProgressRevision;
        Platform::MainQueue::Await(Progress()->SetDebugLevelAsync("level." + std::to_string(level), revision, level));
    }
    // Gives the player level 99 and enough coins and gems, then buys everything that the truck sells.
    void BuyEverything() {
        Give(1'000'000);
        Give(1'000, Ledger::TruckWalletCurrency::Gem);
        SetLevel(99);
        const auto& catalog = *truck.Content.Catalog;
        // The wallet is loaded anew for each item, because the purchase before it may have changed
        // the revision.
        for (const auto& itemId : catalog.ItemIds())
            Platform::MainQueue::Await(Player->Ledger->PurchaseAsync(
                "buy." + itemId, Wallet().LedgerRevision, truck.Id(), itemId, catalog.Fingerprint()));
    }

    // The order of these members matters: `Disk` is built from the folder's store, and members are
    // destroyed in reverse, so the folder goes last.
    Integrations::SaveFolder Folder;
    std::shared_ptr<FailingDisk> Disk = std::make_shared<FailingDisk>(Folder.Store);
    std::shared_ptr<PlayerServices> Player;

private:
    // Made anew for each call, so that after a restart it works on the new player's repository.
    std::shared_ptr<Core::Application::TruckProgressPersistenceService> Progress() const {
        return std::make_shared<Core::Application::TruckProgressPersistenceService>(
            Player->Repository, Player->InstallId, truck.Id());
    }

    // Only a reference, so the description must outlive this object.
    const Presentation::TruckDescription& truck;
};

}  // namespace Pelmora::Bootstrap
