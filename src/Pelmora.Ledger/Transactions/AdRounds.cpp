/*
 * Keeps the journal of ads shown between runs and pays coins for an ad watched after a run. The
 * methods pass a lambda to context->Run, which calls it with a LedgerTransaction. Before a lambda
 * changes anything, it looks in the journal or the ledger for an earlier result of the same
 * operation, so a repeated call does not count twice. A verified reward changes three places in
 * one transaction: the ledger, the ad journal and the daily tasks.
 * LedgerChecks::ValidateInterstitialSources then requires that the ledger entries and the ad
 * receipts match one to one.
 */
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Transactions/DailySources.h"
#include "Platform.Base/Sha256.h"

// Ads between runs, and the player's reward for watching an ad after a run.
namespace Pelmora::Ledger {

namespace Identifiers = Core::Application::Identifiers;
using Core::Application::InterstitialSaveCodec;
using Core::Application::InterstitialSaveRecord;
using Core::Application::VerifiedPostGameRewardProof;
using Core::Domain::InterstitialPolicy;
using Core::Domain::InterstitialShowProof;
using Core::Domain::InterstitialTransitionStatus;
using Platform::InvalidDataException;
using Platform::RequireData;
using Platform::Task;

namespace {

// Stores the record and returns it with the status. The record is moved into `save`, so the result
// has to be read back from there, not from the parameter.
InterstitialLedgerResult Save(
    LedgerTransaction& save, InterstitialTransitionStatus status, InterstitialSaveRecord journal) {
    save.Set(std::move(journal));
    return {status, save.Journals().Interstitial};
}

// Derives the reward's id from the run's id: "run7" gives "run7.rewarded-match". Both reward
// methods below use it, so each finds a reward that the other has paid, and a run cannot be paid
// twice.
std::string RewardOperationId(const std::string& settlementOperationId) {
    return settlementOperationId + ".rewarded-match";
}

// Paying a reward and checking the journals both use this test, so they agree on which runs can
// have a reward.
bool IsSettledAdRound(const LedgerEntry& entry, std::string_view truckId) {
    return entry.Kind == LedgerOperationKind::Credit && entry.IsApplied() &&
        entry.Currency == TruckWalletCurrency::Coin && LedgerReasons::IsAdRound(entry.Reason) &&
        entry.SourceTruck() == truckId;
}

}  // namespace

Task<InterstitialSaveRecord> EconomyLedger::LoadInterstitialAsync(Token token) {
    return context->Run([](LedgerTransaction& save) { return save.Journals().Interstitial; }, std::move(token));
}

Task<InterstitialLedgerResult> EconomyLedger::ReserveInterstitialAsync(
    std::string decisionId, std::string roundId, bool remoteEnabled, Token token) {
    Identifiers::RequireOperationId(decisionId);
    Identifiers::RequireOperationId(roundId);
    const auto reserve = [=](LedgerTransaction& save) -> InterstitialLedgerResult {
        const auto& journal = save.Journals().Interstitial;
        // A round has at most one reservation. A second request for the same round changes
        // nothing, even if it has another decisionId.
        if (InterstitialSaveCodec::HasReservationForRound(journal, roundId))
            return {InterstitialTransitionStatus::AlreadyApplied, journal};
        const auto eligibility = InterstitialSaveCodec::Eligibility(journal, roundId);
        // Only checks whether an ad is due. InterstitialSaveCodec::Reserve, below, records the ad in the journal.
        const auto status =
            InterstitialPolicy::TryReserve(journal.State(), decisionId, eligibility, remoteEnabled).Status;
        if (status != InterstitialTransitionStatus::Reserved) return {status, journal};
        // The new record is built from `journal` before Save replaces the record that `journal`
        // refers to. Do not read `journal` after this call as if it were still the old state.
        return Save(save, status, InterstitialSaveCodec::Reserve(journal, decisionId, roundId, remoteEnabled));
    };
    co_return co_await context->Run(reserve, std::move(token));
}

Task<InterstitialLedgerResult> EconomyLedger::ResolveInterstitialAsync(InterstitialShowProof proof, Token token) {
    return context->Run(
        [proof](LedgerTransaction& save) -> InterstitialLedgerResult {
            const auto& journal = save.Journals().Interstitial;
            const auto status = InterstitialPolicy::Resolve(journal.State(), proof).Status;
            // Saves every new report about an ad, even a late one, so that the same report never counts twice.
            const bool isNew = status == InterstitialTransitionStatus::Applied ||
                status == InterstitialTransitionStatus::LateProofIgnored;
            if (!isNew) return {status, journal};
            return Save(save, status, InterstitialSaveCodec::Resolve(journal, proof));
        },
        std::move(token));
}

Task<InterstitialLedgerResult> EconomyLedger::AbandonInterruptedInterstitialAsync(Token token) {
    // Ends a reservation that has no result yet by reporting the ad as Unavailable. If no ad is
    // outstanding, the journal stays unchanged.
    return context->Run(
        [](LedgerTransaction& save) -> InterstitialLedgerResult {
            const auto& journal = save.Journals().Interstitial;
            const auto& outstanding = journal.State()->Outstanding();
            if (!outstanding) return {InterstitialTransitionStatus::NotDue, journal};
            // The proof id depends only on the decision id, so recovering the same ad again gives
            // the same report, not a second one. The hash also limits its length: "recovery." and
            // 64 hexadecimal digits are 73 characters, however long the decision id is.
            const InterstitialShowProof proof("recovery." + Platform::Sha256Hex(outstanding->DecisionId),
                outstanding->DecisionId, Core::Domain::InterstitialOutcome::Unavailable);
            return Save(save, InterstitialTransitionStatus::Applied, InterstitialSaveCodec::Resolve(journal, proof));
        },
        std::move(token));
}

Task<LedgerCommitResult> EconomyLedger::CreditVerifiedPostGameRewardAsync(
    std::int64_t expectedLedgerRevision, VerifiedPostGameRewardProof proof, DailySource completionDay, Token token) {
    LedgerArguments::RequireRevision(expectedLedgerRevision);
    context->Configuration.Trucks().Require(proof.TruckId);
    const auto operationId = RewardOperationId(proof.SettlementOperationId);
    Identifiers::RequireOperationId(operationId);

    const auto credit = [=](LedgerTransaction& save) {
        const auto& sources = save.Journals().Interstitial.Sources();
        // The ledger has the run's coins, the ad journal its stars. Both use the same operation id.
        const auto settlement = save.Find(proof.SettlementOperationId);
        const auto round = sources.Find(proof.SettlementOperationId);
        // The parent must be a run of the same truck. A source with IsReward set is itself a
        // reward and cannot earn another one.
        const bool isFinishedRun =
            settlement && IsSettledAdRound(*settlement, proof.TruckId) && round && !round->IsReward;
        if (!isFinishedRun)
            throw Platform::InvalidOperationException(
                "Verified post-game Rewarded requires its actual durable settlement.");
        if (const auto recorded = save.Find(operationId)) {
            const auto reward = sources.Find(operationId);
            const bool isSameReward = reward && reward->IsReward && reward->ProofId == proof.ProofId &&
                reward->ParentId == proof.SettlementOperationId && reward->AdapterVersion == proof.AdapterVersion &&
                reward->TruckId == proof.TruckId;
            // This run's reward was already paid, for another ad or by an old version of the game that did not check
            // whether the player had watched an ad. A run has only one reward.
            if (!isSameReward)
                throw InvalidDataException("Old direct rewards cannot be regranted or converted to verified evidence.");
            // The repeated call must also name the original day, if it names one. Otherwise, the
            // same reward could be claimed for another day.
            DailySources::ValidateVerifiedDailyReplay(save, operationId, completionDay);
            return save.Replay(*recorded);
        }
        // This comes after the search for an earlier payment. If the reward was paid at revision
        // 40, a retry still expects 40, but the ledger has moved on. Checked first, the retry
        // would be reported as stale instead of as already paid.
        if (save.Economy().Revision() != expectedLedgerRevision) return save.Stale();

        // The receipt below stores the id of this policy. ValidateInterstitialSources finds the
        // policy by that id and computes the coins again, so a policy that has paid rewards must
        // stay available and keep giving the same amounts.
        const auto policy = save.Configuration().Options().AdRewards.Newest();
        const auto coins = policy->Coins(settlement->Amount);
        const auto& entry = save.Add({
            .OperationId = operationId,
            .Amount = coins,
            .CoinDelta = coins,
            .TruckId = TruckIdInCredit(proof.TruckId),
            .Reason = std::string(LedgerReasons::VerifiedAdReward),
        });
        // The receipt copies the sequence and identity of the ledger entry, so the entry must be
        // added first. Without the receipt, the check of the journals would reject the save.
        save.Set(InterstitialSaveCodec::Reward(
            save.Journals().Interstitial, operationId, entry.Sequence, entry.SourceIdentity, proof, policy->Id));
        DailySources::RecordVerifiedReward(save, entry, completionDay);
        return save.Applied();
    };
    co_return co_await context->Run(credit, std::move(token));
}

// Pays for a run without proof of a watched ad, and accepts any settlement reason. The entry gets
// the reason RewardedMatch and no receipt in the ad journal, so ValidateInterstitialSources does
// not count it as a verified reward.
Task<LedgerCommitResult> EconomyLedger::CreditRewardAsync(
    std::string settlementOperationId, std::int64_t expectedLedgerRevision, std::string truckId, Token token) {
    LedgerArguments::RequireOperation(settlementOperationId, expectedLedgerRevision);
    context->Configuration.Trucks().Require(truckId);
    const auto operationId = RewardOperationId(settlementOperationId);
    Identifiers::RequireOperationId(operationId);

    const auto credit = [=](LedgerTransaction& save) {
        const auto settlement = save.Find(settlementOperationId);
        if (!settlement || !LedgerReasons::IsSettlement(settlement->Reason) || settlement->SourceTruck() != truckId)
            throw Platform::InvalidOperationException(
                "Rewarded match requires this run's successful durable settlement receipt.");
        // The shared id also finds a reward paid by CreditVerifiedPostGameRewardAsync. That entry
        // has another reason, so the call throws instead of reporting a replay.
        if (const auto recorded = save.Find(operationId)) {
            RequireData(recorded->Reason == LedgerReasons::RewardedMatch,
                "Truck rewarded replay does not match its durable ledger entry.");
            return save.Replay(*recorded);
        }
        if (save.Economy().Revision() != expectedLedgerRevision) return save.Stale();
        const auto coins = save.Configuration().Options().AdRewards.Newest()->Coins(settlement->Amount);
        return save.Record({.OperationId = operationId,
            .Amount = coins,
            .CoinDelta = coins,
            .TruckId = TruckIdInCredit(truckId),
            .Reason = std::string(LedgerReasons::RewardedMatch)});
    };
    co_return co_await context->Run(credit, std::move(token));
}

void LedgerChecks::ValidateInterstitialSources(
    const LedgerJournals& journals, const LedgerJournals* checked, const LedgerConfiguration& configuration) {
    const auto& economy = journals.Economy;
    const auto& sources = journals.Interstitial.Sources();
    // The save has a receipt and a ledger entry for each ad reward and each run that counts for ads. Receipts add 1
    // here and ledger entries subtract 1, so both numbers must end at 0. What `checked` contains was counted earlier.
    std::int64_t unmatchedRounds = 0, unmatchedRewards = 0;
    // Starts after the sources that were already checked: with 5 in `checked` and 7 now, only
    // indexes 5 and 6 are read. This works only while new sources are added at the end. A null
    // `checked` means that everything is read.
    for (std::size_t i = checked ? checked->Interstitial.Sources().Size() : 0; i < sources.Size(); ++i) {
        const auto& source = sources[i];
        const auto* entry = economy.Find(source.OperationId, source.Sequence);
        RequireData(entry && entry->SourceIdentity == source.Identity && entry->Kind == LedgerOperationKind::Credit &&
                entry->IsApplied() && entry->Currency == TruckWalletCurrency::Coin &&
                entry->SourceTruck() == source.TruckId,
            "Interstitial source is missing its exact immutable economy entry.");
        if (!source.IsReward) {
            RequireData(
                LedgerReasons::IsAdRound(entry->Reason), "Ad round source is not an actual opted-in settlement.");
            // A run may have no daily receipt, for example if it was saved a day late. If it has
            // one, both receipts must give the same stars.
            const auto daily = journals.DailySources.Find(source.OperationId);
            RequireData(!daily || daily->Event.Stars == source.Stars, "Daily and advertising source results conflict.");
            ++unmatchedRounds;
            continue;
        }
        const auto settlement = economy.Find(source.ParentId);
        const auto policy = configuration.Options().AdRewards.Find(source.RewardPolicy);
        RequireData(policy != nullptr, "An exact supported post-game reward policy is required.");
        // The run must come before its reward in the ledger. The amount is computed with the
        // policy named in the receipt, not the newest one, so that new policies do not invalidate
        // old rewards.
        RequireData(entry->Reason == LedgerReasons::VerifiedAdReward &&
                source.OperationId == RewardOperationId(source.ParentId) && settlement &&
                IsSettledAdRound(*settlement, source.TruckId) && settlement->Sequence < entry->Sequence &&
                policy->Coins(settlement->Amount) == entry->Amount,
            "Verified reward source differs from its parent settlement and actual grant.");
        ++unmatchedRewards;
    }
    for (std::size_t i = checked ? checked->Economy.Entries().Size() : 0; i < economy.Entries().Size(); ++i) {
        const auto& reason = economy.Entries()[i].Reason;
        // A comparison subtracts 1 if true and 0 if false. Two new receipts and two new entries
        // give 2 - 1 - 1 = 0. An entry without a receipt leaves -1, and a new receipt for an entry
        // counted earlier leaves 1.
        unmatchedRounds -= LedgerReasons::IsAdRound(reason);
        unmatchedRewards -= reason == LedgerReasons::VerifiedAdReward;
    }
    RequireData(unmatchedRewards == 0, "Verified reward grant is missing its atomic proof/reset receipt.");
    RequireData(unmatchedRounds == 0, "Opted-in settlement is missing its atomic advertising receipt.");
}

}  // namespace Pelmora::Ledger
