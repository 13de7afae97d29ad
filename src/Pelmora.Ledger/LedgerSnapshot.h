#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckLedgerPersistence.h"
#include "Pelmora.Core.Application/Commerce/TruckShopPurchaseDefinition.h"
#include "Pelmora.Core.Application/Commerce/WalletSnapshot.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Ledger {

using TruckWalletCurrency = Core::Domain::TruckWalletCurrency;

// The player's balances, items and trucks after a load or an operation of the ledger.
struct LedgerSnapshot {
    using ItemIds = std::vector<std::string>;
    using ItemIdsByTruck = std::map<std::string, ItemIds, Platform::OrdinalLess>;

    std::int64_t LedgerRevision;  // number of entries in the ledger
    std::int64_t CoinBalance;
    std::int64_t GemBalance;
    ItemIdsByTruck PurchasedItemIdsByTruck;  // the ids are in alphabetical order
    std::vector<std::string> OwnedTruckIds;
    std::int64_t SaveGameRevision;  // -1 if there is no save

    LedgerSnapshot(std::int64_t ledgerRevision, std::int64_t coinBalance, std::int64_t gemBalance,
        ItemIdsByTruck purchasedItemIdsByTruck, std::vector<std::string> ownedTruckIds, std::int64_t saveGameRevision);

    bool OwnsTruck(std::string_view truckId) const;
    const ItemIds& PurchasedItemIdsForTruck(std::string_view truckId) const;
    // The truck's stars, 0 to 5: the more of its items the player owns, the more stars.
    std::int32_t StarRating(const Core::Domain::TruckRegistration& truck) const;
    std::int64_t Balance(TruckWalletCurrency currency) const {
        return currency == TruckWalletCurrency::Coin ? CoinBalance : GemBalance;
    }
    Core::Application::WalletSnapshot Wallet() const {
        return {LedgerRevision, CoinBalance, GemBalance, SaveGameRevision};
    }
    Core::Application::TruckLedgerSnapshot ForTruck(const std::string& truckId) const {
        return {truckId, LedgerRevision, CoinBalance, GemBalance, PurchasedItemIdsForTruck(truckId), OwnedTruckIds,
            SaveGameRevision};
    }
};

using SaveCommitStatus = Core::Application::SaveCommitStatus;
using TruckPurchaseOutcome = Core::Application::TruckPurchaseOutcome;

struct LedgerCommitResult {
    SaveCommitStatus Status;
    TruckPurchaseOutcome Outcome;
    LedgerSnapshot Snapshot;
};

struct SettlementCommitResult {
    SaveCommitStatus Status;
    Core::Application::TruckProgressSnapshot Progress;
    LedgerSnapshot Ledger;
};

}  // namespace Pelmora::Ledger
