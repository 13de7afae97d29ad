/*
 * Keeps a player of one truck in memory and hands out access to it, with or without money. The
 * ledger and the progress service work on one repository under one install id; the adapter narrows
 * the ledger to the truck. TruckWithoutWallet combines a fixed picture of the wallet with the live
 * progress service, so runs played through it still move the level that Progress reports.
 */
#include "Pelmora.Research/Player/MemoryPlayer.h"

#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Research/Player/ResearchPlayerSetup.h"
#include "Pelmora.Truck0.Engine/Truck0Description.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Platform::MainQueue::Await;

namespace {

// Returns the trucks that the new player owns: `truck` and the ramen truck, which every player owns.
std::vector<TruckContent> FleetWith(TruckContent truck) {
    truck.Registration.InitiallyOwned = true;
    const auto& ramenTruck = Truck0::Engine::Truck0Description().Content;
    // For the ramen truck the list has one entry, taken from its description and not from the
    // argument. For another truck it has two, with the ramen truck first.
    if (truck.Registration.TruckId == ramenTruck.Registration.TruckId) return {ramenTruck};
    return {ramenTruck, std::move(truck)};
}

// A truck's ledger whose wallet never changes after construction: the items and other data stay as
// they were passed in, and both balances are 0. Only the progress is real.
class NoWallet final : public std::enable_shared_from_this<NoWallet>, public ITruckLedgerPersistence {
public:
    NoWallet(TruckLedgerSnapshot owned, std::shared_ptr<const TruckProgressPersistenceService> progress)
        : wallet(std::move(owned)), progress(std::move(progress)) {
        wallet.CoinBalance = wallet.GemBalance = 0;
    }

    const std::string& TruckId() const override { return wallet.TruckId; }
    Platform::Task<TruckLedgerSnapshot> LoadAsync(Platform::CancellationToken) override { co_return wallet; }
    Platform::Task<TruckPurchaseCommit> PurchaseAsync(
        std::string, std::int64_t, std::string, std::string, Platform::CancellationToken) override {
        // The status reports a completed operation and the outcome a refusal, so the caller sees
        // an ordinary lack of funds and not a failed save. No argument is looked at, and nothing
        // is written.
        co_return TruckPurchaseCommit{SaveCommitStatus::Applied, TruckPurchaseOutcome::InsufficientFunds, wallet};
    }
    Platform::Task<TruckSettlementCommit> ApplySettlementAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int64_t, std::int32_t stars, std::int64_t,
        std::optional<Core::Domain::TravelRunContext>, Platform::CancellationToken token) override {
        // Passes on only the operation id, the progress revision and the stars. The other amounts
        // are dropped, and the unchanged wallet goes back with the new progress.
        const auto commit = co_await progress->ApplySettlementAsync(
            std::move(operationId), expectedProgressRevision, stars, std::move(token));
        co_return TruckSettlementCommit{commit.Status, commit.Snapshot, wallet};
    }

private:
    TruckLedgerSnapshot wallet;
    const std::shared_ptr<const TruckProgressPersistenceService> progress;
};

}  // namespace

MemoryPlayer::MemoryPlayer(TruckContent truck) {
    const std::string installId = "isolated";
    const auto truckId = truck.Registration.TruckId;
    const auto save = std::make_shared<SaveGameRepository>(std::make_shared<MemorySaveStore>());
    ledger = std::make_shared<Ledger::EconomyLedger>(
        save, installId, Ledger::LedgerOptions{.Trucks = FleetWith(std::move(truck))});
    adapter = std::make_shared<Ledger::TruckLedgerAdapter>(ledger, truckId);
    progress = std::make_shared<TruckProgressPersistenceService>(save, installId, truckId);
}

MemoryPlayer::MemoryPlayer(const TruckContent& truck, std::int32_t level, std::vector<std::string> purchasedItemIds)
    : MemoryPlayer(truck) {
    // The delegated constructor has finished by now, so `ledger` and `progress` exist. The call
    // blocks until the setup is saved.
    Await(SetUpPlayerAsync(
        {.Truck = truck, .Level = level, .PurchasedItemIds = std::move(purchasedItemIds)}, ledger, progress));
}

std::shared_ptr<ITruckLedgerPersistence> MemoryPlayer::TruckWithoutWallet() const {
    // The wallet is read once, at this call: items bought later through Truck() do not show up in
    // the returned object. It shares ownership of `progress`, so it may outlive this player.
    return std::make_shared<NoWallet>(Wallet(), progress);
}

TruckProgressSnapshot MemoryPlayer::Progress() const {
    return Await(progress->LoadAsync());
}

TruckLedgerSnapshot MemoryPlayer::Wallet() const {
    return Await(adapter->LoadAsync());
}

}  // namespace Pelmora::Research
