/*
 * Checks when an interstitial ad is due and how its outcome affects the count of runs. Each
 * InterstitialPolicy call takes a state and returns a status with the next state, which the test
 * passes on to the following call. Rounds are counted first, TryReserve then claims them for an ad
 * under a decision ID, and Resolve settles that decision with a proof; a completed rewarded ad can
 * also clear the count. Rounds, decisions, proofs and events carry IDs, by which a repetition is
 * recognised.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Ads/InterstitialPolicy.h"

namespace Pelmora::Core::Domain {

namespace {

using Policy = InterstitialPolicy;
using enum InterstitialTransitionStatus;
using Outcome = InterstitialOutcome;

const InterstitialEligibility Eligible("truck0", 30, true, true);
// Differs from Eligible by a single step, 29 instead of 30, which is enough for a round of truck0
// not to count.
const InterstitialEligibility TooLow("truck0", 29, true, true);

Policy::State Start() {
    return Policy::Start(*InterstitialPolicyConfiguration::Tables()[0]);
}

Policy::State AfterRounds(Policy::State state, int count, const InterstitialEligibility& eligibility = Eligible) {
    for (int i = 0; i < count; ++i) {
        // The ID comes from the number of rounds already recorded, so later calls continue with
        // new IDs and their rounds are not taken for repetitions. It must be read before the state
        // is moved away.
        const std::string id = "round-" + std::to_string(state->Rounds().Size());
        state = Policy::RecordRound(std::move(state), {id, true, eligibility}).NextState;
    }
    return state;
}

Policy::State Reserve(Policy::State state, const char* decisionId) {
    auto transition = Policy::TryReserve(std::move(state), decisionId, Eligible, true);
    EXPECT_TRUE(transition.ShouldRequestInterstitial());
    return transition.NextState;
}

// Returns the status and drops the next state, so a test can ask whether an ad is due without
// reserving it.
InterstitialTransitionStatus TryReserve(const Policy::State& state, const char* decisionId = "next") {
    return Policy::TryReserve(state, decisionId, Eligible, true).Status;
}

}  // namespace

TEST(Interstitial, IsDueAfterTheFirstRunAndThenEveryThird) {
    auto state = AfterRounds(Start(), 1);
    state = Reserve(std::move(state), "ad-1");
    // The reservation covers the one round recorded so far. A round that follows while the ad is
    // outstanding is not part of it.
    EXPECT_EQ(state->Outstanding()->ReservedThrough, 1);
    EXPECT_EQ(TryReserve(state), Outstanding);
    state = AfterRounds(std::move(state), 1);  // counts towards the next ad
    state = Policy::Resolve(std::move(state), {"proof-1", "ad-1", Outcome::Shown}).NextState;
    EXPECT_EQ(state->Phase(), InterstitialDecisionPhase::Counting);
    EXPECT_EQ(state->PendingRounds(), 1);
    // One round is pending here. One more makes two, which is not enough, and two more make the
    // three that are needed after the first ad. Both checks start from the same state.
    EXPECT_EQ(TryReserve(AfterRounds(state, 1)), NotDue);
    EXPECT_EQ(TryReserve(AfterRounds(state, 2)), Reserved);
}

TEST(Interstitial, CountsEligibleRunsWhetherWonOrLost) {
    // Starts a new policy for each call, so the total is 1 if this single round counts and 0 if
    // not.
    const auto counted = [](InterstitialPolicyConfiguration configuration, const InterstitialRoundReceipt& round) {
        return Policy::RecordRound(Policy::Start(std::move(configuration)), round).NextState->CountedRoundsTotal();
    };
    auto configuration = *InterstitialPolicyConfiguration::Tables()[0];
    EXPECT_EQ(counted(configuration, {"round", false, Eligible}), 1);
    EXPECT_EQ(counted(configuration, {"round", true, TooLow}), 0);
    EXPECT_EQ(counted(configuration, {"round", true, {"truck0", 30, true, false}}), 0);
    EXPECT_EQ(counted(configuration, {"round", true, {"truck1", 1, true, false}}), 0);
    // For truck1 a level of 1 is enough, provided that the last flag is true.
    EXPECT_EQ(counted(configuration, {"round", true, {"truck1", 1, true, true}}), 1);
    // The changes to the configuration add up from here on. FirstTruckOnly lifts the condition on
    // the last flag for truck1, and the final check still runs with failed rounds ignored, which
    // does not matter to its won round.
    configuration.MilestoneScope = InterstitialMilestoneScope::FirstTruckOnly;
    EXPECT_EQ(counted(configuration, {"round", true, {"truck1", 1, true, false}}), 1);
    configuration.FailedRounds = FailedRoundCounting::Ignore;
    EXPECT_EQ(counted(configuration, {"round", false, Eligible}), 0);
    configuration.RoundCountingScope = InterstitialRoundCountingScope::AllCompletedRounds;
    EXPECT_EQ(counted(configuration, {"round", true, TooLow}), 1);
}

// The last argument of TryReserve is false if ads are switched off.
TEST(Interstitial, ReportsTheFirstReasonIfSeveralForbidTheAd) {
    const auto state = AfterRounds(Start(), 1);
    // Both reasons apply here, and the switched-off ads are reported before the missing
    // eligibility.
    EXPECT_EQ(Policy::TryReserve(state, "ad", TooLow, false).Status, RemoteDisabled);
    EXPECT_EQ(Policy::TryReserve(state, "ad", TooLow, true).Status, Ineligible);
    const auto reserved = Reserve(state, "ad");
    // A known decision ID is recognised before either reason is looked at, and this still holds
    // once the decision is resolved.
    EXPECT_EQ(Policy::TryReserve(reserved, "ad", TooLow, false).Status, AlreadyApplied);
    const auto resolved = Policy::Resolve(reserved, {"proof", "ad", Outcome::Failed}).NextState;
    EXPECT_EQ(Policy::TryReserve(resolved, "ad", TooLow, false).Status, AlreadyApplied);
}

TEST(Interstitial, StaysDueIfItWasNotShown) {
    const auto reserved = Reserve(AfterRounds(Start(), 1), "ad");
    for (const auto outcome : {Outcome::Unavailable, Outcome::Failed, Outcome::Cancelled}) {
        const auto resolved = Policy::Resolve(reserved, {"proof", "ad", outcome}).NextState;
        // The reserved round returns to the count, so another ad can be reserved at once under a
        // new decision ID.
        EXPECT_EQ(resolved->PendingRounds(), 1);
        EXPECT_EQ(TryReserve(resolved), Reserved);
    }
    auto configuration = *InterstitialPolicyConfiguration::Tables()[0];
    // With this setting a cancelled ad uses up its rounds, as a shown one does.
    configuration.CancelledCounter = InterstitialCounterDisposition::Reset;
    const auto other = Reserve(AfterRounds(Policy::Start(configuration), 1), "ad");
    EXPECT_EQ(Policy::Resolve(other, {"proof", "ad", Outcome::Cancelled}).NextState->PendingRounds(), 0);
}

TEST(Interstitial, IgnoresASecondOutcomeOfTheSameAd) {
    auto state = Reserve(AfterRounds(Start(), 1), "ad");
    EXPECT_EQ(Policy::Resolve(state, {"proof", "never-reserved", Outcome::Shown}).Status, UnknownDecision);
    state = Policy::Resolve(std::move(state), {"proof", "ad", Outcome::Cancelled}).NextState;
    // The first proof settles the decision. The later one does not change the count, although it
    // says that the ad was shown.
    const auto late = Policy::Resolve(state, {"late", "ad", Outcome::Shown});
    EXPECT_EQ(late.Status, LateProofIgnored);
    EXPECT_EQ(late.NextState->PendingRounds(), 1);
    // The ignored proof is remembered nevertheless. The same proof again counts as applied, and
    // the same ID with another outcome is a conflict.
    EXPECT_EQ(Policy::Resolve(late.NextState, {"late", "ad", Outcome::Shown}).Status, AlreadyApplied);
    EXPECT_EQ(Policy::Resolve(late.NextState, {"late", "ad", Outcome::Failed}).Status, ProofConflict);
}

TEST(Interstitial, EachRewardedAdRestartsTheRunCountOnce) {
    using enum RewardedPolicyEventKind;
    // With no rounds counted there is nothing to restart, so the first ad is still due after a
    // single run.
    const auto early = Policy::RecordRewarded(Start(), {"early", "operation-0", VerifiedCompletion}).NextState;
    EXPECT_EQ(TryReserve(AfterRounds(early, 1)), Reserved) << "nothing had been counted yet";

    auto state = AfterRounds(Start(), 2);
    state = Policy::RecordRewarded(std::move(state), {"click", "operation-1", Click}).NextState;
    // A click alone does not restart the count; that takes the verified completion.
    EXPECT_EQ(state->PendingRounds(), 2);
    state = Policy::RecordRewarded(std::move(state), {"done", "operation-1", VerifiedCompletion}).NextState;
    EXPECT_EQ(state->PendingRounds(), 0);
    state = AfterRounds(std::move(state), 1);
    // After a restart one run is no longer enough, unlike at the very beginning.
    EXPECT_EQ(TryReserve(state), NotDue);
    // A new event for the same operation is recorded, but its ResetApplied is false and the
    // pending run stays.
    state = Policy::RecordRewarded(std::move(state), {"again", "operation-1", VerifiedCompletion}).NextState;
    EXPECT_FALSE(state->RewardedEvents().Last().ResetApplied);
    EXPECT_EQ(state->PendingRounds(), 1);
    EXPECT_EQ(Policy::RecordRewarded(state, {"done", "operation-1", VerifiedCompletion}).Status, AlreadyApplied);
    // An event ID belongs to its first content, so the same ID for another operation is a conflict
    // and not a repetition.
    EXPECT_EQ(Policy::RecordRewarded(state, {"done", "operation-2", VerifiedCompletion}).Status, EventConflict);
}

TEST(Interstitial, CountsTheSameRunOnlyOnce) {
    const auto state = AfterRounds(Start(), 1);
    // "round-0" is the ID that AfterRounds gave to the first round. The same receipt is a
    // repetition, but with the other result it contradicts what was recorded.
    EXPECT_EQ(Policy::RecordRound(state, {"round-0", true, Eligible}).Status, AlreadyApplied);
    EXPECT_EQ(Policy::RecordRound(state, {"round-0", false, Eligible}).Status, EventConflict);
}

}  // namespace Pelmora::Core::Domain
