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

// How the ledger answered a request to travel.
enum class TravelCommitStatus {
    Applied,                // recorded now, whatever its outcome
    AlreadyApplied,         // the same request was recorded before
    StaleExpectedRevision,  // the journal or the ledger has moved on; nothing was written
    Conflict,               // the id belongs to something else; nothing was written
};

struct TravelLedgerSnapshot {
    std::shared_ptr<const Domain::TravelProgressState> State;
    std::int64_t Revision;  // counts what happened in the travel journal
    WalletSnapshot Wallet;
};

struct TravelLedgerResult {
    TravelCommitStatus Status;
    TravelCommitOutcome Outcome;
    TravelLedgerSnapshot Snapshot;
    std::string OperationId;
};

// Travelling's way to the ledger.
class ITravelLedger {
public:
    virtual ~ITravelLedger() = default;

    virtual Platform::Task<TravelLedgerSnapshot> LoadTravelAsync(Platform::CancellationToken token = {}) = 0;
    // With a visiting truck, the truck goes there at once.
    virtual Platform::Task<TravelLedgerResult> UnlockTravelLocationAsync(std::string operationId,
        std::int64_t expectedTravelRevision, std::int64_t expectedLedgerRevision, std::int32_t locationIndex,
        std::string visitingTruckId = {}, Platform::CancellationToken token = {}) = 0;
    virtual Platform::Task<TravelLedgerResult> VisitTravelLocationAsync(std::string operationId,
        std::int64_t expectedTravelRevision, std::string truckId, std::int32_t locationIndex,
        Platform::CancellationToken token = {}) = 0;
    // Where a run that starts now takes place; its settlement carries the run's id as its own. Writes nothing.
    virtual Platform::Task<Domain::TravelRunContext> CaptureTravelRunAsync(
        std::string truckId, std::string runId, Platform::CancellationToken token = {}) = 0;
};

}  // namespace Pelmora::Core::Application
