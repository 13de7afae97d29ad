/*
 * Runs the travel page as a state machine around the ledger. Opening loads a snapshot. An unlock
 * or a visit is stored in `pending` and then sent by ExecuteAsync, which a retry uses as well, so
 * both attempts carry the same id and revisions. An error keeps the operation pending, and this
 * blocks TryClose until the ledger answers.
 */
#include "Pelmora.Core.Application/Travel/TravelPageWorkflow.h"

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::InvalidOperationException;
using Platform::Task;
using enum TravelPagePhase;

// Sets the phase before the load begins, so that a second call is refused while the first is still
// running.
Task<> TravelPageWorkflow::OpenAsync(CancellationToken token) {
    if (phase != Closed) throw InvalidOperationException("Resolve the current Travel scope first.");
    phase = Loading;
    lastCommitResult.reset();
    return LoadAsync(std::move(token));
}

Task<> TravelPageWorkflow::LoadAsync(CancellationToken token) {
    try {
        snapshot = co_await ledger->LoadTravelAsync(std::move(token));
        phase = Ready;
    } catch (...) {
        phase = Unavailable;
        throw;
    }
}

Task<> TravelPageWorkflow::UnlockAsync(
    std::int32_t locationIndex, std::string visitingTruckId, std::int64_t ledgerRevision) {
    return Begin(true, std::move(visitingTruckId), locationIndex, ledgerRevision);
}

Task<> TravelPageWorkflow::VisitAsync(std::string truckId, std::int32_t locationIndex) {
    return Begin(false, std::move(truckId), locationIndex, {});
}

Task<> TravelPageWorkflow::Begin(
    bool isUnlock, std::string truckId, std::int32_t locationIndex, std::int64_t ledgerRevision) {
    if (phase != Ready) throw InvalidOperationException("Travel is not ready for another operation.");
    const auto& seen = *snapshot;
    seen.State->Catalog()->Require(locationIndex);
    // An unlock without a truck skips the truck check. A visit never does, so an empty truck id is
    // refused there.
    const bool isVisit = !isUnlock || !truckId.empty();
    if (isVisit) seen.State->Catalog()->RequireTruckTag(Domain::TruckRegistry::RequireValidTruckId(truckId));
    // The id is created here and not in ExecuteAsync, because a retry must repeat it.
    pending = Operation{"player.travel." + Platform::NewGuid(), isUnlock, std::move(truckId), locationIndex,
        seen.Revision, ledgerRevision};
    return ExecuteAsync();
}

Task<> TravelPageWorkflow::RetryAsync() {
    if (phase != ResultUnknown) throw InvalidOperationException("No unresolved Travel operation exists.");
    return ExecuteAsync();
}

Task<> TravelPageWorkflow::ExecuteAsync() {
    phase = Saving;
    lastCommitResult.reset();
    const auto operation = *pending;
    try {
        const auto commit = operation.IsUnlock
            ? ledger->UnlockTravelLocationAsync(operation.Id, operation.TravelRevision, operation.LedgerRevision,
                  operation.LocationIndex, operation.TruckId)
            : ledger->VisitTravelLocationAsync(
                  operation.Id, operation.TravelRevision, operation.TruckId, operation.LocationIndex);
        lastCommitResult = co_await commit;
    } catch (...) {
        // The ledger may have saved the operation before the error, so `pending` must stay for
        // RetryAsync.
        phase = ResultUnknown;
        throw;
    }
    snapshot = lastCommitResult->Snapshot;
    pending.reset();
    // After a conflict nothing is pending, so the player can close the page. Opening it again
    // loads fresh data.
    phase = lastCommitResult->Status == TravelCommitStatus::Conflict ? Unavailable : Ready;
}

bool TravelPageWorkflow::TryClose() {
    if (!CanExitScope()) return false;
    phase = Closed;
    return true;
}

}  // namespace Pelmora::Core::Application
