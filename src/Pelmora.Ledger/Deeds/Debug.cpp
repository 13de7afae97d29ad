/*
 * Records two kinds of ledger entries for development tools: a signed change of one balance, and a
 * snapshot of one truck's items, packed as a bit mask into the entry's Amount. Both commands look
 * for their operation id first and replay a matching entry; only a new operation is compared with
 * the expected revision and recorded. The Check functions hold entries to the same form that the
 * commands write, and the Apply function turns a mask back into owned items. The order of the
 * catalog's items gives the bits their meaning, so encoding and decoding need the same catalog.
 */
#include <algorithm>

#include "Pelmora.Ledger/Deeds/DebugOwnership.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

// Balances and items that development tools set.
namespace Pelmora::Ledger {

using Platform::ArgumentOutOfRangeException;
using Platform::InvalidDataException;

namespace {

constexpr std::string_view BalanceReason = "debug-wallet-adjustment", OwnershipReason = "debug-ownership-snapshot";
// Items use bits 0 to 62 of a signed 64-bit number. The sign bit stays clear, so a valid mask is
// never negative.
constexpr std::int64_t MaximumItems = 63;

// Failure is the exception type: a bad list from a caller is an argument error, a bad mask from an
// entry is invalid data.
template <class Failure>
void RequirePrerequisites(std::span<const std::string> itemIds, const DebugOwnership::Catalog& catalog) {
    // Looks only at direct prerequisites, but does so for each item, which covers chains. If C
    // needs B and B needs A, the list C, B fails at B. The order of the list does not matter.
    for (const auto& itemId : itemIds) {
        const auto& needed = catalog.RequirePurchase(itemId).PrerequisiteItemId;
        if (!needed.empty() && std::ranges::find(itemIds, needed) == itemIds.end())
            throw Failure("Debug ownership is missing prerequisite " + needed + " for " + itemId + ".");
    }
}

}  // namespace

// Order and duplicates in the list do not change the mask. With the catalog A, B, C, both "C, A"
// and "A, C, A" set bits 0 and 2, which gives 5.
std::int64_t DebugOwnership::Encode(std::span<const std::string> itemIds, const Catalog& catalog) {
    if (catalog.ItemCount() > MaximumItems)
        throw Platform::InvalidOperationException("Debug ownership snapshots support at most 63 catalog items.");
    std::vector<std::string> owned;
    for (const auto& itemId : itemIds) owned.push_back(catalog.RequirePurchase(itemId).ItemId);
    RequirePrerequisites<Platform::ArgumentException>(owned, catalog);
    std::int64_t mask = 0;
    // The shifted 1 must be 64 bits wide, since i can reach 62.
    for (std::int64_t i = 0; i < catalog.ItemCount(); ++i)
        if (std::ranges::find(owned, catalog.ItemIds()[i]) != owned.end()) mask |= std::int64_t{1} << i;
    return mask;
}

// Returns the items in catalog order, whatever order they had when they were encoded.
std::vector<std::string> DebugOwnership::Decode(std::int64_t mask, const Catalog& catalog) {
    if (mask < 0 || catalog.ItemCount() > MaximumItems)
        throw InvalidDataException("Debug ownership snapshot mask is invalid.");
    // With three items, mask 5 passes because 5 >> 3 is 0, while mask 8 leaves 1 and is refused. A
    // full catalog of 63 items needs no such test: a mask that is not negative has no bits beyond
    // it.
    if (catalog.ItemCount() < MaximumItems && mask >> catalog.ItemCount())
        throw InvalidDataException("Debug ownership snapshot references items outside the pinned catalog.");
    std::vector<std::string> owned;
    for (std::int64_t i = 0; i < catalog.ItemCount(); ++i)
        if (mask >> i & 1) owned.push_back(catalog.ItemIds()[i]);
    RequirePrerequisites<InvalidDataException>(owned, catalog);
    return owned;
}

void DebugOwnership::Replace(
    LedgerOwnership& ownership, std::int64_t mask, const Catalog& catalog, const LedgerConfiguration& configuration) {
    // Creates the truck's set if it has none yet. The sets of other trucks stay as they are.
    auto& itemIds = ownership.PurchasedItemIds[catalog.TruckId()];
    itemIds.clear();
    for (const auto& itemId : Decode(mask, catalog))
        itemIds.emplace(configuration.CanonicalOwnedItemId(catalog.TruckId(), itemId));
}

Platform::Task<LedgerCommitResult> EconomyLedger::AdjustDebugBalanceAsync(std::string operationId,
    std::int64_t expectedLedgerRevision, TruckWalletCurrency currency, std::int64_t delta, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedLedgerRevision);
    // CheckDebugAdjustment refuses entries with amount 0, so none may be recorded.
    if (delta == 0) throw ArgumentOutOfRangeException("delta");
    const auto adjust = [=](LedgerTransaction& save) {
        // Comes before the revision check, because a repeated call still carries its old revision
        // and would otherwise be reported as stale.
        if (const auto recorded = save.Find(operationId)) {
            if (recorded->Kind != LedgerOperationKind::DebugAdjustment || recorded->Currency != currency ||
                recorded->Amount != delta)
                throw InvalidDataException("Debug balance replay does not match its durable ledger entry.");
            return save.Replay(*recorded);
        }
        if (save.Economy().Revision() != expectedLedgerRevision) return save.Stale();
        // A balance of 30 allows a delta of -30, but not -31.
        if (Platform::CheckedAdd(save.Economy().Balance(currency), delta) < 0)
            throw ArgumentOutOfRangeException("delta", "Debug balance cannot become negative.");
        LedgerEntryFields entry{
            .OperationId = operationId,
            .Kind = LedgerOperationKind::DebugAdjustment,
            .Currency = currency,
            .Amount = delta,
            .Reason = std::string(BalanceReason),
        };
        // The delta must agree with Amount and Currency, or CheckDebugAdjustment refuses the
        // entry.
        entry.SetDelta(delta);
        return save.Record(std::move(entry));
    };
    co_return co_await context->Run(adjust, std::move(token));
}

// Fields that the command leaves empty must be empty here, too. If the command starts to fill
// another one, this check has to change with it.
void LedgerRules::CheckDebugAdjustment(const LedgerEntry& entry, const LedgerHistory&, const LedgerConfiguration&) {
    if (!entry.IsApplied() || entry.Amount == 0 || !entry.TruckId.empty() || !entry.ItemId.empty() ||
        !entry.CatalogFingerprint.empty() || entry.TruckLevel != 0 || entry.Reason != BalanceReason)
        throw InvalidDataException("Debug balance entry fields are inconsistent.");
    if (!entry.Moves(entry.Amount))
        throw InvalidDataException("Debug balance deltas do not match their currency and amount.");
}

Platform::Task<LedgerCommitResult> EconomyLedger::SetDebugPurchasedItemsAsync(std::string operationId,
    std::int64_t expectedLedgerRevision, std::string truckId, std::vector<std::string> purchasedItemIds,
    std::string catalogFingerprint, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedLedgerRevision);
    const auto set = [=](LedgerTransaction& save) {
        const auto& configuration = save.Configuration();
        if (const auto recorded = save.Find(operationId)) {
            // A replay finds its catalog by the entry's fingerprint and skips the demand for the
            // current catalog that a new snapshot has to meet below.
            const auto& catalog = configuration.ResolveEntryPurchaseCatalog(truckId, catalogFingerprint);
            if (recorded->Kind != LedgerOperationKind::DebugOwnershipSnapshot || recorded->TruckId != truckId ||
                recorded->CatalogFingerprint != catalogFingerprint ||
                recorded->Amount != DebugOwnership::Encode(purchasedItemIds, catalog))
                throw InvalidDataException("Debug ownership replay does not match its durable ledger entry.");
            return save.Replay(*recorded);
        }
        // The list is encoded before the revision is compared, so an invalid list throws even if
        // the revision is stale.
        const auto mask = DebugOwnership::Encode(
            purchasedItemIds, configuration.RequireCurrentPurchaseCatalog(truckId, catalogFingerprint));
        if (save.Economy().Revision() != expectedLedgerRevision) return save.Stale();
        return save.Record({
            .OperationId = operationId,
            .Kind = LedgerOperationKind::DebugOwnershipSnapshot,
            .Amount = mask,
            .TruckId = truckId,
            .CatalogFingerprint = catalogFingerprint,
            .Reason = std::string(OwnershipReason),
        });
    };
    co_return co_await context->Run(set, std::move(token));
}

void LedgerRules::CheckDebugOwnershipSnapshot(
    const LedgerEntry& entry, const LedgerHistory&, const LedgerConfiguration& configuration) {
    const auto& catalog = CatalogOf(entry, configuration);
    // A snapshot moves no money: both balances keep their values, and Currency has to be Coin
    // although it has no effect.
    if (!entry.IsApplied() || entry.Currency != TruckWalletCurrency::Coin || entry.Amount < 0 || !entry.Moves(0) ||
        !entry.ItemId.empty() || entry.TruckLevel != 0 || entry.Reason != OwnershipReason)
        throw InvalidDataException("Debug ownership entry fields are inconsistent.");
    // The result is dropped. The call is made for its exceptions, on bits outside the catalog and
    // on missing prerequisites.
    DebugOwnership::Decode(entry.Amount, catalog);
}

void LedgerRules::ApplyDebugOwnershipSnapshot(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration) {
    // Replaces rather than merges: items bought before this entry are gone unless the mask
    // contains them.
    DebugOwnership::Replace(ownership, entry.Amount, CatalogOf(entry, configuration), configuration);
}

}  // namespace Pelmora::Ledger
