/*
 * Builds the snapshot of a wallet and one truck's purchases, with sorted id lists and checked
 * values.
 */
#include "Pelmora.Core.Application/Commerce/TruckLedgerSnapshot.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

// Sorting makes the lists independent of the order in which the caller collected the ids.
// Duplicates are kept.
std::vector<std::string> Sorted(std::vector<std::string> ids) {
    std::ranges::sort(ids, Platform::OrdinalLess());
    return ids;
}

}  // namespace

TruckLedgerSnapshot::TruckLedgerSnapshot(std::string truckId, std::int64_t revision, std::int64_t coins,
    std::int64_t gems, std::vector<std::string> purchasedItems, std::vector<std::string> ownedTrucks,
    std::int64_t saveRevision)
    : TruckId(std::move(truckId)), Revision(revision), CoinBalance(coins), GemBalance(gems),
      PurchasedItemIds(Sorted(std::move(purchasedItems))), OwnedTruckIds(Sorted(std::move(ownedTrucks))),
      SaveRevision(saveRevision) {
    // Checks the member, because the parameter has already been moved from.
    if (!Domain::TruckRegistry::IsValidTruckId(TruckId))
        throw Platform::ArgumentException("Invalid truck ID.", "truckId");
    // Zero is valid for all three numbers, as for an empty wallet; a negative one throws.
    for (const auto number : {revision, coins, gems}) Platform::RequireAtLeast(number, 0, "revision");
}

bool TruckLedgerSnapshot::IsOwned() const {
    return std::ranges::find(OwnedTruckIds, TruckId) != OwnedTruckIds.end();
}

}  // namespace Pelmora::Core::Application
