/*
 * Decides by an entry's kind which rule it must pass and what it does to the trucks and items
 * owned. ChangesOwnership answers from the state before the entry, and ApplyOwnershipMutation
 * makes the change for purchases and truck unlocks.
 */
#include "Pelmora.Truck0.Application/Shop/LedgerRules.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Application {

void LedgerRules::Check(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    switch (entry.Kind) {
        using enum LedgerOperationKind;
        case Credit: return CheckCredit(entry, before, configuration);
        case ShopPurchase: return CheckShopPurchase(entry, before, configuration);
        case TruckUnlock: return CheckTruckUnlock(entry, before, configuration);
        case TravelLocationUnlock: return CheckTravelLocationUnlock(entry, before, configuration);
        // The debug kinds named in ChangesOwnership end up here too.
        default: throw Platform::InvalidDataException("Unknown economy ledger operation kind.");
    }
}

bool LedgerRules::ChangesOwnership(const LedgerEntry& entry, const LedgerOwnership& before) {
    switch (entry.Kind) {
        using enum LedgerOperationKind;
        // Even a purchase that was not applied counts if the truck has no item set yet, because
        // ApplyOwnershipMutation then creates an empty one.
        case ShopPurchase: return entry.IsApplied() || !before.PurchasedItemIds.contains(entry.TruckId);
        case TruckUnlock: return entry.IsApplied();
        case DebugOwnershipSnapshot:
        case DebugPlayerParameters: return true;
        default: return false;
    }
}

void LedgerRules::ApplyOwnershipMutation(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration) {
    if (entry.Kind == LedgerOperationKind::ShopPurchase) {
        // The lookup itself creates the set, so it stands before the test for an applied entry.
        auto& itemIds = ownership.PurchasedItemIds[entry.TruckId];
        if (entry.IsApplied()) itemIds.emplace(configuration.CanonicalOwnedItemId(entry.TruckId, entry.ItemId));
    } else if (entry.Kind == LedgerOperationKind::TruckUnlock && entry.IsApplied()) {
        ownership.TruckIds.insert(entry.TruckId);
        // Leaves a set that is already there untouched.
        ownership.PurchasedItemIds.try_emplace(entry.TruckId);
    }
}

}  // namespace Pelmora::Truck0::Application
