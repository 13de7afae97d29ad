#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Travel/ITravelLedger.h"

namespace Pelmora::Core::Application {

enum class TravelPagePhase {
    Closed,
    Loading,
    Ready,
    Saving,
    Unavailable,    // the player must close the page and open it again
    ResultUnknown,  // an operation may have been saved or not: the player must retry
};

// The actions of the travel page: move a truck to a location, or unlock a location and move the truck there. One
// operation runs at a time. If its answer was lost, the player must retry before leaving the page. A retry sends the
// same operation id, so that the player never pays twice.
class TravelPageWorkflow : public std::enable_shared_from_this<TravelPageWorkflow> {
public:
    explicit TravelPageWorkflow(std::shared_ptr<ITravelLedger> ledger) : ledger(std::move(ledger)) {}

    TravelPagePhase Phase() const { return phase; }
    bool IsBusy() const { return phase == TravelPagePhase::Loading || phase == TravelPagePhase::Saving; }
    bool CanExitScope() const { return !pending && !IsBusy(); }
    // The last state that was loaded. It stays while the page is closed.
    const std::optional<TravelLedgerSnapshot>& Snapshot() const { return snapshot; }
    // The ledger's answer to the last operation; none until it arrives.
    const std::optional<TravelLedgerResult>& LastCommitResult() const { return lastCommitResult; }

    // OpenAsync and the functions below throw an InvalidOperationException if the current phase does not allow
    // them, and pass on the ledger's exceptions. Nothing can be cancelled once it is being saved.
    Platform::Task<> OpenAsync(Platform::CancellationToken token = {});
    // `ledgerRevision` is the revision of the wallet that the player sees.
    Platform::Task<> UnlockAsync(std::int32_t locationIndex, std::string visitingTruckId, std::int64_t ledgerRevision);
    Platform::Task<> VisitAsync(std::string truckId, std::int32_t locationIndex);
    Platform::Task<> RetryAsync();
    bool TryClose();

private:
    struct Operation {
        std::string Id;
        bool IsUnlock;
        std::string TruckId;
        std::int32_t LocationIndex;
        // The revisions of the state that the player saw when starting the operation.
        std::int64_t TravelRevision, LedgerRevision;
    };

    Platform::Task<> Begin(bool isUnlock, std::string truckId, std::int32_t locationIndex, std::int64_t ledgerRevision);
    Platform::Task<> LoadAsync(Platform::CancellationToken token);
    Platform::Task<> ExecuteAsync();

    const std::shared_ptr<ITravelLedger> ledger;
    TravelPagePhase phase = TravelPagePhase::Closed;
    std::optional<Operation> pending;
    std::optional<TravelLedgerSnapshot> snapshot;
    std::optional<TravelLedgerResult> lastCommitResult;
};

}  // namespace Pelmora::Core::Application
