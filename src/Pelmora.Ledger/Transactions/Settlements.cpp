/*
 * Arguments are checked first, then Settle runs inside one ledger transaction. It looks for the
 * operation id in both the truck's progress and the ledger. A repeat returns AlreadyApplied,
 * outdated revisions return StaleExpectedRevision, and only a new, current request writes. The
 * writes go in a fixed order: progress, then the ledger entry, then the records of the round,
 * which are made from that entry.
 */
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Transactions/RoundSources.h"

// Finished runs. In one step, saves the run's coins and the truck's level, and counts the run for the daily tasks,
// the next ad and the calendar of the location.
namespace Pelmora::Ledger {

namespace TruckProgressDocumentCodec = Core::Application::TruckProgressDocumentCodec;
using Platform::InvalidDataException;
using Status = SaveCommitStatus;

namespace {

struct Settlement {
    std::string OperationId;
    std::int64_t ExpectedProgressRevision;
    std::int64_t ExpectedLedgerRevision;
    std::string TruckId;
    std::int64_t TotalCoins;
    RoundSources Round;
};

// A repeated request must describe the same run as the stored entry, or it throws. The reason only
// has to be one of the settlement reasons, because the exact one is worked out from the save at
// the time of the run.
void CheckReplay(const LedgerTransaction& save, const LedgerEntry& recorded, const Settlement& run) {
    if (recorded.Kind != LedgerOperationKind::Credit || !recorded.IsApplied() ||
        recorded.Currency != TruckWalletCurrency::Coin || recorded.Amount != run.TotalCoins ||
        recorded.TruckId != TruckIdInCredit(run.TruckId) || !LedgerReasons::IsSettlement(recorded.Reason))
        throw InvalidDataException("Settlement replay does not match its durable ledger entry.");
    run.Round.CheckReplay(save, run.OperationId, run.TruckId);
}

SettlementCommitResult Settle(LedgerTransaction& save, const Settlement& run) {
    auto progress = TruckProgressDocumentCodec::Read(save.Document(), run.TruckId, save.SaveGameRevision());
    const auto recorded = save.Find(run.OperationId);
    // The progress holds just one settlement id, while the ledger can be searched by id. An id
    // that is in only one of them throws, for example one that a purchase has already used.
    const bool hasProgress = progress.LastSettlementOperationId == run.OperationId, hasIncome = recorded != nullptr;
    if (hasProgress != hasIncome)
        throw InvalidDataException("Settlement progress and income must be committed atomically.");
    if (recorded) {
        CheckReplay(save, *recorded, run);
        return {Status::AlreadyApplied, progress, save.Snapshot()};
    }
    // This must come after the replay check. A retry still carries the revisions from before the
    // run was saved, so it would otherwise be reported as stale instead of already applied.
    if (progress.ProgressRevision != run.ExpectedProgressRevision ||
        save.Economy().Revision() != run.ExpectedLedgerRevision)
        return {Status::StaleExpectedRevision, progress, save.Snapshot()};
    if (!save.Economy().Ownership().OwnsTruck(run.TruckId))
        throw Platform::InvalidOperationException("Cannot settle an unowned truck.");

    // Must be read before `progress` is replaced below, because the round is recorded with the
    // level from before the run.
    const auto levelBefore = progress.State.TruckLevel;
    progress = TruckProgressDocumentCodec::Write(
        save.EditDocument(), progress, progress.State.ApplyRunResult(run.Round.Stars), run.OperationId);
    // EditDocument() has raised the revision of the save.
    progress.SaveGameRevision = save.SaveGameRevision();

    // Kind, Currency and Outcome keep their defaults, which CheckReplay expects to mean an applied
    // credit in coins. A run that earned 0 coins gets an entry too, so that a retry can find its
    // id.
    const auto& entry = save.Add({
        .OperationId = run.OperationId,
        .Amount = run.TotalCoins,
        .CoinDelta = run.TotalCoins,
        .TruckId = TruckIdInCredit(run.TruckId),
        .Reason = std::string(run.Round.Reason(save)),
    });
    run.Round.Record(save, entry, levelBefore);
    return {Status::Applied, progress, save.Snapshot()};
}

}  // namespace

Platform::Task<SettlementCommitResult> EconomyLedger::ApplySettlementAsync(std::string operationId,
    std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::string truckId, std::int32_t stars,
    std::int64_t totalCoins, DailySource dailySource, TravelSource travelSource, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedProgressRevision);
    LedgerArguments::RequireRevision(expectedLedgerRevision);
    context->Configuration.Trucks().Require(truckId);
    Platform::RequireRange(stars, 0, 3, "stars");
    Platform::RequireAtLeast(totalCoins, 0, "totalCoins");

    const Settlement run{
        .OperationId = std::move(operationId),
        .ExpectedProgressRevision = expectedProgressRevision,
        .ExpectedLedgerRevision = expectedLedgerRevision,
        .TruckId = std::move(truckId),
        .TotalCoins = totalCoins,
        .Round = {.Stars = stars, .Day = std::move(dailySource), .Travel = std::move(travelSource)},
    };
    // The lambda holds its own copy of `run`.
    const auto settle = [run](LedgerTransaction& save) { return Settle(save, run); };
    co_return co_await context->Run(settle, std::move(token));
}

}  // namespace Pelmora::Ledger
