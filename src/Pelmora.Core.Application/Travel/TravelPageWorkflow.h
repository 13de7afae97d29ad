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
class TravelPageWorkflow {
public:
    explicit TravelPageWorkflow(std::shared_ptr<ITravelLedger> ledger) { page->Ledger = std::move(ledger); }

    TravelPagePhase Phase() const { return page->Phase; }
    bool IsBusy() const { return page->IsBusy(); }
    bool CanExitScope() const { return page->CanExitScope(); }
    // The last state that was seen, also while the page is closed.
    const std::optional<TravelLedgerSnapshot>& Snapshot() const { return page->Snapshot; }
    // The answer to the last operation; none until there is one.
    const std::optional<TravelLedgerResult>& LastCommitResult() const { return page->LastCommitResult; }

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
    struct Page {
        std::shared_ptr<ITravelLedger> Ledger;
        TravelPagePhase Phase = TravelPagePhase::Closed;
        std::optional<Operation> Pending;
        std::optional<TravelLedgerSnapshot> Snapshot;
        std::optional<TravelLedgerResult> LastCommitResult;

        bool IsBusy() const { return Phase == TravelPagePhase::Loading || Phase == TravelPagePhase::Saving; }
        bool CanExitScope() const { return !Pending && !IsBusy(); }
    };
    using PagePointer = std::shared_ptr<Page>;

    Platform::Task<> Begin(bool isUnlock, std::string truckId, std::int32_t locationIndex, std::int64_t ledgerRevision);
    static Platform::Task<> LoadAsync(PagePointer page, Platform::CancellationToken token);
    static Platform::Task<> ExecuteAsync(PagePointer page);

    PagePointer page = std::make_shared<Page>();
};

}  // namespace Pelmora::Core::Application
