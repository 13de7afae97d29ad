/*
 * Checks and orders the player's balances, items and trucks once, in the constructor, and answers
 * questions about them afterwards. The lookups treat a truck without a list of items like one with
 * an empty list. The star rating builds on that lookup, so it needs no special case for such a
 * truck.
 */
#include "Pelmora.Ledger/LedgerSnapshot.h"

#include <algorithm>

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Ledger {

using Platform::ArgumentException;
using Platform::RequireAtLeast;

// The save revision is the only number taken without a range check, because -1 is a valid value
// for it.
LedgerSnapshot::LedgerSnapshot(std::int64_t ledgerRevision, std::int64_t coinBalance, std::int64_t gemBalance,
    ItemIdsByTruck purchasedItemIdsByTruck, std::vector<std::string> ownedTruckIds, std::int64_t saveGameRevision)
    : LedgerRevision(RequireAtLeast(ledgerRevision, 0, "ledgerRevision")),
      CoinBalance(RequireAtLeast(coinBalance, 0, "coinBalance")),
      GemBalance(RequireAtLeast(gemBalance, 0, "gemBalance")),
      PurchasedItemIdsByTruck(std::move(purchasedItemIdsByTruck)), OwnedTruckIds(std::move(ownedTruckIds)),
      SaveGameRevision(saveGameRevision) {
    for (auto& [truckId, itemIds] : PurchasedItemIdsByTruck) {
        if (!Core::Domain::TruckRegistry::IsValidTruckId(truckId))
            throw ArgumentException("Purchased item ownership has an invalid truck ID.", "purchasedItemIdsByTruck");
        std::ranges::sort(itemIds, Platform::OrdinalLess());
    }
    std::ranges::sort(OwnedTruckIds, Platform::OrdinalLess());
    // unique drops only equal neighbors, so the sort must come first: truck1, truck0, truck1
    // becomes truck0, truck1.
    OwnedTruckIds.erase(std::ranges::unique(OwnedTruckIds).begin(), OwnedTruckIds.end());
    // Also refuses an empty list of trucks.
    if (!OwnsTruck("truck0")) throw ArgumentException("Truck 0 must remain owned.", "ownedTruckIds");
}

bool LedgerSnapshot::OwnsTruck(std::string_view truckId) const {
    return std::ranges::find(OwnedTruckIds, truckId) != OwnedTruckIds.end();
}

const LedgerSnapshot::ItemIds& LedgerSnapshot::PurchasedItemIdsForTruck(std::string_view truckId) const {
    // Static, so that the returned reference stays valid after the call. Any other result refers
    // into this snapshot and lasts only as long as it does.
    static const ItemIds none;
    const auto itemIds = PurchasedItemIdsByTruck.find(truckId);
    return itemIds == PurchasedItemIdsByTruck.end() ? none : itemIds->second;
}

std::int32_t LedgerSnapshot::StarRating(const Core::Domain::TruckRegistration& truck) const {
    const auto purchased = static_cast<std::int64_t>(PurchasedItemIdsForTruck(truck.TruckId).size());
    return static_cast<std::int32_t>(
        Core::Application::TruckShopPolicy::GetTruckStarRating(purchased, truck.CatalogItemCount));
}

}  // namespace Pelmora::Ledger
