/*
 * Decides when an ad between runs is due. RecordRound counts runs, TryReserve claims an ad once
 * enough of them are pending, and Resolve ends the claim and decides whether its runs are used up.
 * A rewarded ad can use up runs as well. Runs, reports and rewarded events are stored under their
 * ids, so a repeated one does not count again, and a different one with the same id is reported as
 * a conflict.
 */
#include "Pelmora.Core.Domain/Ads/InterstitialPolicy.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using namespace Platform;
using enum InterstitialTransitionStatus;

namespace {

// Whether an ad with this outcome restarts the count of runs until the next ad.
bool UsesUpRounds(const InterstitialPolicyConfiguration& configuration, InterstitialOutcome outcome) {
    using enum InterstitialCounterDisposition;
    switch (outcome) {
        case InterstitialOutcome::Shown: return true;
        case InterstitialOutcome::Unavailable: return configuration.UnavailableCounter == Reset;
        case InterstitialOutcome::Failed: return configuration.FailedCounter == Reset;
        case InterstitialOutcome::Cancelled: return configuration.CancelledCounter == Reset;
    }
    // Reached only by a number outside the enum, which uses up no runs.
    return false;
}

}  // namespace

// The first truck always needs its milestone, while other trucks need it only if the scope is
// AllTrucks. The minimum level also depends on the truck.
bool InterstitialPolicy::IsEligible(
    const InterstitialPolicyConfiguration& configuration, const InterstitialEligibility& value) {
    const bool isFirstTruck = value.TruckId == "truck0";
    const bool needsMilestone = isFirstTruck || configuration.MilestoneScope == InterstitialMilestoneScope::AllTrucks;
    return value.GameplayAvailable && (value.FirstTruckMilestoneOpen || !needsMilestone) &&
        value.Level >= (isFirstTruck ? configuration.FirstTruckMinimumLevel : configuration.OtherTruckMinimumLevel);
}

InterstitialPolicy::State InterstitialPolicy::Start(InterstitialPolicyConfiguration configuration) {
    return std::make_shared<InterstitialPolicyState>(InterstitialPolicyState(std::move(configuration)));
}

// Keeps the history and replaces only the rules. Runs already counted stay counted, so a lower
// limit can make an ad due at once: 3 pending runs are too few for a limit of 4 but enough for 3.
InterstitialPolicy::State InterstitialPolicy::Continue(State state, InterstitialPolicyConfiguration configuration) {
    auto next = Editable(std::move(state));
    next->configuration = std::move(configuration);
    return next;
}

InterstitialTransition InterstitialPolicy::RecordRound(State state, InterstitialRoundReceipt value) {
    if (const auto recorded = state->rounds.Find(value.RoundId))
        return {*recorded == value ? AlreadyApplied : EventConflict, std::move(state)};

    const auto& configuration = state->configuration;
    const bool resultCounts = value.Won || configuration.FailedRounds == FailedRoundCounting::Count;
    const bool isInScope = configuration.RoundCountingScope == InterstitialRoundCountingScope::AllCompletedRounds ||
        IsEligible(configuration, value.Eligibility);
    const bool counts = resultCounts && isInScope;
    const auto total = CheckedAdd(state->countedRoundsTotal, counts ? 1 : 0);
    auto next = Editable(std::move(state));
    next->countedRoundsTotal = total;
    // Runs that do not count are stored too. Otherwise the same run could be reported again under
    // other rules and then count.
    next->rounds.Add(std::move(value));
    return {Applied, std::move(next)};
}

InterstitialTransition InterstitialPolicy::TryReserve(
    State state, const std::string& decisionId, const InterstitialEligibility& currentEligibility, bool remoteEnabled) {
    StableIdentifier::Require(decisionId, "decisionId");
    const auto& outstanding = state->outstanding;
    // This check comes before the others, so that a repeated request gets the same answer even if
    // ads have been turned off since.
    if ((outstanding && outstanding->DecisionId == decisionId) || state->resolvedDecisions.Contains(decisionId))
        return {AlreadyApplied, std::move(state)};
    if (!remoteEnabled) return {RemoteDisabled, std::move(state)};
    if (!IsEligible(state->configuration, currentEligibility)) return {Ineligible, std::move(state)};
    if (outstanding) return {Outstanding, std::move(state)};
    const bool isDueAfterOneRun =
        state->isFirstOpportunity && state->configuration.FirstOpportunity == FirstInterstitialOpportunity::Immediate;
    // With Immediate and a limit of 3, the first ad is due after 1 run and later ones after 3.
    const auto neededRounds = isDueAfterOneRun ? 1 : state->configuration.RoundsPerInterstitial;
    if (state->PendingRounds() < neededRounds) return {NotDue, std::move(state)};

    auto next = Editable(std::move(state));
    // Remembers the total at this moment, so that Resolve does not use up runs completed after the
    // reservation.
    next->outstanding = InterstitialDecision{decisionId, next->countedRoundsTotal};
    return {Reserved, std::move(next)};
}

InterstitialTransition InterstitialPolicy::Resolve(State state, InterstitialShowProof proof) {
    if (const auto known = state->showProofs.Find(proof.ProofId))
        return {*known == proof ? AlreadyApplied : ProofConflict, std::move(state)};

    const bool isOutstanding = state->outstanding && state->outstanding->DecisionId == proof.DecisionId;
    // A report needs a decision that was reserved at some time. One that is already resolved is
    // accepted as a late report.
    if (!isOutstanding && !state->resolvedDecisions.Contains(proof.DecisionId))
        return {UnknownDecision, std::move(state)};

    auto next = Editable(std::move(state));
    if (isOutstanding) {
        // A rewarded ad may have used up more runs since the reservation. If the ad was reserved
        // at 5 runs and a rewarded ad reset the count at 6, the value must stay 6.
        if (UsesUpRounds(next->configuration, proof.Outcome))
            next->consumedThrough = std::max(next->consumedThrough, next->outstanding->ReservedThrough);
        // An ad that failed or was cancelled leaves the first opportunity open, so the next ad can
        // still be due after one run.
        if (proof.Outcome == InterstitialOutcome::Shown) next->isFirstOpportunity = false;
        // Must come before the reset, which destroys the decision that is copied here.
        next->resolvedDecisions.Add({*next->outstanding, proof});
        next->outstanding.reset();
    }
    // Stores every report of an ad's outcome, even a late one, so that the same report never counts twice.
    next->showProofs.Add(std::move(proof));
    return {isOutstanding ? Applied : LateProofIgnored, std::move(next)};
}

InterstitialTransition InterstitialPolicy::RecordRewarded(State state, RewardedPolicyEvent value) {
    if (const auto recorded = state->rewardedEvents.Find(value.EventId))
        return {recorded->Event == value ? AlreadyApplied : EventConflict, std::move(state)};

    const auto resetPoint = state->configuration.RewardedResetPoint == RewardedCounterResetPoint::Click
        ? RewardedPolicyEventKind::Click
        : RewardedPolicyEventKind::VerifiedCompletion;
    // One operation resets the count at most once, even if several events with different ids
    // report it. This must be computed before `value` is moved into the receipt.
    const bool resets = value.Kind == resetPoint && !state->resets.Contains(value.OperationId);
    auto next = Editable(std::move(state));
    const auto receipt = std::make_shared<const RewardedPolicyReceipt>(
        RewardedPolicyReceipt{std::move(value), resets, next->countedRoundsTotal});
    // Events that do not reset the count are stored too, so that a repeat is recognized.
    next->rewardedEvents.Add(receipt);
    if (resets) {
        next->resets.Add(receipt);
        // Uses up all runs counted so far, including those covered by an ad that is still
        // reserved.
        next->consumedThrough = next->countedRoundsTotal;
        // The first ad between runs usually comes after one run. If the player has watched a rewarded ad after a run,
        // the first ad between runs comes only after the usual number of runs.
        if (next->countedRoundsTotal > 0) next->isFirstOpportunity = false;
    }
    return {Applied, std::move(next)};
}

}  // namespace Pelmora::Core::Domain
