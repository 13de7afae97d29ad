/*
 * Packs the set of shop items that a truck owns into the amount of one ledger entry, one bit per
 * item. A new snapshot is encoded and recorded in a transaction, and its check decodes the number
 * again before it is applied to the ownership. The bits follow the order of the catalog's item
 * list, so a number has meaning only with the catalog that encoded it, and the entry stores that
 * catalog's fingerprint. Balance adjustments share the file but move money and name no truck.
 */
#include "Pelmora.Ledger/Transactions/DebugOwnership.h"

#include <algorithm>

#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

// The ledger entries with which development tools set the balances and the items of a truck.
namespace Pelmora::Ledger {

using Platform::InvalidDataException;
using Platform::RequireData;

namespace {

constexpr std::string_view BalanceReason = "debug-wallet-adjustment", OwnershipReason = "debug-ownership-snapshot";
// A signed 64-bit number has bits 0 to 62 below its sign bit. A 64th item would make the mask
// negative, which Decode rejects.
constexpr std::int64_t MaximumItems = 63;

// The caller picks the exception: a bad argument in Encode, damaged data in Decode. Only direct
// prerequisites are looked up, but each of them must be in the list and is then checked itself, so
// whole chains are covered.
template <class Failure>
void RequirePrerequisites(std::span<const std::string> itemIds, const DebugOwnership::Catalog& catalog) {
    for (const auto& itemId : itemIds) {
        const auto& needed = catalog.RequirePurchase(itemId).PrerequisiteItemId;
        if (!needed.empty() && std::ranges::find(itemIds, needed) == itemIds.end())
            throw Failure("Debug ownership is missing prerequisite " + needed + " for " + itemId + ".");
    }
}

}  // namespace

std::int64_t DebugOwnership::Encode(std::span<const std::string> itemIds, const Catalog& catalog) {
    if (catalog.ItemCount() > MaximumItems)
        throw Platform::InvalidOperationException("Debug ownership snapshots support at most 63 catalog items.");
    std::vector<std::string> owned;
    // Takes the id from the catalog's own record, because the loop below compares with the
    // catalog's ids.
    for (const auto& itemId : itemIds) owned.push_back(catalog.RequirePurchase(itemId).ItemId);
    RequirePrerequisites<Platform::ArgumentException>(owned, catalog);
    std::int64_t mask = 0;
    // Items at positions 0 and 2 give 1 + 4 = 5. A duplicate sets the same bit again, and an empty
    // list gives 0.
    for (std::int64_t i = 0; i < catalog.ItemCount(); ++i)
        if (std::ranges::find(owned, catalog.ItemIds()[i]) != owned.end()) mask |= std::int64_t{1} << i;
    return mask;
}

std::vector<std::string> DebugOwnership::Decode(std::int64_t mask, const Catalog& catalog) {
    // The item count must be checked before the shifts below, since shifting a 64-bit number by 64
    // or more is undefined.
    if (mask < 0 || catalog.ItemCount() > MaximumItems)
        throw InvalidDataException("Debug ownership snapshot mask is invalid.");
    // With three items, mask 5 shifted by 3 leaves 0 and passes, while mask 8 leaves 1 and is
    // rejected.
    if (mask >> catalog.ItemCount())
        throw InvalidDataException("Debug ownership snapshot references items outside the pinned catalog.");
    std::vector<std::string> owned;
    for (std::int64_t i = 0; i < catalog.ItemCount(); ++i)
        if (mask >> i & 1) owned.push_back(catalog.ItemIds()[i]);
    RequirePrerequisites<InvalidDataException>(owned, catalog);
    return owned;
}

void DebugOwnership::Replace(
    LedgerOwnership& ownership, std::int64_t mask, const Catalog& catalog, const LedgerConfiguration& configuration) {
    auto& itemIds = ownership.PurchasedItemIds[catalog.TruckId()];
    itemIds.clear();
    for (const auto& itemId : Decode(mask, catalog))
        itemIds.emplace(configuration.CanonicalOwnedItemId(catalog.TruckId(), itemId));
}

Platform::Task<LedgerCommitResult> EconomyLedger::SetDebugPurchasedItemsAsync(std::string operationId,
    std::int64_t expectedLedgerRevision, std::string truckId, std::vector<std::string> purchasedItemIds,
    std::string catalogFingerprint, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedLedgerRevision);
    const auto set = [=](LedgerTransaction& save) {
        const auto createEntry = [&](const LedgerConfiguration::Catalog& catalog) {
            return LedgerEntryFields{.OperationId = operationId,
                .Kind = LedgerOperationKind::DebugOwnershipSnapshot,
                .Amount = DebugOwnership::Encode(purchasedItemIds, catalog),
                .TruckId = truckId,
                .CatalogFingerprint = catalog.Fingerprint(),
                .Reason = std::string(OwnershipReason)};
        };
        // Comes before the revision comparison: a retry still carries the revision from before its
        // first success and would otherwise be reported as stale.
        if (const auto recorded = save.Find(operationId)) {
            auto repeated = createEntry(save.Configuration().ResolveEntryPurchaseCatalog(truckId, catalogFingerprint));
            // The request cannot know its sequence number, so it is copied from the entry. All the
            // other fields must match.
            repeated.Sequence = recorded->Sequence;
            RequireData(static_cast<const LedgerEntryFields&>(*recorded) == repeated,
                "Debug ownership replay does not match its durable ledger entry.");
            return save.Replay(*recorded);
        }
        // The entry is built before the revision is compared, so unknown items or missing
        // prerequisites throw even if the revision is stale.
        auto entry = createEntry(save.Configuration().RequireCurrentPurchaseCatalog(truckId, catalogFingerprint));
        return save.Economy().Revision() == expectedLedgerRevision ? save.Record(std::move(entry)) : save.Stale();
    };
    co_return co_await context->Run(set, std::move(token));
}

void LedgerRules::CheckDebugAdjustment(const LedgerEntry& entry, const LedgerHistory&, const LedgerConfiguration&) {
    if (!entry.IsApplied() || entry.Amount == 0 || !entry.TruckId.empty() || !entry.ItemId.empty() ||
        !entry.CatalogFingerprint.empty() || entry.TruckLevel != 0 || entry.Reason != BalanceReason)
        throw InvalidDataException("Debug balance entry fields are inconsistent.");
    // The amount is the signed change itself, so it may be negative, and only zero is refused.
    if (!entry.ChangesBalanceBy(entry.Amount))
        throw InvalidDataException("Debug balance deltas do not match their currency and amount.");
}

void LedgerRules::CheckDebugOwnershipSnapshot(
    const LedgerEntry& entry, const LedgerHistory&, const LedgerConfiguration& configuration) {
    const auto& catalog = CatalogOf(entry, configuration);
    // The amount is a mask here and not money, so the entry must leave the balances unchanged.
    if (!entry.IsApplied() || entry.Currency != TruckWalletCurrency::Coin || entry.Amount < 0 ||
        !entry.ChangesBalanceBy(0) || !entry.ItemId.empty() || entry.TruckLevel != 0 || entry.Reason != OwnershipReason)
        throw InvalidDataException("Debug ownership entry fields are inconsistent.");
    // Called only for its exceptions; the decoded items are not needed here.
    DebugOwnership::Decode(entry.Amount, catalog);
}

void LedgerRules::ApplyDebugOwnershipSnapshot(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration) {
    DebugOwnership::Replace(ownership, entry.Amount, CatalogOf(entry, configuration), configuration);
}

}  // namespace Pelmora::Ledger
