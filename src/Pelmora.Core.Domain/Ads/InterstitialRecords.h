#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Platform.Base/EnumNames.h"
#include "Platform.Base/SharedText.h"

// The data of InterstitialPolicy: finished runs, ads and their outcomes.
namespace Pelmora::Core::Domain {

// The facts that decide whether an ad may follow a run, such as the truck and its level.
struct InterstitialEligibility {
    Platform::SharedText TruckId;
    std::int32_t Level;
    bool GameplayAvailable;
    bool FirstTruckMilestoneOpen;

    InterstitialEligibility(
        std::string truckId, std::int32_t level, bool gameplayAvailable, bool firstTruckMilestoneOpen);
    bool operator==(const InterstitialEligibility&) const = default;
};

struct InterstitialRoundReceipt {
    Platform::SharedText RoundId;
    bool Won;
    InterstitialEligibility Eligibility;

    InterstitialRoundReceipt(std::string roundId, bool won, InterstitialEligibility eligibility);
    bool operator==(const InterstitialRoundReceipt&) const = default;
};

// How an ad between runs ended. Saves store the numbers of these values.
enum class InterstitialOutcome { Shown, Unavailable, Failed, Cancelled };

constexpr auto EnumMembers(InterstitialOutcome) {
    using enum InterstitialOutcome;
    return std::array{Platform::EnumMember{Shown, "Shown"}, Platform::EnumMember{Unavailable, "Unavailable"},
        Platform::EnumMember{Failed, "Failed"}, Platform::EnumMember{Cancelled, "Cancelled"}};
}

// The outcome of an ad that was due.
struct InterstitialShowProof {
    std::string ProofId;
    std::string DecisionId;
    InterstitialOutcome Outcome;

    InterstitialShowProof(std::string proofId, std::string decisionId, InterstitialOutcome outcome);
    bool operator==(const InterstitialShowProof&) const = default;
};

enum class RewardedPolicyEventKind { Click, VerifiedCompletion };

// The player clicked on a rewarded ad or watched it to the end. Both events of the same ad share their OperationId.
struct RewardedPolicyEvent {
    std::string EventId;
    std::string OperationId;
    RewardedPolicyEventKind Kind;

    RewardedPolicyEvent(std::string eventId, std::string operationId, RewardedPolicyEventKind kind);
    bool operator==(const RewardedPolicyEvent&) const = default;
};

// An ad that is due between two runs.
struct InterstitialDecision {
    std::string DecisionId;
    std::int64_t ReservedThrough;  // number of runs that had counted towards ads when this ad became due
};

struct InterstitialResolvedDecision {
    InterstitialDecision Decision;
    InterstitialShowProof TerminalProof;

    const std::string& DecisionId() const { return Decision.DecisionId; }
};

struct RewardedPolicyReceipt {
    RewardedPolicyEvent Event;
    bool ResetApplied;
    std::int64_t CountedThrough;  // number of runs that had counted towards ads when the event was recorded

    const std::string& EventId() const { return Event.EventId; }
    const std::string& OperationId() const { return Event.OperationId; }
};

}  // namespace Pelmora::Core::Domain
