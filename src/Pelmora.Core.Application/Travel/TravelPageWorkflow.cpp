#include "Pelmora.Core.Application/Travel/TravelPageWorkflow.h"

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::InvalidOperationException;
using Platform::Task;
using enum TravelPagePhase;

Task<> TravelPageWorkflow::OpenAsync(CancellationToken token) {
    if (page->Phase != Closed) throw InvalidOperationException("Finish or close the current travel page first.");
    page->Phase = Loading;
    page->LastCommitResult.reset();
    return LoadAsync(page, std::move(token));
}

Task<> TravelPageWorkflow::LoadAsync(PagePointer page, CancellationToken token) {
    try {
        page->Snapshot = co_await page->Ledger->LoadTravelAsync(std::move(token));
        page->Phase = Ready;
    } catch (...) {
        page->Phase = Unavailable;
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
    if (page->Phase != Ready) throw InvalidOperationException("Travel is not ready for another operation.");
    const auto& seen = *page->Snapshot;
    seen.State->Catalog()->Require(locationIndex);
    page->Pending = Operation{"player.travel." + Platform::NewGuid(), isUnlock, std::move(truckId), locationIndex,
        seen.Revision, ledgerRevision};
    return ExecuteAsync(page);
}

Task<> TravelPageWorkflow::RetryAsync() {
    if (page->Phase != ResultUnknown) throw InvalidOperationException("There is no unresolved travel operation.");
    return ExecuteAsync(page);
}

Task<> TravelPageWorkflow::ExecuteAsync(PagePointer page) {
    page->Phase = Saving;
    page->LastCommitResult.reset();
    const auto operation = *page->Pending;
    try {
        const auto commit = operation.IsUnlock
            ? page->Ledger->UnlockTravelLocationAsync(operation.Id, operation.TravelRevision, operation.LedgerRevision,
                  operation.LocationIndex, operation.TruckId)
            : page->Ledger->VisitTravelLocationAsync(
                  operation.Id, operation.TravelRevision, operation.TruckId, operation.LocationIndex);
        page->LastCommitResult = co_await commit;
    } catch (...) {
        page->Phase = ResultUnknown;
        throw;
    }
    page->Snapshot = page->LastCommitResult->Snapshot;
    page->Pending.reset();
    page->Phase = page->LastCommitResult->Status == TravelCommitStatus::Conflict ? Unavailable : Ready;
}

bool TravelPageWorkflow::TryClose() {
    if (!page->CanExitScope()) return false;
    page->Phase = Closed;
    return true;
}

}  // namespace Pelmora::Core::Application
