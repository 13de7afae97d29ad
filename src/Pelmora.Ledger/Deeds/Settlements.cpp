/*
 * Pays the coins of a finished run and advances the truck's progress in one transaction, so that
 * neither is saved without the other. The public functions only fill a Settlement; Run checks its
 * values, and Settle then works on the loaded save. Progress and ledger have separate revisions,
 * and a new settlement needs both to match what the caller expected. The operation id is written
 * to both sides, which lets Settle recognize a repeated call and detect a save in which one side
 * is missing.
 */
#include "Pelmora.Core.Application/Persistence/Truck0ProgressPersistenceService.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Deeds/RoundSources.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/EconomyLedger.h"

// Finished runs: coins, progress and all that the round counts for, in one save.
namespace Pelmora::Ledger {

using Core::Application::TruckProgressDocumentCodec;
using Core::Application::TruckProgressSnapshot;
using Platform::InvalidDataException;
using Status = TruckSettlementStatus;

namespace {

// Filled by position in the functions below, so the order of the fields matters. The two revisions
// and the coins share a type, and the compiler would not notice if they were swapped.
struct Settlement {
    std::string OperationId;
    std::string TruckId;
    std::int64_t ExpectedProgressRevision;
    // All trucks share this revision, so a change for another truck can make a settlement stale
    // even if this truck's progress is unchanged.
    std::int64_t ExpectedLedgerRevision;
    std::int64_t TotalCoins;
    RoundSources Round;

    bool IsFirstTruck() const { return TruckId == "truck0"; }
    // The ramen truck's settlements never named their truck.
    std::string EntryTruckId() const { return IsFirstTruck() ? "" : TruckId; }
};

TruckProgressSnapshot ReadProgress(const LedgerTransaction& save, const std::string& truckId) {
    return truckId == "truck0"
        ? Core::Application::Truck0ProgressPersistenceService::ReadProgress(save.Document(), save.SaveGameRevision())
        : TruckProgressDocumentCodec::Read(save.Document(), truckId, save.SaveGameRevision());
}

// The reason may be any that IsSettlement accepts, because the exact one was chosen from the state
// of the save at that time. What the round itself recorded is compared by Round.CheckReplay.
void CheckReplay(const LedgerTransaction& save, const LedgerEntry& recorded, const Settlement& run) {
    if (recorded.Kind != LedgerOperationKind::Credit || !recorded.IsApplied() ||
        recorded.Currency != TruckWalletCurrency::Coin || recorded.Amount != run.TotalCoins ||
        recorded.TruckId != run.EntryTruckId() || !LedgerReasons::IsSettlement(recorded.Reason))
        throw InvalidDataException(run.IsFirstTruck()
                ? "Settlement replay does not match its durable ledger entry."
                : "Truck settlement replay does not match its durable ledger entry.");
    run.Round.CheckReplay(save, run.OperationId, run.TruckId);
}

SettlementCommitResult Settle(LedgerTransaction& save, const Settlement& run) {
    auto progress = ReadProgress(save, run.TruckId);
    const auto recorded = save.Find(run.OperationId);
    // Both must be true or both false. Progress keeps just the latest id, so after runs A and B,
    // repeating B gives AlreadyApplied, while repeating A throws.
    if ((progress.LastSettlementOperationId == run.OperationId) != (recorded != nullptr))
        throw InvalidDataException(run.IsFirstTruck() ? "Settlement progress and income must be committed atomically."
                                                      : "Truck settlement progress and income must be atomic.");
    if (recorded) {
        CheckReplay(save, *recorded, run);
        return {Status::AlreadyApplied, progress, save.Snapshot()};
    }
    // Nothing has been changed yet. The caller gets the current progress and ledger and can try
    // again with their revisions.
    if (progress.ProgressRevision != run.ExpectedProgressRevision ||
        save.Economy().Revision() != run.ExpectedLedgerRevision)
        return {Status::StaleExpectedRevision, progress, save.Snapshot()};
    if (!save.Economy().Ownership().OwnsTruck(run.TruckId))
        throw Platform::InvalidOperationException("Cannot settle an unowned truck.");

    // Kept for Round.Record, because progress.State is overwritten below.
    const auto levelBefore = progress.State.TruckLevel;
    const auto next = progress.State.ApplyRunResult(run.Round.Stars);
    const auto nextRevision = Platform::CheckedAdd(progress.ProgressRevision, 1);
    // Receives the old progress as well as the new state, so it must run before the local copy is
    // updated.
    TruckProgressDocumentCodec::Write(save.EditDocument(), progress, next, nextRevision, run.OperationId);
    // Brings the local copy in line with the document, because it is returned to the caller.
    progress.State = next;
    progress.ProgressRevision = nextRevision;
    progress.LastSettlementOperationId = run.OperationId;
    progress.SaveGameRevision = save.SaveGameRevision();

    // Kind and Currency keep their defaults, which must be Credit and Coin, or CheckReplay would
    // refuse this entry later. A run with 0 coins gets an entry, too; without it, the next call
    // would find progress without income and throw.
    const auto& entry = save.Add({
        .OperationId = run.OperationId,
        .Amount = run.TotalCoins,
        .CoinDelta = run.TotalCoins,
        .TruckId = run.EntryTruckId(),
        .Reason = std::string(run.Round.Reason(save)),
    });
    // Needs the entry that was just added, so it cannot move further up.
    run.Round.Record(save, entry, levelBefore);
    return {Status::Applied, progress, save.Snapshot()};
}

// Takes its parameters by value because it is a coroutine: the Settlement that the callers pass is
// a temporary and would be gone after the first suspension.
Platform::Task<SettlementCommitResult> Run(
    std::shared_ptr<const LedgerContext> context, Settlement run, Platform::CancellationToken token) {
    LedgerArguments::RequireOperation(run.OperationId, run.ExpectedProgressRevision);
    LedgerArguments::RequireRevision(run.ExpectedLedgerRevision);
    // Invalid values are refused here, before the transaction starts. Zero stars and zero coins
    // are valid.
    context->Configuration.Trucks().Require(run.TruckId);
    Platform::RequireRange(run.Round.Stars, 0, 3, "stars");
    Platform::RequireAtLeast(run.TotalCoins, 0, "totalCoins");
    co_return co_await LedgerTransaction::Run(
        std::move(context), [run](LedgerTransaction& save) { return Settle(save, run); }, std::move(token));
}

}  // namespace

Platform::Task<SettlementCommitResult>
EconomyLedger::ApplySettlementWithDailySourceAsync(std::string settlementOperationId,
    std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::int32_t stars,
    std::int64_t totalCoins, DailySource dailySource, Token token, TravelSource travelSource) {
    // The truck id is fixed here, so callers of this function cannot settle another truck.
    return Run(context,
        {std::move(settlementOperationId), "truck0", expectedProgressRevision, expectedLedgerRevision, totalCoins,
            {stars, std::move(dailySource), std::move(travelSource)}},
        std::move(token));
}

Platform::Task<SettlementCommitResult> EconomyLedger::ApplySettlementAsync(
    std::string settlementOperationId, std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision,
    std::int32_t stars, std::int64_t totalCoins, Token token) {
    // Without a daily source or travel source, the run is settled for its coins and progress only.
    return ApplySettlementWithDailySourceAsync(std::move(settlementOperationId), expectedProgressRevision,
        expectedLedgerRevision, stars, totalCoins, std::nullopt, std::move(token));
}

Platform::Task<SettlementCommitResult>
EconomyLedger::ApplySettlementForTruckWithDailySourceAsync(std::string settlementOperationId,
    std::string truckId, std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::int32_t stars,
    std::int64_t totalCoins, DailySource dailySource, Token token, TravelSource travelSource) {
    // Keeps a single way in for truck0, the function above that sets the id itself.
    if (truckId == "truck0")
        throw Platform::ArgumentException(
            "Use the Truck 0 compatibility settlement entry point for Truck 0.", "truckId");
    co_return co_await Run(context,
        {std::move(settlementOperationId), std::move(truckId), expectedProgressRevision, expectedLedgerRevision,
            totalCoins, {stars, std::move(dailySource), std::move(travelSource)}},
        std::move(token));
}

Platform::Task<SettlementCommitResult> EconomyLedger::ApplySettlementForTruckAsync(
    std::string settlementOperationId, std::string truckId, std::int64_t expectedProgressRevision,
    std::int64_t expectedLedgerRevision, std::int32_t stars, std::int64_t totalCoins, Token token) {
    return ApplySettlementForTruckWithDailySourceAsync(std::move(settlementOperationId), std::move(truckId),
        expectedProgressRevision, expectedLedgerRevision, stars, totalCoins, std::nullopt, std::move(token));
}

}  // namespace Pelmora::Ledger
