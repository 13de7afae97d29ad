#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Ads/InterstitialPolicyConfiguration.h"
#include "Pelmora.Core.Domain/Ads/InterstitialRecords.h"
#include "Platform.Base/Records.h"

namespace Pelmora::Core::Domain {

enum class InterstitialDecisionPhase { Counting, Outstanding };

// The player's runs and ads so far. From these, InterstitialPolicy decides when the next ad between runs is due.
class InterstitialPolicyState {
public:
    using RoundList = Platform::RecordList<InterstitialRoundReceipt, &InterstitialRoundReceipt::RoundId>;
    using ResolvedList = Platform::RecordList<InterstitialResolvedDecision, &InterstitialResolvedDecision::DecisionId>;
    using ProofList = Platform::RecordList<InterstitialShowProof, &InterstitialShowProof::ProofId>;
    using RewardedList = Platform::RecordList<RewardedPolicyReceipt, &RewardedPolicyReceipt::EventId>;

    const InterstitialPolicyConfiguration& Configuration() const { return configuration; }
    std::int64_t CountedRoundsTotal() const { return countedRoundsTotal; }
    // Number of runs that were counted for earlier ads. Only later runs count towards the next ad.
    std::int64_t ConsumedThrough() const { return consumedThrough; }
    std::int64_t PendingRounds() const { return countedRoundsTotal - consumedThrough; }
    // The ad that is due but has no outcome yet; none if no ad is due.
    const std::optional<InterstitialDecision>& Outstanding() const { return outstanding; }
    InterstitialDecisionPhase Phase() const {
        return outstanding ? InterstitialDecisionPhase::Outstanding : InterstitialDecisionPhase::Counting;
    }
    const RoundList& Rounds() const { return rounds; }  // including runs that do not count towards an ad
    const ResolvedList& ResolvedDecisions() const { return resolvedDecisions; }
    const ProofList& ShowProofs() const { return showProofs; }
    const RewardedList& RewardedEvents() const { return rewardedEvents; }

private:
    friend class InterstitialPolicy;
    explicit InterstitialPolicyState(InterstitialPolicyConfiguration used) : configuration(std::move(used)) {}

    InterstitialPolicyConfiguration configuration;
    std::int64_t countedRoundsTotal = 0;
    std::int64_t consumedThrough = 0;
    bool isFirstOpportunity = true;
    std::optional<InterstitialDecision> outstanding;
    RoundList rounds;
    ResolvedList resolvedDecisions;
    ProofList showProofs;
    RewardedList rewardedEvents;
    Platform::RecordList<RewardedPolicyReceipt, &RewardedPolicyReceipt::OperationId> resets;
};

enum class InterstitialTransitionStatus {
    Applied,
    Reserved,
    AlreadyApplied,
    EventConflict,
    ProofConflict,
    NotDue,
    Ineligible,
    RemoteDisabled,
    Outstanding,
    UnknownDecision,
    LateProofIgnored,
};

struct InterstitialTransition {
    InterstitialTransitionStatus Status;
    std::shared_ptr<const InterstitialPolicyState> NextState;

    bool ShouldRequestInterstitial() const { return Status == InterstitialTransitionStatus::Reserved; }
};

// Decides when an ad is due between runs. Each function returns a new state and does not change the old one. Pass the
// old state with std::move if you no longer need it: this saves a copy.
class InterstitialPolicy {
public:
    using State = std::shared_ptr<const InterstitialPolicyState>;

    static constexpr std::string_view Version = "interstitial-policy.v2";

    static bool IsEligible(const InterstitialPolicyConfiguration& configuration, const InterstitialEligibility& value);

    static State Start(InterstitialPolicyConfiguration configuration);
    // Switches to other settings and keeps the count of runs.
    static State Continue(State state, InterstitialPolicyConfiguration configuration);
    static InterstitialTransition RecordRound(State state, InterstitialRoundReceipt value);
    // Called after a run. If an ad is due, the status is Reserved: the caller must show it and then call Resolve.
    static InterstitialTransition TryReserve(State state, const std::string& decisionId,
        const InterstitialEligibility& currentEligibility, bool remoteEnabled);
    static InterstitialTransition Resolve(State state, InterstitialShowProof proof);
    // Records that the player has clicked on a rewarded ad or watched it. One of the two, as configured, restarts the
    // count of runs until the next ad between runs.
    static InterstitialTransition RecordRewarded(State state, RewardedPolicyEvent value);
};

}  // namespace Pelmora::Core::Domain
