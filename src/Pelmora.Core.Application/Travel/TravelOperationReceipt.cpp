/*
 * Checks the fields of a travel journal entry while it is constructed, so that a bad combination
 * throws instead of producing a receipt. Only rules that a receipt can prove alone are checked
 * here. Rules that depend on earlier entries, such as whether a location was still locked, are
 * left to the replay in TravelSaveCodec.
 */
#include "Pelmora.Core.Application/Travel/TravelOperationReceipt.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

using namespace Platform;

TravelOperationReceipt::TravelOperationReceipt(TravelOperationFields fields)
    : TravelOperationFields(std::move(fields)) {
    const auto require = [](bool condition, const char* message, const char* parameter) {
        if (!condition) throw ArgumentException(message, parameter);
    };
    require(Identifiers::IsOperationId(OperationId), "Invalid Travel operation ID.", "operationId");
    RequireDefined(Kind, "kind");
    RequireDefined(Outcome, "outcome");
    RequireAtLeast(SourceSequence, 0, "sourceSequence");
    // The observed revision cannot be older than the source: with source 7, it must be 7 or more.
    RequireAtLeast(ObservedLedgerRevision, SourceSequence, "observedLedgerRevision");
    if (Kind == TravelOperationKind::RoundCompleted) RequireRange(SettlementStars, 0, 3, "settlementStars");
    else RequireRange(SettlementStars, -1, -1, "settlementStars");  // only a completed run has stars
    require(SourceSequence == 0 ? SourceIdentity.empty() : IsSha256Hex(SourceIdentity),
        "A source must have both its sequence and SHA-256 identity.", "sourceIdentity");

    if (Kind != TravelOperationKind::DebugOwnershipSnapshot) {
        require(!UnlockedLocationsMask, "Only a Travel debug ownership snapshot has an unlocked-location mask.",
            "unlockedLocationsMask");
        return;
    }
    // -1 makes a missing mask fail like a negative one. ApplyDebugSnapshot relies on this: it
    // shifts the mask to the right until it is 0, which a negative number never becomes.
    RequireAtLeast(UnlockedLocationsMask.value_or(-1), 0, "unlockedLocationsMask");
    require(TruckId.empty() && SourceSequence >= 1 && Outcome == TravelCommitOutcome::Applied && PriorVisitDays == 0 &&
            ResultVisitDays == 0 && !LocationIndex,
        "A Travel debug ownership snapshot requires an atomic global source.", "");
}

}  // namespace Pelmora::Core::Application
