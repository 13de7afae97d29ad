/*
 * Builds the records that InterstitialPolicy works with and refuses bad values on the way in. Ids
 * and ranges are checked in the initializer lists, so a record with a malformed id never comes
 * into being. The fields stay public, and a later assignment to them is not checked again.
 */
#include "Pelmora.Core.Domain/Ads/InterstitialRecords.h"

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

// Both ends of the range are allowed: levels 1 and 99 pass, 0 and 100 do not.
InterstitialEligibility::InterstitialEligibility(
    std::string truckId, std::int32_t level, bool gameplayAvailable, bool firstTruckMilestoneOpen)
    : TruckId(TruckRegistry::RequireValidTruckId(std::move(truckId))), Level(RequireRange(level, 1, 99, "level")),
      GameplayAvailable(gameplayAvailable), FirstTruckMilestoneOpen(firstTruckMilestoneOpen) {}

InterstitialRoundReceipt::InterstitialRoundReceipt(std::string roundId, bool won, InterstitialEligibility eligibility)
    : RoundId(StableIdentifier::Require(std::move(roundId), "roundId")), Won(won), Eligibility(std::move(eligibility)) {
}

// Saves store the outcome as a number, so a number without a matching outcome, such as 4, is
// refused here.
InterstitialShowProof::InterstitialShowProof(std::string proofId, std::string decisionId, InterstitialOutcome outcome)
    : ProofId(StableIdentifier::Require(std::move(proofId), "proofId")),
      DecisionId(StableIdentifier::Require(std::move(decisionId), "decisionId")),
      Outcome(RequireDefined(outcome, "outcome")) {}

RewardedPolicyEvent::RewardedPolicyEvent(std::string eventId, std::string operationId, RewardedPolicyEventKind kind)
    : EventId(StableIdentifier::Require(std::move(eventId), "eventId")),
      OperationId(StableIdentifier::Require(std::move(operationId), "operationId")), Kind(kind) {}

}  // namespace Pelmora::Core::Domain
