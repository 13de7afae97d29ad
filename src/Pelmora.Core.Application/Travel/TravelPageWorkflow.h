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
    Unavailable,    // nothing more can be done before the page is opened anew
    ResultUnknown,  // a journey may have been saved or not: the player has to try again
};

// What happens on the page of the places. A truck moves, or a place is unlocked and the truck moves there. One operation
// runs at a time. While it is unknown whether one was saved, the page cannot be left; trying again sends the very same
// one, so that nobody pays twice.
class TravelPageWorkflow : public std::enable_shared_from_this<TravelPageWorkflow> {
public:
    explicit TravelPageWorkflow(std::shared_ptr<ITravelLedger> ledger) : ledger(std::move(ledger)) {}

    TravelPagePhase Phase() const { return phase; }
    bool IsBusy() const { return phase == TravelPagePhase::Loading || phase == TravelPagePhase::Saving; }
    bool CanExitScope() const { return !pending && !IsBusy(); }
    // The last state that was seen, also while the page is closed.
    const std::optional<TravelLedgerSnapshot>& Snapshot() const { return snapshot; }
    // The answer to the last operation; none until there is one.
    const std::optional<TravelLedgerResult>& LastCommitResult() const { return lastCommitResult; }

    // Each fails with an InvalidOperationException when its moment is wrong, and with what went wrong on the way. What
    // is being saved cannot be called back.
    Platform::Task<> OpenAsync(Platform::CancellationToken token = {});
    // `ledgerRevision` is that of the wallet which the player sees.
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
        // What the player saw.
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
