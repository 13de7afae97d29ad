#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Ledger/Journal/LedgerConfiguration.h"
#include "Pelmora.Ledger/Journal/LedgerEntry.h"
#include "Platform.Base/Records.h"

namespace Pelmora::Ledger {

// The trucks and items that the player owns.
struct LedgerOwnership {
    using Ids = std::set<std::string, std::less<>>;

    std::map<std::string, Ids, std::less<>> PurchasedItemIds{{"truck0", {}}};  // by truck id; a set may be empty
    Ids TruckIds;

    const Ids& PurchasedItemIdsForTruck(std::string_view truckId) const;
    bool OwnsTruck(std::string_view truckId) const { return TruckIds.contains(truckId); }
    bool OwnsItem(std::string_view truckId, std::string_view itemId) const {
        return PurchasedItemIdsForTruck(truckId).contains(itemId);
    }
    // The truck's permanent stars, 0 to 5: the more items of this shop the player owns, the more stars.
    std::int32_t StarRating(const LedgerConfiguration::Catalog& catalog) const;
};

// The ledger's entries in order, with the balances and the ownership that are computed from them.
class LedgerHistory {
public:
    using EntryList = Platform::RecordList<LedgerEntry, &LedgerEntry::OperationId>;

    explicit LedgerHistory(const LedgerConfiguration& configuration);

    // Adds the next entry. Throws an InvalidDataException if the entry breaks a rule of the ledger.
    void Add(std::shared_ptr<const LedgerEntry> entry, const LedgerConfiguration& configuration);

    const EntryList& Entries() const { return entries; }
    // The entry with this operation id; null if there is none.
    std::shared_ptr<const LedgerEntry> Find(std::string_view operationId) const { return entries.Find(operationId); }
    // The entry with this operation id and this sequence; null if there is none.
    const LedgerEntry* Find(std::string_view operationId, std::int64_t sequence) const {
        if (sequence < 1 || sequence > Revision()) return nullptr;
        const auto& entry = entries[static_cast<std::size_t>(sequence - 1)];
        return entry.OperationId == operationId ? &entry : nullptr;
    }
    std::int64_t Revision() const { return static_cast<std::int64_t>(entries.Size()); }
    std::int64_t CoinBalance() const { return coins; }
    std::int64_t GemBalance() const { return gems; }
    std::int64_t Balance(TruckWalletCurrency currency) const {
        return currency == TruckWalletCurrency::Coin ? coins : gems;
    }
    const LedgerOwnership& Ownership() const { return *ownership.back().State; }
    // The trucks and items that the player owned when the ledger had `revision` entries.
    const LedgerOwnership& OwnershipAt(std::int64_t revision) const;

private:
    struct OwnershipChange {
        std::int64_t Revision;  // number of ledger entries when the ownership changed
        std::shared_ptr<const LedgerOwnership> State;
    };

    EntryList entries;
    std::int64_t coins = 0;
    std::int64_t gems = 0;
    std::vector<OwnershipChange> ownership;
};

}  // namespace Pelmora::Ledger
