/*
 * Reads a player's values as a snapshot and sets a complete requested set through one ledger
 * entry. ApplyPlayerParameterModuleAsync compares the request with a snapshot, adds the entry, and
 * writes levels and locations separately in the same transaction. The two LedgerRules methods work
 * from the entry alone: they parse its stored request again, one to check the entry against the
 * history before it, the other to change the owned trucks and items. CreateEntry serves both the
 * writing and the checking, so a change to it also affects entries that are already stored.
 */
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Transactions/DebugOwnership.h"
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"
#include "Pelmora.Ledger/Transactions/TruckLevels.h"
#include "Platform.Base/Sha256.h"

// Development tools set many values of a player in one step. The ledger entry stores the complete request.
namespace Pelmora::Ledger {

using Core::Application::TravelOperationKind;
using Core::Application::TravelOperationReceipt;
using Platform::CheckedSubtract;
using Platform::InvalidDataException;
using Platform::Task;
using Status = PlayerParameterCommitStatus;

namespace {

constexpr auto& TruckIds = PlayerParameterValues::TruckIds;

// Masks and arrays here use the position in TruckIds as the truck's number, so the configuration
// has to know each of these ids.
void RequireTrucks(const LedgerConfiguration& configuration) {
    for (const auto truckId : TruckIds) configuration.Trucks().Require(truckId);
}

// The result passes through the constructor of PlayerParameterValues, so a state outside its
// ranges throws here instead of being returned.
PlayerParameterModuleSnapshot Snapshot(const LedgerTransaction& save) {
    const auto& ownership = save.Economy().Ownership();
    PlayerParameterFields fields{
        .CoinBalance = save.Economy().CoinBalance(),
        .GemBalance = save.Economy().GemBalance(),
    };
    for (std::size_t i = 0; i < TruckIds.size(); ++i) {
        // The mask starts at 1 from the field's default, so the bit of truck 0 is set in any case.
        // If the player also owns truck 2, 1 << 2 = 4 is added and the mask is 5.
        fields.OwnedTrucksMask |= ownership.OwnsTruck(TruckIds[i]) << i;
        fields.TruckLevels[i] = TruckLevels::Read(save, std::string(TruckIds[i]));
    }
    // Locations 0 and 3 give 1 | 8 = 9. Indices must stay below 31, because bit 31 would make the
    // mask negative and the constructor would reject it.
    for (const auto location : save.Journals().Travel.State()->UnlockedLocationIndices())
        fields.UnlockedLocationsMask |= 1 << location;
    for (std::size_t i = 0; i < fields.PurchasedItems.size(); ++i) {
        const auto& owned = ownership.PurchasedItemIdsForTruck(TruckIds[i]);
        // Each truck gets a list, even an empty one, so that Matches can compare it with any
        // requested list.
        fields.PurchasedItems[i] = PlayerParameterFields::Items{
            {owned.begin(), owned.end()}, save.Configuration().CurrentPurchaseCatalog(TruckIds[i]).Fingerprint()};
    }
    return {PlayerParameterValues(std::move(fields)), save.SaveGameRevision(), save.Economy().Revision()};
}

// Returns the ledger entry with which a development tool sets a player's coins, gems, trucks, levels, items and
// locations. `request` contains `values` as JSON.
LedgerEntryFields CreateEntry(
    std::string operationId, const PlayerParameterValues& values, std::string request, const LedgerHistory& economy) {
    // The result depends only on the arguments, which lets CheckDebugPlayerParameters rebuild an
    // entry later. The request holds target balances, while the entry holds differences: with 200
    // coins now and 500 requested, CoinDelta is 300. `economy` must therefore be the history just
    // before this entry.
    return {
        .OperationId = operationId,
        .Sequence = economy.Revision() + 1,
        .Kind = LedgerOperationKind::DebugPlayerParameters,
        // In this kind of entry, Amount has one bit for each truck that the player owns, and CatalogFingerprint is the
        // hash of `request`.
        .Amount = values.OwnedTrucksMask,
        .CoinDelta = CheckedSubtract(values.CoinBalance, economy.CoinBalance()),
        .GemDelta = CheckedSubtract(values.GemBalance, economy.GemBalance()),
        .CatalogFingerprint = Platform::Sha256Hex(request),
        .Reason = "debug-editor-player-parameters-v1",
        .DebugParametersJson = request,
    };
}

// Unlocked locations belong to the travel journal, not to the ledger's ownership. The receipt
// points back to the ledger entry by operation id, sequence and identity, so the entry has to be
// added first.
void SetLocations(LedgerTransaction& save, const LedgerEntry& entry, std::int32_t unlockedLocationsMask) {
    save.Set(Core::Application::TravelSaveCodec::Append(save.Journals().Travel,
        TravelOperationReceipt({
            .OperationId = entry.OperationId,
            .Kind = TravelOperationKind::DebugOwnershipSnapshot,
            .SourceSequence = entry.Sequence,
            .SourceIdentity = entry.SourceIdentity,
            .ObservedLedgerRevision = entry.Sequence,
            .UnlockedLocationsMask = unlockedLocationsMask,
        })));
}

}  // namespace

Task<PlayerParameterModuleSnapshot> EconomyLedger::LoadPlayerParameterModuleAsync(Token token) {
    RequireTrucks(context->Configuration);
    co_return co_await context->Run([](LedgerTransaction& save) { return Snapshot(save); }, std::move(token));
}

Task<PlayerParameterCommitResult> EconomyLedger::ApplyPlayerParameterModuleAsync(
    std::string operationId, std::int64_t expectedSaveGameRevision, PlayerParameterValues values, Token token) {
    Core::Application::Identifiers::RequireOperationId(operationId);
    // -1 is allowed because a snapshot has this revision when there is no save.
    Platform::RequireAtLeast(expectedSaveGameRevision, -1, "expectedSaveGameRevision");
    RequireTrucks(context->Configuration);
    // The request text is made once, and the same text serves for the comparison with a recorded
    // entry and for the new entry and its hash.
    const auto apply = [=, request = values.ToCanonicalJson()](LedgerTransaction& save) -> PlayerParameterCommitResult {
        const auto current = Snapshot(save);
        // This comes before the revision check. A repeated call still carries its old expected
        // revision and would be reported as stale once the save has moved on. The returned
        // snapshot shows the present state, which may include later changes.
        if (const auto recorded = save.Find(operationId)) {
            // The same operation id with any other value in the request is an error, not a second
            // change.
            if (recorded->Kind != LedgerOperationKind::DebugPlayerParameters ||
                recorded->DebugParametersJson != request)
                throw InvalidDataException("Player parameter replay conflicts with the original complete request.");
            return {Status::AlreadyApplied, current};
        }
        if (current.SaveGameRevision != expectedSaveGameRevision) return {Status::StaleExpectedRevision, current};
        // Checks the items: Encode throws if an item is unknown or its prerequisite is missing.
        for (std::size_t i = 0; i < values.PurchasedItems.size(); ++i)
            if (const auto& items = values.PurchasedItems[i])
                DebugOwnership::Encode(items->ItemIds,
                    save.Configuration().RequireCurrentPurchaseCatalog(TruckIds[i], items->CatalogFingerprint));
        // The level of a truck that the request leaves locked must stay as it is. A request that
        // unlocks a truck and changes its level together passes, because the test uses the
        // requested mask.
        for (std::size_t i = 0; i < TruckIds.size(); ++i)
            if (!values.IsTruckUnlocked(i) && values.TruckLevels[i] != current.Values.TruckLevels[i])
                throw Platform::InvalidOperationException(
                    "Unlock " + std::string(TruckIds[i]) + " before changing its level.");
        // This follows the checks, so an invalid request throws even if it would change nothing.
        // No entry is written, so the operation id stays unrecorded and a later call with it is
        // handled as new.
        if (values.Matches(current.Values)) return {Status::NoChange, current};

        const auto& entry = save.Add(CreateEntry(operationId, values, request, save.Economy()));
        // ApplyDebugPlayerParameters changes only trucks and items, so levels and locations need
        // their own writes here.
        for (std::size_t i = 0; i < TruckIds.size(); ++i)
            TruckLevels::Set(save, std::string(TruckIds[i]), values.TruckLevels[i], operationId);
        SetLocations(save, entry, values.UnlockedLocationsMask);
        // Takes a second snapshot, because `current` still holds the state before the change.
        return {Status::Applied, Snapshot(save)};
    };
    co_return co_await context->Run(apply, std::move(token));
}

void LedgerRules::CheckDebugPlayerParameters(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    const auto values = PlayerParameterValues::Parse(entry.DebugParametersJson);
    RequireTrucks(configuration);
    // Looks up the catalog by the fingerprint in the entry, not the current one, because the shop
    // table may have changed since the entry was written. Errors about arguments, state or keys
    // become data errors, since here they come from a stored entry.
    const auto checkItems = [&](std::string_view truckId, const PlayerParameterValues::Items& items) {
        constexpr auto Mismatch = "Editor purchases do not match their pinned source catalog.";
        try {
            // Checks the items: Encode throws if an item is unknown or its prerequisite is missing.
            DebugOwnership::Encode(
                items.ItemIds, configuration.ResolveEntryPurchaseCatalog(truckId, items.CatalogFingerprint));
        } catch (const Platform::ArgumentException&) {
            throw InvalidDataException(Mismatch, std::current_exception());
        } catch (const Platform::InvalidOperationException&) {
            throw InvalidDataException(Mismatch, std::current_exception());
        } catch (const Platform::KeyNotFoundException&) {
            throw InvalidDataException(Mismatch, std::current_exception());
        }
    };
    for (std::size_t i = 0; i < values.PurchasedItems.size(); ++i)
        if (const auto& items = values.PurchasedItems[i]) checkItems(TruckIds[i], *items);
    // Rebuilds the whole entry from its own request and the earlier history. A wrong sequence,
    // difference, hash, mask or reason makes the two unequal.
    if (entry != CreateEntry(entry.OperationId, values, entry.DebugParametersJson, before))
        throw InvalidDataException(
            "Editor player parameter receipt differs from its full request or economic history.");
}

void LedgerRules::ApplyDebugPlayerParameters(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration) {
    const auto values = PlayerParameterValues::Parse(entry.DebugParametersJson);
    for (std::size_t i = 0; i < TruckIds.size(); ++i) {
        // A mask of 5 adds trucks 0 and 2 and removes truck 1. Adding an owned truck or removing a
        // missing one has no effect, so the result does not depend on the trucks owned before.
        if (values.IsTruckUnlocked(i)) ownership.TruckIds.emplace(TruckIds[i]);
        else ownership.TruckIds.erase(std::string(TruckIds[i]));
    }
    for (std::size_t i = 0; i < values.PurchasedItems.size(); ++i) {
        const auto& items = values.PurchasedItems[i];
        // Without a list, the truck keeps its items.
        if (!items) continue;
        const auto& catalog = configuration.ResolveEntryPurchaseCatalog(TruckIds[i], items->CatalogFingerprint);
        DebugOwnership::Replace(ownership, DebugOwnership::Encode(items->ItemIds, catalog), catalog, configuration);
    }
}

}  // namespace Pelmora::Ledger
