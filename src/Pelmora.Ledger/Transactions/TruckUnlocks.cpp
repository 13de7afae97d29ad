/*
 * A purchase runs in one transaction: a known operation id is answered from the ledger, an
 * outdated revision is refused, and otherwise Evaluate decides and the result is recorded, even if
 * it is a refusal. CheckTruckUnlock later repeats the same decision for a stored entry with the
 * history before it. A change to the shared rules therefore also affects saves that already exist.
 */
#include "Pelmora.Core.Application/Persistence/TruckPlayerProfilePersistenceService.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

// Purchases of new trucks.
namespace Pelmora::Ledger {

using Core::Domain::TruckRegistration;
using Platform::InvalidDataException;
using Platform::RequireData;
using Outcome = TruckPurchaseOutcome;

namespace {

// Trucks that the player owns from the start or that have no price are not for sale.
// CheckTruckUnlock asks this too, so setting the price of a truck to 0 would make saves with a
// recorded unlock of it invalid.
bool CanBeUnlocked(const TruckRegistration& truck) {
    return !truck.InitiallyOwned && truck.UnlockPrice().Amount > 0;
}

// The truck itself decides which recorded prices it accepts, so this is not a plain comparison
// with the current UnlockPrice().
bool AcceptsPrice(const TruckRegistration& truck, const LedgerEntry& entry) {
    return truck.AcceptsRecordedUnlock(entry.Currency, entry.Amount);
}

// Whether the player can buy the entry's truck at the entry's price, and if not, why.
Outcome Evaluate(const LedgerEntryFields& entry, const LedgerHistory& economy) {
    // Ownership comes first, so a player with too few coins who already owns the truck gets
    // AlreadyPurchased. A balance equal to the price is enough: 300 buys a truck for 300, but 299
    // does not.
    if (economy.Ownership().OwnsTruck(entry.TruckId)) return Outcome::AlreadyPurchased;
    return economy.Balance(entry.Currency) < entry.Amount ? Outcome::InsufficientFunds : Outcome::Applied;
}

}  // namespace

Platform::Task<LedgerCommitResult> EconomyLedger::UnlockTruckAsync(
    std::string operationId, std::int64_t expectedLedgerRevision, std::string truckId, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedLedgerRevision);
    if (!CanBeUnlocked(context->Configuration.Trucks().Require(truckId)))
        throw Platform::ArgumentException("Only a registered locked truck can be unlocked.", "truckId");

    const auto unlock = [=](LedgerTransaction& save) {
        const auto& truck = save.Configuration().Trucks().Require(truckId);
        if (const auto recorded = save.Find(operationId)) {
            // The outcome is not compared, so a recorded refusal is a valid replay as well. Trying
            // again after a refusal needs a new operation id.
            if (recorded->Kind != LedgerOperationKind::TruckUnlock || recorded->TruckId != truckId ||
                recorded->Reason != LedgerReasons::TruckUnlock || !AcceptsPrice(truck, *recorded))
                throw InvalidDataException("Truck unlock replay does not match its durable ledger entry.");
            return save.Replay(*recorded);
        }
        if (save.Economy().Revision() != expectedLedgerRevision) return save.Stale();

        LedgerEntryFields entry{
            .OperationId = operationId,
            .Kind = LedgerOperationKind::TruckUnlock,
            .Currency = truck.UnlockCurrency(),
            .Amount = truck.UnlockPrice().Amount,
            .TruckId = truckId,
            .Reason = std::string(LedgerReasons::TruckUnlock),
        };
        // Evaluate reads the truck, currency and amount from the entry, so these must be filled in
        // before.
        entry.Outcome = Evaluate(entry, save.Economy());
        if (entry.Outcome == Outcome::Applied) {
            entry.SetDelta(-entry.Amount);
            // The first progress of the truck is created in the transaction that takes the
            // payment, so a bought truck is not saved without it.
            Core::Application::TruckPlayerProfilePersistenceService::EnsureInitialProgress(
                save.EditDocument(), truckId);
        }
        return save.Record(std::move(entry));
    };
    co_return co_await context->Run(unlock, std::move(token));
}

void LedgerRules::CheckTruckUnlock(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    const auto& truck =
        configuration.Trucks().RequireStored(entry.TruckId, "Truck unlock references an unknown truck.");
    RequireData(CanBeUnlocked(truck) && AcceptsPrice(truck, entry) && entry.ItemId.empty() &&
            entry.CatalogFingerprint.empty() && entry.TruckLevel == 0 && entry.Reason == LedgerReasons::TruckUnlock,
        "Truck unlock provenance is invalid.");
    // `before` must not contain this entry yet. Otherwise the truck would already be owned, and an
    // applied unlock would be evaluated as AlreadyPurchased.
    RequireData(entry.Outcome == Evaluate(entry, before), "Truck unlock outcome does not match replayed history.");
    RequireData(entry.ChangesBalanceBy(entry.IsApplied() ? -entry.Amount : 0),
        "Truck unlock delta does not match its outcome.");
}

}  // namespace Pelmora::Ledger
