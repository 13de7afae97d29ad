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
    ResultUnknown,  // the player must retry the last operation
};

// The actions of the travel page: move a truck to a location, and unlock a location. If the result is unknown, the
// player must retry before leaving the page. A retry has the same operation id, so the player never pays twice.
class TravelPageWorkflow : public std::enable_shared_from_this<TravelPageWorkflow> {
public:
    explicit TravelPageWorkflow(std::shared_ptr<ITravelLedger> ledger) : ledger(std::move(ledger)) {}

    TravelPagePhase Phase() const { return phase; }
    bool IsBusy() const { return phase == TravelPagePhase::Loading || phase == TravelPagePhase::Saving; }
    bool CanExitScope() const { return !pending && !IsBusy(); }
    // The travel progress and the wallet as last loaded; none until the page has loaded them.
    const std::optional<TravelLedgerSnapshot>& Snapshot() const { return snapshot; }
    // The ledger's answer to the last operation; none until it arrives.
    const std::optional<TravelLedgerResult>& LastCommitResult() const { return lastCommitResult; }

    // The next four functions throw an InvalidOperationException if the current phase does not allow them. They also
    // pass on the ledger's errors.
    Platform::Task<> OpenAsync(Platform::CancellationToken token = {});
    // Unlocks a location and moves the truck there. So far only tests leave `visitingTruckId` empty: no truck moves.
    // `ledgerRevision` is the revision of the wallet that the player sees. The ledger refuses to unlock the location if
    // the wallet has changed since.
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
        // Revisions of the travel journal and the ledger that the page showed when the player chose the location.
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
