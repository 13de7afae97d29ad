#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Commerce/WalletSnapshot.h"
#include "Pelmora.Core.Application/Travel/TravelOperationReceipt.h"
#include "Pelmora.Core.Domain/Travel/TravelProgressState.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// The ledger's answer to a request to unlock or visit a location.
enum class TravelCommitStatus {
    Applied,                // the request is now recorded; TravelCommitOutcome tells whether it was granted
    AlreadyApplied,         // the same request was recorded before
    StaleExpectedRevision,  // the save has changed since the caller read it; nothing was written
    Conflict,               // the operation id belongs to another request; nothing was written
};

struct TravelLedgerSnapshot {
    std::shared_ptr<const Domain::TravelProgressState> State;
    std::int64_t Revision;  // number of entries in the travel journal
    WalletSnapshot Wallet;
};

struct TravelLedgerResult {
    TravelCommitStatus Status;
    TravelCommitOutcome Outcome;  // has no meaning if Status is StaleExpectedRevision or Conflict
    TravelLedgerSnapshot Snapshot;
    std::string OperationId;
};

// The ledger's functions for travelling, which pay for locations and record every journey.
class ITravelLedger {
public:
    virtual ~ITravelLedger() = default;

    virtual Platform::Task<TravelLedgerSnapshot> LoadTravelAsync(Platform::CancellationToken token = {}) = 0;
    // Unlocks a location. If `visitingTruckId` is not empty, that truck moves there at once.
    virtual Platform::Task<TravelLedgerResult> UnlockTravelLocationAsync(std::string operationId,
        std::int64_t expectedTravelRevision, std::int64_t expectedLedgerRevision, std::int32_t locationIndex,
        std::string visitingTruckId = {}, Platform::CancellationToken token = {}) = 0;
    virtual Platform::Task<TravelLedgerResult> VisitTravelLocationAsync(std::string operationId,
        std::int64_t expectedTravelRevision, std::string truckId, std::int32_t locationIndex,
        Platform::CancellationToken token = {}) = 0;
    // Returns the location of a run that starts now. The caller must record the finished run with `runId` as its
    // operation id.
    virtual Platform::Task<Domain::TravelRunContext> CaptureTravelRunAsync(
        std::string truckId, std::string runId, Platform::CancellationToken token = {}) = 0;
};

}  // namespace Pelmora::Core::Application
