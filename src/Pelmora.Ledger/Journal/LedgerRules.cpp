/*
 * Dispatches on an entry's kind to find the rule that checks it, to tell whether it alters the
 * owned trucks and items, and to carry out that change. ChangesOwnership and
 * ApplyOwnershipMutation have to agree: wherever the second can alter something, the first returns
 * true. A kind that starts to touch ownership therefore needs a case in both.
 */
#include "Pelmora.Ledger/Journal/LedgerRules.h"

namespace Pelmora::Ledger {

void LedgerRules::Check(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    // A new kind needs its own case, because the switch has no default that would reject it.
    switch (entry.Kind) {
        using enum LedgerOperationKind;
        case Credit: return CheckCredit(entry, before, configuration);
        case ShopPurchase: return CheckShopPurchase(entry, before, configuration);
        case TruckUnlock: return CheckTruckUnlock(entry, before, configuration);
        case TravelLocationUnlock: return CheckTravelLocationUnlock(entry, before, configuration);
        case GemToCoinExchange: return CheckGemToCoinExchange(entry, before, configuration);
        case AdminAdjustment: return CheckAdminAdjustment(entry, before, configuration);
        case DebugAdjustment: return CheckDebugAdjustment(entry, before, configuration);
        case DebugOwnershipSnapshot: return CheckDebugOwnershipSnapshot(entry, before, configuration);
        case DebugPlayerParameters: return CheckDebugPlayerParameters(entry, before, configuration);
    }
}

bool LedgerRules::ChangesOwnership(const LedgerEntry& entry, const LedgerOwnership& before) {
    switch (entry.Kind) {
        using enum LedgerOperationKind;
        // Even a refused purchase adds an empty list of items for a truck that has no list yet.
        case ShopPurchase: return entry.IsApplied() || !before.PurchasedItemIds.contains(entry.TruckId);
        case TruckUnlock: return entry.IsApplied();
        case DebugOwnershipSnapshot:
        case DebugPlayerParameters: return true;
        default: return false;
    }
}

void LedgerRules::ApplyOwnershipMutation(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration) {
    switch (entry.Kind) {
        using enum LedgerOperationKind;
        case ShopPurchase: {
            // Runs before the outcome is tested, because operator[] creates the empty list that
            // ChangesOwnership reports even for a refused purchase.
            auto& itemIds = ownership.PurchasedItemIds[entry.TruckId];
            // Ownership holds the id that the configuration returns for this truck and item, while
            // the entry keeps the id as it was recorded.
            if (entry.IsApplied()) itemIds.emplace(configuration.CanonicalOwnedItemId(entry.TruckId, entry.ItemId));
            break;
        }
        case TruckUnlock:
            if (!entry.IsApplied()) break;
            ownership.TruckIds.insert(entry.TruckId);
            // try_emplace leaves an existing list alone, so items recorded for the truck before
            // its unlock are kept.
            ownership.PurchasedItemIds.try_emplace(entry.TruckId);
            break;
        case DebugOwnershipSnapshot: return ApplyDebugOwnershipSnapshot(entry, ownership, configuration);
        case DebugPlayerParameters: return ApplyDebugPlayerParameters(entry, ownership, configuration);
        default: break;
    }
}

}  // namespace Pelmora::Ledger
