/*
 * Buys shop items by writing ledger entries and checks such entries against the history before
 * them. PurchaseAsync first looks for an entry with the same operation id and, if it finds one,
 * verifies it and returns the recorded result. Otherwise it checks the catalog, the revision and
 * the truck, and lets Evaluate decide the outcome. A refusal by Evaluate is recorded too, with its
 * reason and without a change of balance. CheckShopPurchase calls Evaluate again, so a changed
 * decision there can make entries that are already stored invalid.
 */
#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Transactions/DailySources.h"
#include "Pelmora.Ledger/Transactions/TruckLevels.h"

// Purchases of items in the trucks' shops.
namespace Pelmora::Ledger {

using Core::Application::TruckShopItemState;
using Core::Application::TruckShopPurchaseDefinition;
using Platform::InvalidDataException;
using Platform::RequireData;
using Outcome = TruckPurchaseOutcome;

namespace {

// Returns Applied if the player can buy the item now, otherwise the reason why not.
Outcome Evaluate(const TruckShopPurchaseDefinition& item, std::string_view truckId, std::int32_t truckLevel,
    const LedgerHistory& economy, const LedgerConfiguration& configuration) {
    // Ownership is looked up by the canonical id, because the shop table's id for an item can
    // differ from the one under which the player owns it.
    const auto isOwned = [&](std::string_view itemId) {
        return economy.Ownership().OwnsItem(truckId, configuration.CanonicalOwnedItemId(truckId, itemId));
    };
    // The item's state is decided before the price, so an item that is locked by level reports
    // LockedByLevel even if the player also lacks the money.
    switch (Core::Application::TruckShopPolicy::GetItemState(item, truckLevel, isOwned)) {
        case TruckShopItemState::Purchased: return Outcome::AlreadyPurchased;
        case TruckShopItemState::HiddenByPrerequisite: return Outcome::PrerequisiteMissing;
        case TruckShopItemState::LockedByLevel: return Outcome::LockedByLevel;
        case TruckShopItemState::Available: break;
    }
    // A balance equal to the price is enough: with a price of 100, a balance of 100 gives Applied
    // and 99 gives InsufficientFunds.
    return economy.Balance(item.Currency) < item.Price ? Outcome::InsufficientFunds : Outcome::Applied;
}

// Throws if a repeated operation id is used for another purchase than the recorded one.
void CheckReplay(const LedgerEntry& recorded, const std::string& truckId, const std::string& itemId,
    const std::string& catalogFingerprint, const LedgerConfiguration& configuration) {
    if (recorded.Kind != LedgerOperationKind::ShopPurchase || recorded.TruckId != truckId ||
        recorded.CatalogFingerprint != catalogFingerprint)
        throw InvalidDataException("Truck shop purchase replay does not match its durable ledger entry.");
    // Uses the catalog of the recorded purchase, which need not be the current one any more.
    const auto& catalog = configuration.ResolveEntryPurchaseCatalog(truckId, catalogFingerprint);
    const TruckShopPurchaseDefinition* item;
    try {
        item = &catalog.RequirePurchase(itemId);
    } catch (const Platform::KeyNotFoundException&) {
        throw InvalidDataException("Truck shop purchase replay references an unknown item.", std::current_exception());
    }
    // `itemId` may be the item's id in an older shop table. The entry has the id in the table of the purchase.
    if (recorded.ItemId != item->ItemId)
        throw InvalidDataException("Truck shop purchase replay does not match its durable ledger item.");
}

}  // namespace

Platform::Task<LedgerCommitResult> EconomyLedger::PurchaseAsync(std::string operationId,
    std::int64_t expectedLedgerRevision, std::string truckId, std::string itemId, std::string catalogFingerprint,
    DailySource dailySource, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedLedgerRevision);
    context->Configuration.Trucks().Require(truckId);

    const auto purchase = [=](LedgerTransaction& save) {
        const auto& configuration = save.Configuration();
        // A recorded operation is answered before the catalog and revision checks, because a
        // repeated call may carry a fingerprint and a revision that were current only at its first
        // run.
        if (const auto recorded = save.Find(operationId)) {
            CheckReplay(*recorded, truckId, itemId, catalogFingerprint, configuration);
            // The daily source has to agree as well, since it was recorded together with the
            // purchase.
            DailySources::ValidateDailyPurchaseReplay(save, operationId, truckId, dailySource);
            return save.Replay(*recorded);
        }
        const auto& catalog = configuration.RequireCurrentPurchaseCatalog(truckId, catalogFingerprint);
        // An unknown item throws even if the revision is stale too, because the lookup comes
        // first.
        const auto& item = catalog.RequirePurchase(itemId);
        if (save.Economy().Revision() != expectedLedgerRevision) return save.Stale();
        // Unlike the refusals by Evaluate, this throws and leaves no entry. CheckShopPurchase
        // relies on it and rejects an entry for a truck that was not owned.
        if (!save.Economy().Ownership().OwnsTruck(truckId))
            throw Platform::InvalidOperationException("Cannot purchase content for an unowned truck.");

        // The id comes from the catalog and not from the argument, which may be an older id of the
        // item. The truck's level is stored so that CheckShopPurchase can repeat the decision with
        // the level of that moment.
        LedgerEntryFields entry{
            .OperationId = operationId,
            .Kind = LedgerOperationKind::ShopPurchase,
            .Currency = item.Currency,
            .Amount = item.Price,
            .TruckId = truckId,
            .ItemId = item.ItemId,
            .CatalogFingerprint = catalogFingerprint,
            .TruckLevel = TruckLevels::Read(save, truckId),
        };
        entry.Outcome = Evaluate(item, truckId, entry.TruckLevel, save.Economy(), configuration);
        // Amount holds the price in any case, but only an applied purchase changes the balance: a
        // price of 250 gives a delta of -250, and a refused one leaves it at 0.
        if (entry.Outcome == Outcome::Applied) entry.SetDelta(-item.Price);
        const auto& purchase = save.Add(std::move(entry));
        // Needs the added entry, so it follows Add. It also runs for refused purchases and
        // receives the entry with its outcome.
        DailySources::RecordDailyPurchaseSource(save, purchase, dailySource);
        return save.Applied();
    };
    co_return co_await context->Run(purchase, std::move(token));
}

// Finds the catalog that was valid for the entry. An unknown fingerprint in a stored entry is
// reported as bad data instead of a bad argument.
const LedgerConfiguration::Catalog& LedgerRules::CatalogOf(
    const LedgerEntry& entry, const LedgerConfiguration& configuration) {
    try {
        return configuration.ResolveEntryPurchaseCatalog(entry.TruckId, entry.CatalogFingerprint);
    } catch (const Platform::ArgumentException&) {
        throw InvalidDataException("Shop ledger references an unknown catalog fingerprint.", std::current_exception());
    }
}

void LedgerRules::CheckShopPurchase(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    // The level is checked against its limits here because Evaluate takes it from the entry and
    // not from the history.
    RequireData(entry.Reason.empty() && entry.TruckLevel >= 1 && entry.TruckLevel <= 99,
        "Shop purchase provenance is invalid.");
    const auto& catalog = CatalogOf(entry, configuration);
    const TruckShopPurchaseDefinition* item;
    try {
        item = &catalog.RequirePurchase(entry.ItemId);
    } catch (const Platform::KeyNotFoundException&) {
        throw InvalidDataException("Shop purchase references an unknown item.", std::current_exception());
    }
    // RequirePurchase also accepts an id that the item had in an older shop table. The entry must have the id in the
    // table that was valid at the purchase.
    RequireData(entry.ItemId == item->ItemId && entry.Currency == item->Currency && entry.Amount == item->Price,
        "Shop purchase price or currency does not match the pinned catalog.");
    RequireData(before.Ownership().OwnsTruck(entry.TruckId), "Shop purchase references an unowned truck.");
    // Refusals are checked as strictly as purchases: an entry with InsufficientFunds fails if the
    // earlier history had enough money for the item.
    RequireData(entry.Outcome == Evaluate(*item, entry.TruckId, entry.TruckLevel, before, configuration),
        "Shop purchase outcome does not match replayed history.");
    // An applied entry must take exactly the price, and a refused one must leave the balance
    // alone.
    RequireData(entry.ChangesBalanceBy(entry.IsApplied() ? -item->Price : 0),
        "Shop purchase deltas do not match the recorded outcome.");
}

}  // namespace Pelmora::Ledger
