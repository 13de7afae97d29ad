/*
 * Records what a finished run counts for and, when the run is settled again, checks that the
 * records agree with the new call. Record passes the settlement's ledger entry to the daily,
 * advertising and travel parts in turn; CheckReplay goes through the same three without changing
 * the save. The advertising part depends on the save and its configuration, the travel part on
 * whether Travel is set. Reason tests these same two conditions, so its text and the records have
 * to be changed together.
 */
#include "Pelmora.Ledger/Transactions/RoundSources.h"

#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Transactions/DailySources.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Ledger {

using Core::Application::InterstitialSaveCodec;
using Core::Application::TravelOperationKind;
using Core::Application::TravelOperationReceipt;
using Core::Application::TravelSaveCodec;
using Core::Domain::TravelRunContext;
using Platform::InvalidDataException;

namespace {

// Returns the run's location and visit days as `save` knows them, because the player's save may have been replaced
// during the run. If the truck has never been to the location in `save`, the run counts as a run at home.
TravelRunContext UpdatedContext(const TravelRunContext& run, const LedgerTransaction& save) {
    const auto& state = *save.Journals().Travel.State();
    const auto* truck = run.LocationIndex ? state.FindTruck(run.TruckId) : nullptr;
    // A run without a location has no truck looked up and is never known. The visit days below are
    // read only for a known location, so the progress that is dereferenced there belongs to a
    // location the truck has.
    const bool isKnown = truck && truck->FindLocation(*run.LocationIndex);
    // The visit days come from `save`, not from the run: if the run began with 4 days and the
    // present save has 2, the context gets 2. A run that counts as one at home gets no location
    // and 0 days.
    return TravelRunContext(*save.Configuration().Travel(), run.RunId, run.TruckId,
        isKnown ? run.LocationIndex : std::nullopt,
        isKnown ? state.GetLocationProgress(run.TruckId, *run.LocationIndex)->TotalVisitDays : 0);
}

// Whether runs count towards the next ad: always if so configured, otherwise only if the save already has records of
// ads or of runs that counted.
bool CountsForAds(const LedgerTransaction& save) {
    return save.Configuration().RecordsApprovedInterstitialRounds() || save.Journals().Interstitial.Revision() > 0;
}

}  // namespace

std::string_view RoundSources::Reason(const LedgerTransaction& save) const {
    using namespace LedgerReasons;
    if (CountsForAds(save)) return Travel ? TravelAdRound : AdRound;
    return Travel ? TravelRound : Settlement;
}

// `settlement` must already be in the ledger, because the records take their sequence and source
// identity from it.
void RoundSources::Record(LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t levelBefore) const {
    DailySources::RecordDailyRoundSource(save, settlement, Stars, Day);
    RecordInterstitialRound(save, settlement, levelBefore);
    RecordTravelRound(save, settlement);
}

void RoundSources::CheckReplay(
    const LedgerTransaction& save, const std::string& operationId, const std::string& truckId) const {
    DailySources::ValidateDailyRoundReplay(save, operationId, truckId, Stars, Day);
    CheckInterstitialReplay(save, operationId, truckId);
    CheckTravelReplay(save, operationId, truckId);
}

void RoundSources::RecordInterstitialRound(
    LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t levelBefore) const {
    if (!CountsForAds(save)) return;
    save.Set(InterstitialSaveCodec::Round(save.Journals().Interstitial, settlement.OperationId, settlement.Sequence,
        settlement.SourceIdentity, settlement.SourceTruck(), levelBefore, Stars));
}

void RoundSources::CheckInterstitialReplay(
    const LedgerTransaction& save, const std::string& operationId, const std::string& truckId) const {
    // A missing record is accepted, because the run may have been settled at a time when runs did
    // not count for ads. If there is one, it must come from a run and not from a reward, with the
    // same truck and stars.
    const auto round = save.Journals().Interstitial.Sources().Find(operationId);
    if (round && (round->IsReward || round->TruckId != truckId || round->Stars != Stars))
        throw InvalidDataException("Settlement replay conflicts with the recorded advertising source.");
}

void RoundSources::RecordTravelRound(LedgerTransaction& save, const LedgerEntry& settlement) const {
    if (!Travel) return;
    // The id of the settlement is also the id of the run. This compares the original Travel,
    // because UpdatedContext takes its catalog from the save's configuration and a run started
    // with another catalog could go unnoticed afterwards.
    if (Travel->RunId != settlement.OperationId || Travel->TruckId != settlement.SourceTruck() ||
        Travel->CatalogFingerprint != save.Configuration().Travel()->Fingerprint())
        throw InvalidDataException("Travel settlement differs from its immutable run-start context.");
    const auto& journal = save.Journals().Travel;
    const auto run = UpdatedContext(*Travel, save);
    const auto round = Core::Domain::TravelTransitionRules::CompleteRound(journal.State(), run);
    // The receipt of `round` is used only after this test, so a transition that was refused writes
    // nothing to the travel journal.
    if (round.Status != Core::Domain::TravelTransitionStatus::Applied)
        throw InvalidDataException(
            "Travel settlement context is stale, reused or invalid: " + Platform::EnumName(round.Status));
    // Location and prior days come from the updated `run` and not from Travel, so that the receipt
    // fits the state of this save. They can therefore differ from what the player saw at the start
    // of the run.
    save.Set(TravelSaveCodec::Append(journal,
        TravelOperationReceipt({
            .OperationId = settlement.OperationId,
            .Kind = TravelOperationKind::RoundCompleted,
            .TruckId = run.TruckId,
            .LocationIndex = run.LocationIndex,
            .PriorVisitDays = run.PriorVisitDays,
            .ResultVisitDays = round.Receipt->ResultVisitDays,
            .SourceSequence = settlement.Sequence,
            .SourceIdentity = settlement.SourceIdentity,
            .ObservedLedgerRevision = settlement.Sequence,
            .SettlementStars = Stars,
        })));
}

void RoundSources::CheckTravelReplay(
    const LedgerTransaction& save, const std::string& operationId, const std::string& truckId) const {
    const auto receipt = save.Journals().Travel.FindOperation(operationId);
    // Without a receipt, the call is valid only if it has no Travel either. The ledger entry and
    // the receipt are written together, so a travel run cannot have just one of them.
    if (!receipt) {
        if (Travel) throw InvalidDataException("A Travel settlement replay is missing its atomic Travel receipt.");
        return;
    }
    // A receipt without a location also matches: if the save was replaced during the run, the run may have counted as a
    // run at home.
    const bool isSameLocation = Travel && (!receipt->LocationIndex || receipt->LocationIndex == Travel->LocationIndex);
    // A receipt for location 2 conflicts with a Travel for location 3, while a receipt without a
    // location passes. If the call has no Travel but a receipt exists, isSameLocation is false and
    // this throws.
    if (receipt->Kind != TravelOperationKind::RoundCompleted || receipt->TruckId != truckId ||
        receipt->SettlementStars != Stars || !isSameLocation)
        throw InvalidDataException("Travel settlement replay conflicts with its captured source.");
}

}  // namespace Pelmora::Ledger
