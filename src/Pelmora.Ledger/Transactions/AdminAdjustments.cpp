/*
 * Sets balances and truck levels to requested values and records this as one ledger entry, which
 * also stores the request as JSON. ApplyAdminAdjustmentAsync creates the entry with CreateEntry.
 * LedgerRules::CheckAdminAdjustment reads the request back from the JSON, calls CreateEntry again
 * and compares the results. So CreateEntry must keep giving the same entry for the same request
 * and history, or saved entries fail the check.
 */
#include "Pelmora.Core.Application/Cloud/CloudAdminDecisions.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Transactions/TruckLevels.h"

// Player support sets a player's coins, gems and truck levels.
namespace Pelmora::Ledger {

using Core::Application::CloudAdminAdjustment;
namespace CloudAdminDecisions = Core::Application::CloudAdminDecisions;
using Platform::CheckedSubtract;
using Platform::InvalidDataException;

namespace {

// Returns the ledger entry that changes the present balances to those in the request.
LedgerEntryFields CreateEntry(const CloudAdminAdjustment& request, const LedgerHistory& economy) {
    // The request has target values, but the ledger stores differences. With 500 coins and a
    // target of 300, CoinDelta is -200. A balance without a target gets a difference of 0.
    const auto coins = economy.CoinBalance(), gems = economy.GemBalance();
    return {
        .OperationId = request.OperationId(),
        .Sequence = economy.Revision() + 1,
        .Kind = LedgerOperationKind::AdminAdjustment,
        .CoinDelta = CheckedSubtract(request.Coins().value_or(coins), coins),
        .GemDelta = CheckedSubtract(request.Diamonds().value_or(gems), gems),
        .CatalogFingerprint = request.Fingerprint(),
        .Reason = "protected-admin-adjustment-v1",
        .DebugParametersJson = request.ReceiptJson(),
    };
}

}  // namespace

Platform::Task<> EconomyLedger::ApplyAdminAdjustmentAsync(CloudAdminAdjustment request, Token token) {
    if (request.IsEmpty()) throw Platform::ArgumentException("A nonempty protected command is required.", "request");
    const auto adjust = [request](LedgerTransaction& save) {
        // A repeated request changes nothing. Without this, a retry would set the balances to the
        // targets again, even if the player had spent coins since then.
        if (const auto recorded = save.Find(request.OperationId())) {
            if (recorded->Kind != LedgerOperationKind::AdminAdjustment ||
                recorded->DebugParametersJson != request.ReceiptJson())
                throw InvalidDataException("Admin retry differs from its original receipt.");
            return save.Replay(*recorded);
        }
        for (const auto& [truckId, level] : request.TruckLevels()) {
            save.Configuration().Trucks().Require(truckId);
            TruckLevels::Set(save, truckId, level, request.OperationId());
        }
        save.Add(CreateEntry(request, save.Economy()));
        // Records that the player has accepted these values from player support. Otherwise, the game would offer them
        // again.
        auto& document = save.EditDocument();
        document = CloudAdminDecisions::Record(document, request, Core::Application::CloudConflictChoice::Cloud);
        return save.Applied();
    };
    co_await context->Run(adjust, std::move(token));
}

void LedgerRules::CheckAdminAdjustment(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    const auto request = CloudAdminAdjustment::ParseReceipt(entry.DebugParametersJson);
    for (const auto& [truckId, level] : request.TruckLevels()) configuration.Trucks().Require(truckId);
    // `before` must end just before this entry, because CreateEntry takes the sequence and both
    // differences from it.
    if (entry != CreateEntry(request, before))
        throw InvalidDataException("Admin adjustment differs from its target values and ledger history.");
}

}  // namespace Pelmora::Ledger
