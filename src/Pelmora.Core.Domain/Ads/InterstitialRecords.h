#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Platform.Base/EnumNames.h"
#include "Platform.Base/SharedText.h"

// What the interstitial policy is told and what it remembers.
namespace Pelmora::Core::Domain {

// Whether a completed round may lead to an ad: its truck and level, and the first truck's milestone.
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

// Saves hold the numbers.
enum class InterstitialOutcome { Shown, Unavailable, Failed, Cancelled };

constexpr auto EnumMembers(InterstitialOutcome) {
    using enum InterstitialOutcome;
    return std::array{Platform::EnumMember{Shown, "Shown"}, Platform::EnumMember{Unavailable, "Unavailable"},
        Platform::EnumMember{Failed, "Failed"}, Platform::EnumMember{Cancelled, "Cancelled"}};
}

// What became of an ad that was due.
struct InterstitialShowProof {
    std::string ProofId;
    std::string DecisionId;
    InterstitialOutcome Outcome;

    InterstitialShowProof(std::string proofId, std::string decisionId, InterstitialOutcome outcome);
    bool operator==(const InterstitialShowProof&) const = default;
};

enum class RewardedPolicyEventKind { Click, VerifiedCompletion };

// A rewarded ad that the player chose; one operation may have a click and a completion.
struct RewardedPolicyEvent {
    std::string EventId;
    std::string OperationId;
    RewardedPolicyEventKind Kind;

    RewardedPolicyEvent(std::string eventId, std::string operationId, RewardedPolicyEventKind kind);
    bool operator==(const RewardedPolicyEvent&) const = default;
};

// An interstitial that is due.
struct InterstitialDecision {
    std::string DecisionId;
    std::int64_t ReservedThrough;  // the rounds counted when it was reserved
};

struct InterstitialResolvedDecision {
    InterstitialDecision Decision;
    InterstitialShowProof TerminalProof;

    const std::string& DecisionId() const { return Decision.DecisionId; }
};

struct RewardedPolicyReceipt {
    RewardedPolicyEvent Event;
    bool ResetApplied;
    std::int64_t CountedThrough;  // the rounds counted when it was recorded

    const std::string& EventId() const { return Event.EventId; }
    const std::string& OperationId() const { return Event.OperationId; }
};

}  // namespace Pelmora::Core::Domain
