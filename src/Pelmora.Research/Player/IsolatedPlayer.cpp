/*
 * Builds a player for one truck, plus the ramen truck, whose save exists only in memory. The
 * ledger and the progress service share a repository and an install id, so money, items and level
 * belong to the same save. The longer constructor runs the shorter one first, then sets level and
 * purchases through these services. Progress and Wallet load from the save at each call and block
 * until the result is there.
 */
#include "Pelmora.Research/Player/IsolatedPlayer.h"

#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Research/Player/ResearchPlayerSetup.h"
#include "Pelmora.Truck0.Engine/Truck0Description.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Platform::MainQueue::Await;

namespace {

// Every save begins with the ramen truck, and these also with the other one.
std::vector<TruckContent> FleetWith(TruckContent truck) {
    truck.Registration.InitiallyOwned = true;
    const auto& ramenTruck = Truck0::Engine::Truck0Description().Content;
    // The list then holds the ramen truck's own description once, and the passed copy is dropped.
    if (truck.Registration.TruckId == ramenTruck.Registration.TruckId) return {ramenTruck};
    return {ramenTruck, std::move(truck)};
}

}  // namespace

IsolatedPlayer::IsolatedPlayer(TruckContent truck) {
    const std::string installId = "isolated";
    // Copied here because FleetWith takes over `truck` below, while the adapter and the progress
    // service still need the id.
    const auto truckId = truck.Registration.TruckId;
    const auto save = std::make_shared<SaveGameRepository>(std::make_shared<MemorySaveStore>());
    ledger = std::make_shared<Ledger::EconomyLedger>(
        save, installId, Ledger::LedgerOptions{.Trucks = FleetWith(std::move(truck))});
    adapter = std::make_shared<Ledger::TruckLedgerAdapter>(ledger, truckId);
    progress = std::make_shared<TruckProgressPersistenceService>(save, installId, truckId);
}

IsolatedPlayer::IsolatedPlayer(const TruckContent& truck, std::int32_t level, std::vector<std::string> purchasedItemIds)
    : IsolatedPlayer(truck) {
    Await(SetUpPlayerAsync(
        {.Truck = truck, .Level = level, .PurchasedItemIds = std::move(purchasedItemIds)}, ledger, progress));
}

TruckProgressSnapshot IsolatedPlayer::Progress() const {
    return Await(progress->LoadAsync());
}

TruckLedgerSnapshot IsolatedPlayer::Wallet() const {
    return Await(adapter->LoadAsync());
}

}  // namespace Pelmora::Research
