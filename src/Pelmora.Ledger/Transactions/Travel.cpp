/*
 * Two records are kept in step here: the travel journal, which gets a receipt for each new unlock
 * or visit, and the ledger, which also gets an entry for each unlock. Both operations run in one
 * transaction: Replay answers a repeated id, the expected revisions are compared, and then the
 * outcome is saved, even if it is a refusal. Evaluate decides about an unlock when the player asks
 * for it and again when CheckTravelLocationUnlock checks a stored entry. ValidateTravelState makes
 * sure that receipts and ledger entries belong together.
 */
#include <optional>

#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"

// Unlocking locations and sending trucks there. Unlocking costs coins and adds a ledger entry; a visit does not.
namespace Pelmora::Ledger {

namespace Identifiers = Core::Application::Identifiers;
using Core::Application::TravelCommitOutcome;
using Core::Application::TravelCommitStatus;
using Core::Application::TravelLedgerResult;
using Core::Application::TravelLedgerSnapshot;
using Core::Application::TravelOperationKind;
using Core::Application::TravelOperationReceipt;
using Core::Application::TravelSaveCodec;
using Core::Domain::TravelCatalog;
using Core::Domain::TravelLocationDefinition;
using Core::Domain::TravelTransitionRules;
using Core::Domain::TravelTransitionStatus;
using Platform::InvalidOperationException;
using Platform::RequireData;
using Platform::Task;
using Outcome = TruckPurchaseOutcome;

namespace {

// State, revision and wallet come from the same transaction, so they fit together. Operations that
// write call this after save.Set, so that the answer includes their own receipt.
TravelLedgerSnapshot Snapshot(const LedgerTransaction& save) {
    const auto& journal = save.Journals().Travel;
    return {journal.State(), journal.Revision(), save.Wallet()};
}

// Returns the recorded result if the travel journal contains the operation id; none if the id is new. If the id belongs
// to another transaction, such as a purchase, returns a conflict with the outcome `refused`.
std::optional<TravelLedgerResult> Replay(const LedgerTransaction& save, const std::string& operationId,
    TravelOperationKind kind, const std::string& truckId, std::int32_t locationIndex, TravelCommitOutcome refused) {
    // The travel journal is searched before the ledger because the id of an unlock is in both.
    // With the opposite order, each repeated unlock would look like a conflict with another
    // transaction.
    if (const auto receipt = save.Journals().Travel.FindOperation(operationId)) {
        // The kind must match too. If an id was used to unlock location 2 without a truck, the
        // same id with a visiting truck has the kind UnlockAndVisit and gives Conflict. The result
        // then still carries the outcome of the recorded operation.
        const bool isSame =
            receipt->Kind == kind && receipt->TruckId == truckId && receipt->LocationIndex == locationIndex;
        return TravelLedgerResult{isSame ? TravelCommitStatus::AlreadyApplied : TravelCommitStatus::Conflict,
            receipt->Outcome, Snapshot(save), operationId};
    }
    if (save.Find(operationId))
        return TravelLedgerResult{TravelCommitStatus::Conflict, refused, Snapshot(save), operationId};
    return std::nullopt;
}

// An unowned truck is treated as a wrong call and not as an outcome of the game, so it throws and
// no receipt is added for it.
void RequireOwned(const LedgerTransaction& save, const std::string& truckId, const char* message) {
    if (!save.Economy().Ownership().OwnsTruck(truckId)) throw InvalidOperationException(message);
}

// A location can only be unlocked if a truck has enough stars. These depend on the version of the truck's shop table:
// the newest applies when the player unlocks a location. Saves do not tell which version that was, so the check of a
// save also accepts the one that gives the most stars.
enum class ShopTables { Newest, AnyWithMostStars };

// Returns the outcome of unlocking a location now.
Outcome Evaluate(const TravelCatalog& travelCatalog, const TravelLocationDefinition& location,
    const LedgerHistory& economy, const LedgerConfiguration& configuration, ShopTables shopTables) {
    const auto& owned = economy.Ownership();
    std::vector<Core::Domain::TravelTruckStarRating> ratings;
    for (const auto& truckId : owned.TruckIds) {
        const auto& catalogs = configuration.PurchaseCatalogs(truckId);
        std::int32_t stars = 0;
        for (const auto& catalog : catalogs) {
            if (shopTables == ShopTables::Newest && catalog != catalogs.Newest()) continue;
            // A table with fewer items than the truck has bought cannot be the one that was in
            // use. With 12 items bought, a table of 10 is skipped and a table of 12 counts. If no
            // table is left, the truck has 0 stars.
            const auto ownedItemCount = owned.PurchasedItemIdsForTruck(truckId).size();
            // cmp_greater compares the values correctly even if one type is signed and the other
            // is not.
            const bool isOlderThanPurchases = std::cmp_greater(ownedItemCount, catalog->ItemCount());
            if (!isOlderThanPurchases) stars = std::max(stars, owned.StarRating(*catalog));
        }
        // The loop only visits trucks from the ownership list, so the flag is the same for each
        // rating.
        constexpr bool IsOwned = true;
        ratings.emplace_back(truckId, IsOwned, stars);
    }
    // The balance comes from the history that was passed in. For a check of a stored entry, that
    // is the balance before the entry and not the current one.
    const auto eligibility = travelCatalog.EvaluateUnlock(location.LocationIndex, economy.CoinBalance(), ratings);
    // Stars are considered before coins: a player who lacks both gets PrerequisiteMissing, not
    // InsufficientFunds.
    if (!eligibility.HasEligibleOwnedTruck) return Outcome::PrerequisiteMissing;
    return eligibility.HasEnoughCoins ? Outcome::Applied : Outcome::InsufficientFunds;
}

// Anything other than a successful visit or a truck that is already there is reported as a locked
// location.
TravelCommitOutcome ToTravelOutcome(TravelTransitionStatus visit) {
    switch (visit) {
        case TravelTransitionStatus::Applied: return TravelCommitOutcome::Applied;
        case TravelTransitionStatus::AlreadyHere: return TravelCommitOutcome::AlreadyHere;
        default: return TravelCommitOutcome::LocationLocked;
    }
}

// CheckTravelSource uses this mapping to compare stored receipts with their entries. If a case
// changes, receipts saved with the old mapping no longer match and their saves are rejected.
TravelCommitOutcome ToTravelOutcome(Outcome outcome) {
    switch (outcome) {
        case Outcome::Applied: return TravelCommitOutcome::Applied;
        case Outcome::AlreadyPurchased: return TravelCommitOutcome::AlreadyUnlocked;
        case Outcome::InsufficientFunds: return TravelCommitOutcome::InsufficientFunds;
        default: return TravelCommitOutcome::PrerequisiteMissing;
    }
}

}  // namespace

Task<TravelLedgerSnapshot> EconomyLedger::LoadTravelAsync(Token token) {
    return context->Run([](LedgerTransaction& save) { return Snapshot(save); }, std::move(token));
}

// With an empty `visitingTruckId`, the location is only unlocked; otherwise the receipt also names
// the truck that visits it. Two expected revisions are needed because both the travel journal and
// the ledger are written. A refused unlock is recorded as well, so a new attempt after earning
// more coins needs a new operation id.
Task<TravelLedgerResult> EconomyLedger::UnlockTravelLocationAsync(std::string operationId,
    std::int64_t expectedTravelRevision, std::int64_t expectedLedgerRevision, std::int32_t locationIndex,
    std::string visitingTruckId, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedTravelRevision);
    LedgerArguments::RequireRevision(expectedLedgerRevision);
    context->Configuration.Travel()->Require(locationIndex);
    if (!visitingTruckId.empty()) context->Configuration.Trucks().Require(visitingTruckId);
    const auto kind =
        visitingTruckId.empty() ? TravelOperationKind::UnlockLocation : TravelOperationKind::UnlockAndVisit;

    const auto unlock = [=](LedgerTransaction& save) -> TravelLedgerResult {
        // Fills the outcome field of answers for which nothing was evaluated, so the status has to
        // be read first.
        constexpr auto Refused = TravelCommitOutcome::PrerequisiteMissing;
        if (const auto answer = Replay(save, operationId, kind, visitingTruckId, locationIndex, Refused))
            return *answer;
        // Compared only after Replay, since a retry of a saved unlock still carries the old
        // revisions. One outdated revision is enough to refuse, as the player decided on the basis
        // of both states.
        if (save.Journals().Travel.Revision() != expectedTravelRevision ||
            save.Economy().Revision() != expectedLedgerRevision)
            return {TravelCommitStatus::StaleExpectedRevision, Refused, Snapshot(save), operationId};
        if (!visitingTruckId.empty()) RequireOwned(save, visitingTruckId, "An unowned truck cannot visit.");

        const auto& travelCatalog = *save.Configuration().Travel();
        const auto& location = travelCatalog.Require(locationIndex);
        const bool isUnlocked = save.Journals().Travel.State()->IsLocationUnlocked(locationIndex);
        // Evaluate looks only at trucks and coins and does not know which locations are open.
        // Without this test first, an unlocked location could be paid for again.
        const auto outcome = isUnlocked
            ? Outcome::AlreadyPurchased
            : Evaluate(travelCatalog, location, save.Economy(), save.Configuration(), ShopTables::Newest);
        // A refusal is written with the price but without a charge. At a price of 500, Applied
        // gives Amount 500 and CoinDelta -500, while InsufficientFunds gives Amount 500 and
        // CoinDelta 0. The fingerprint lets CheckTravelLocationUnlock find the catalog that the
        // price came from. The visiting truck is named only in the receipt, because that check
        // requires an empty TruckId in the entry.
        const auto& entry = save.Add({
            .OperationId = operationId,
            .Kind = LedgerOperationKind::TravelLocationUnlock,
            .Outcome = outcome,
            .Amount = location.UnlockPriceCoins,
            .CoinDelta = outcome == Outcome::Applied ? -location.UnlockPriceCoins : 0,
            .ItemId = location.StableId,
            .CatalogFingerprint = travelCatalog.Fingerprint(),
            .Reason = std::string(LedgerReasons::TravelUnlock),
        });
        // The entry has to be added first, because the receipt stores its sequence and identity.
        // ValidateTravelState uses them to find the entry again and to prove that both were saved
        // together.
        save.Set(TravelSaveCodec::Append(save.Journals().Travel,
            TravelOperationReceipt({
                .OperationId = operationId,
                .Kind = kind,
                .TruckId = visitingTruckId,
                .LocationIndex = locationIndex,
                .Outcome = ToTravelOutcome(outcome),
                .SourceSequence = entry.Sequence,
                .SourceIdentity = entry.SourceIdentity,
                .ObservedLedgerRevision = entry.Sequence,
            })));
        // Applied here means that the operation was recorded. Whether the location was unlocked is
        // told by the outcome.
        return {TravelCommitStatus::Applied, ToTravelOutcome(outcome), Snapshot(save), operationId};
    };
    co_return co_await context->Run(unlock, std::move(token));
}

// A visit leaves the ledger unchanged, so only the travel revision is compared. A visit to a
// locked location or to the place where the truck already is gets a receipt too, and its id is
// then used up.
Task<TravelLedgerResult> EconomyLedger::VisitTravelLocationAsync(std::string operationId,
    std::int64_t expectedTravelRevision, std::string truckId, std::int32_t locationIndex, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedTravelRevision);
    context->Configuration.Trucks().Require(truckId);
    context->Configuration.Travel()->Require(locationIndex);

    const auto visit = [=](LedgerTransaction& save) -> TravelLedgerResult {
        constexpr auto Refused = TravelCommitOutcome::LocationLocked;
        const auto& journal = save.Journals().Travel;
        if (const auto answer = Replay(save, operationId, TravelOperationKind::Visit, truckId, locationIndex, Refused))
            return *answer;
        if (journal.Revision() != expectedTravelRevision)
            return {TravelCommitStatus::StaleExpectedRevision, Refused, Snapshot(save), operationId};
        RequireOwned(save, truckId, "An unowned truck cannot visit.");

        const auto outcome =
            ToTravelOutcome(TravelTransitionRules::Visit(journal.State(), truckId, locationIndex).Status);
        // The source sequence is left at its default, and ValidateTravelState recognizes a visit
        // by the value 0. The ledger revision is stored so that the check can ask who owned the
        // truck at that moment.
        save.Set(TravelSaveCodec::Append(journal,
            TravelOperationReceipt({
                .OperationId = operationId,
                .Kind = TravelOperationKind::Visit,
                .TruckId = truckId,
                .LocationIndex = locationIndex,
                .Outcome = outcome,
                .ObservedLedgerRevision = save.Economy().Revision(),
            })));
        return {TravelCommitStatus::Applied, outcome, Snapshot(save), operationId};
    };
    co_return co_await context->Run(visit, std::move(token));
}

// Nothing is written here, so the call does not reserve `runId`. The id counts as used only once
// an operation has been recorded under it.
Task<Core::Domain::TravelRunContext> EconomyLedger::CaptureTravelRunAsync(
    std::string truckId, std::string runId, Token token) {
    Identifiers::RequireOperationId(runId);
    context->Configuration.Trucks().Require(truckId);
    const auto capture = [=](LedgerTransaction& save) {
        RequireOwned(save, truckId, "Cannot start a Travel run with an unowned truck.");
        // Both places must be searched: a visit is only in the travel journal, and a truck
        // purchase is only in the ledger.
        if (save.Journals().Travel.FindOperation(runId) || save.Find(runId))
            throw InvalidOperationException("This run identity has already been used.");
        return TravelTransitionRules::CaptureRun(*save.Journals().Travel.State(), truckId, runId);
    };
    co_return co_await context->Run(capture, std::move(token));
}

// Repeats the decision behind a stored unlock, with `before` as the history up to that entry. The
// catalog is found by the stored fingerprint and not taken from the current configuration, so old
// entries are compared with the prices of their own time.
void LedgerRules::CheckTravelLocationUnlock(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    constexpr auto Unknown = "Travel unlock provenance differs from its pinned configuration.";
    const auto travelCatalog = configuration.Options().Locations.Find(entry.CatalogFingerprint);
    RequireData(travelCatalog != nullptr, Unknown);
    // The entry stores the stable id of the location and not its index, so the location is
    // searched by that id.
    const auto location = std::ranges::find(
        travelCatalog->Locations(), std::string_view(entry.ItemId), &TravelLocationDefinition::StableId);
    RequireData(location != travelCatalog->Locations().end() && entry.Currency == TruckWalletCurrency::Coin &&
            entry.Amount == location->UnlockPriceCoins && entry.TruckId.empty() && entry.TruckLevel == 0 &&
            entry.Reason == LedgerReasons::TravelUnlock,
        Unknown);
    // Suppose a location needs 3 stars, the only owned truck has 2 by the newest table and 3 by an
    // older one, and there are enough coins. A stored PrerequisiteMissing then passes with Newest,
    // and a stored Applied passes with AnyWithMostStars.
    const auto isOutcomeWith = [&](ShopTables shopTables) {
        return entry.Outcome == Evaluate(*travelCatalog, *location, before, configuration, shopTables);
    };
    // For AlreadyPurchased, TravelSaveCodec checks that the location was unlocked before.
    const bool isPossibleOutcome = entry.Outcome == Outcome::AlreadyPurchased || isOutcomeWith(ShopTables::Newest) ||
        isOutcomeWith(ShopTables::AnyWithMostStars);
    // An applied unlock must take exactly its price, so 500 coins mean a change of -500. Any other
    // outcome must leave the balance as it was.
    RequireData(isPossibleOutcome && entry.ChangesBalanceBy(entry.IsApplied() ? -entry.Amount : 0),
        "Travel unlock outcome or deltas do not match its economic history.");
}

namespace {

// Throws if a receipt in the travel journal does not match its ledger entry.
void CheckTravelSource(const TravelOperationReceipt& receipt, const LedgerEntry& entry, const LedgerJournals& journals,
    const LedgerConfiguration& configuration) {
    switch (receipt.Kind) {
        case TravelOperationKind::UnlockLocation:
        case TravelOperationKind::UnlockAndVisit:
            // The outcomes have different types, so the one in the entry is translated first:
            // AlreadyPurchased in the ledger matches AlreadyUnlocked in the receipt.
            RequireData(entry.Kind == LedgerOperationKind::TravelLocationUnlock &&
                    entry.ItemId == configuration.Travel()->Require(*receipt.LocationIndex).StableId &&
                    ToTravelOutcome(entry.Outcome) == receipt.Outcome,
                "Travel unlock receipt differs from its purchase.");
            break;
        case TravelOperationKind::DebugOwnershipSnapshot:
            // The receipt must hold the same mask of unlocked locations as the parameters stored
            // in the ledger entry, so the two cannot disagree about which locations are open.
            RequireData(entry.Kind == LedgerOperationKind::DebugPlayerParameters &&
                    PlayerParameterValues::Parse(entry.DebugParametersJson).UnlockedLocationsMask ==
                        receipt.UnlockedLocationsMask,
                "Travel debug ownership differs from the complete Editor parameter request.");
            break;
        default: {  // RoundCompleted. A Visit costs nothing, so it has no ledger entry that could be checked.
            RequireData(entry.Kind == LedgerOperationKind::Credit && entry.IsApplied() &&
                    entry.Currency == TruckWalletCurrency::Coin && LedgerReasons::IsSettlement(entry.Reason) &&
                    entry.SourceTruck() == receipt.TruckId,
                "Travel round must come from an actual completed settlement.");
            // Both records are optional, but one that exists must have the star count of the
            // receipt. If the receipt says 3 stars and the daily record says 2, the save is
            // rejected.
            const auto daily = journals.DailySources.Find(receipt.OperationId);
            const auto round = journals.Interstitial.Sources().Find(receipt.OperationId);
            RequireData((!daily || daily->Event.Stars == receipt.SettlementStars) &&
                    (!round || (!round->IsReward && round->Stars == receipt.SettlementStars)),
                "Travel, Daily and advertising settlement results conflict.");
        }
    }
}

}  // namespace

// `checked` is an earlier state of the same journals that has already been validated, or null to
// check everything. Only what was added after it is examined, which relies on both lists growing
// at the end and keeping their old items unchanged.
void LedgerChecks::ValidateTravelState(
    const LedgerJournals& journals, const LedgerJournals* checked, const LedgerConfiguration& configuration) {
    const auto& economy = journals.Economy;
    const auto& operations = journals.Travel.Operations();
    // Each receipt adds 1, and its ledger entry subtracts 1. So these numbers must be 0 at the end.
    std::int64_t unmatchedUnlocks = 0, unmatchedParameters = 0, unmatchedRounds = 0;
    // If `checked` has 40 receipts and there are 42 now, only those at index 40 and 41 are
    // examined.
    for (std::size_t i = checked ? checked->Travel.Operations().Size() : 0; i < operations.Size(); ++i) {
        const auto& receipt = operations[i];
        RequireData(
            receipt.ObservedLedgerRevision <= economy.Revision(), "Travel observed a future economic revision.");
        if (!receipt.TruckId.empty()) {
            configuration.Trucks().RequireStored(receipt.TruckId, "Travel references an unknown truck.");
            // Ownership is looked up at the revision that the receipt observed. With the current
            // ownership, a visit made before the truck was bought would pass.
            RequireData(economy.OwnershipAt(receipt.ObservedLedgerRevision).OwnsTruck(receipt.TruckId),
                "Travel source references an unowned truck.");
        }
        if (receipt.SourceSequence == 0) {  // a visit costs nothing, so it has no ledger entry
            // The whole ledger is searched here, including entries that were checked earlier.
            RequireData(!economy.Find(receipt.OperationId), "A non-economic Travel visit reuses an economy identity.");
            continue;
        }
        // The id and the sequence must both lead to the entry, so a receipt cannot point to the
        // entry of another operation.
        const auto* entry = economy.Find(receipt.OperationId, receipt.SourceSequence);
        RequireData(entry && entry->SourceIdentity == receipt.SourceIdentity,
            "Travel source and its economy entry must have been saved atomically.");
        CheckTravelSource(receipt, *entry, journals, configuration);
        // The comparisons count as 0 or 1, so each entry changes only the number of its own group.
        unmatchedUnlocks += entry->Kind == LedgerOperationKind::TravelLocationUnlock;
        unmatchedParameters += entry->Kind == LedgerOperationKind::DebugPlayerParameters;
        unmatchedRounds += LedgerReasons::IsTravelRound(entry->Reason);
    }
    // This loop finds entries without a receipt. Two new unlock entries with one receipt give 1 -
    // 2 = -1, and the save is rejected below.
    for (std::size_t i = checked ? checked->Economy.Entries().Size() : 0; i < economy.Entries().Size(); ++i) {
        const auto& entry = economy.Entries()[i];
        unmatchedUnlocks -= entry.Kind == LedgerOperationKind::TravelLocationUnlock;
        unmatchedParameters -= entry.Kind == LedgerOperationKind::DebugPlayerParameters;
        unmatchedRounds -= LedgerReasons::IsTravelRound(entry.Reason);
        // A new entry must not have the operation id of an earlier visit.
        const auto visit = checked ? checked->Travel.FindOperation(entry.OperationId) : nullptr;
        // The first loop has already compared the new visits with the whole ledger, so only visits
        // from `checked` remain. If `checked` is null, there are none.
        RequireData(!visit, "A non-economic Travel visit reuses an economy identity.");
    }
    RequireData(unmatchedUnlocks == 0, "Travel purchase has no durable Travel unlock receipt.");
    RequireData(unmatchedParameters == 0, "Editor player parameters have no atomic Travel debug ownership receipt.");
    RequireData(unmatchedRounds == 0, "A Travel-marked settlement is missing its atomic completed-round receipt.");
}

}  // namespace Pelmora::Ledger
