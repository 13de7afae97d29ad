/*
 * Replays entries one by one into balances and ownership. Add checks each entry against the state
 * left by those before it, so order matters. A new ownership state is stored only when an entry
 * changes it, and OwnershipAt searches these states by revision.
 */
#include "Pelmora.Ledger/Journal/LedgerHistory.h"

#include <algorithm>

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Ledger {

using Platform::RequireData;

const LedgerOwnership::Ids& LedgerOwnership::PurchasedItemIdsForTruck(std::string_view truckId) const {
    // Lets the function return a reference for a truck without purchases.
    static const Ids none;
    const auto itemIds = PurchasedItemIds.find(truckId);
    return itemIds == PurchasedItemIds.end() ? none : itemIds->second;
}

std::int32_t LedgerOwnership::StarRating(const LedgerConfiguration::Catalog& catalog) const {
    return static_cast<std::int32_t>(Core::Application::TruckShopPolicy::GetTruckStarRating(
        static_cast<std::int64_t>(PurchasedItemIdsForTruck(catalog.TruckId()).size()), catalog.ItemCount()));
}

LedgerHistory::LedgerHistory(const LedgerConfiguration& configuration) {
    auto initial = std::make_shared<LedgerOwnership>();
    for (const auto& truckId : configuration.Trucks().InitiallyOwnedTruckIds()) initial->TruckIds.insert(truckId);
    // This state at revision 0 keeps the list from being empty, which Ownership() and OwnershipAt
    // rely on.
    ownership.push_back({0, std::move(initial)});
}

void LedgerHistory::Add(std::shared_ptr<const LedgerEntry> entry, const LedgerConfiguration& configuration) {
    // Find depends on this too: it looks for sequence n at index n - 1.
    RequireData(entry->Sequence == Revision() + 1, "Economy ledger sequences must be contiguous and unique.");
    LedgerRules::Check(*entry, *this, configuration);
    // Sums stay in locals until the checks pass: 30 coins with a delta of -50 throws and leaves
    // 30.
    const auto nextCoins = Platform::CheckedAdd(coins, entry->CoinDelta);
    const auto nextGems = Platform::CheckedAdd(gems, entry->GemDelta);
    RequireData(nextCoins >= 0 && nextGems >= 0, "Economy ledger cannot produce a negative balance.");
    if (LedgerRules::ChangesOwnership(*entry, Ownership())) {
        // Works on a copy, because OwnershipAt still needs the earlier state.
        auto next = std::make_shared<LedgerOwnership>(Ownership());
        LedgerRules::ApplyOwnershipMutation(*entry, *next, configuration);
        ownership.push_back({entry->Sequence, std::move(next)});
    }
    coins = nextCoins;
    gems = nextGems;
    entries.Add(std::move(entry));
}

const LedgerOwnership& LedgerHistory::OwnershipAt(std::int64_t revision) const {
    // With changes at 0, 3 and 7, revision 5 finds 7 and steps back to 3. The revision must not be
    // negative.
    return *std::prev(std::ranges::upper_bound(ownership, revision, {}, &OwnershipChange::Revision))->State;
}

}  // namespace Pelmora::Ledger
