/*
 * Runs a ledger, a truck adapter and a progress service on one shared in-memory save, and drives
 * them through the same kind of operations for every change. Each write first reads the current
 * revision and hands it over with an operation id. Construction ends with the chosen truck
 * unlocked.
 */
#include "Pelmora.Ledger/IsolatedPlayer.h"

#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using Platform::MainQueue::Await;

namespace {

const std::string InstallId = "isolated";

// If both arguments have the same id, only `truck` is kept, so its version of the content wins.
std::vector<TruckContent> Fleet(const TruckContent& ramenTruck, const TruckContent& truck) {
    if (truck.Registration.TruckId == ramenTruck.Registration.TruckId) return {truck};
    return {ramenTruck, truck};
}

}  // namespace

IsolatedPlayer::IsolatedPlayer(const TruckContent& ramenTruck, const TruckContent& truck)
    : IsolatedPlayer(std::make_shared<SaveGameRepository>(std::make_shared<MemorySaveStore>()), ramenTruck, truck) {}

IsolatedPlayer::IsolatedPlayer(
    std::shared_ptr<ISaveRepository> save, const TruckContent& ramenTruck, const TruckContent& truck)
    : ledger(std::make_shared<EconomyLedger>(save, InstallId, LedgerOptions{.Trucks = Fleet(ramenTruck, truck)})),
      adapter(std::make_shared<TruckLedgerAdapter>(ledger, truck.Registration.TruckId)),
      progress(std::make_shared<TruckProgressPersistenceService>(save, InstallId, truck.Registration.TruckId)) {
    const auto& registration = truck.Registration;
    if (registration.InitiallyOwned) return;
    // The ledger refuses a negative balance, so the price must be credited before the unlock.
    // Wallet() is read again afterwards because the credit has moved the revision.
    Give(registration.UnlockCurrency(), registration.UnlockPrice.Amount);
    Await(ledger->UnlockTruckAsync("unlock", Wallet().Revision, registration.TruckId));
}

TruckProgressSnapshot IsolatedPlayer::Progress() const {
    return Await(progress->LoadAsync());
}

TruckLedgerSnapshot IsolatedPlayer::Wallet() const {
    return Await(adapter->LoadAsync());
}

void IsolatedPlayer::Give(TruckWalletCurrency currency, std::int64_t amount) {
    // The revision makes the id differ between gifts: one given at revision 2 is "gift.2".
    const auto revision = Wallet().Revision;
    Await(ledger->CreditAsync("gift." + std::to_string(revision), revision, currency, amount, "isolated-gift"));
}

void IsolatedPlayer::SetLevel(std::int32_t level) {
    // Progress has its own revision; the wallet's would not fit here.
    Await(progress->SetDebugLevelAsync("level." + std::to_string(level), Progress().ProgressRevision, level));
}

}  // namespace Pelmora::Ledger
