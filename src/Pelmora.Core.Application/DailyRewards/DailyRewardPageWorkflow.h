#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <optional>

#include "Pelmora.Core.Application/DailyRewards/IDailyRewardLedger.h"

namespace Pelmora::Core::Application {

enum class DailyRewardPagePhase {
    Closed,
    Loading,
    Ready,
    Saving,
    Unavailable,    // there is no trusted day, or it is over
    ResultUnknown,  // a claim may have been saved or not: the player has to try again
};

// What happens on the page of the daily rewards. Opening it checks in for the day; then the player claims what is done.
// One operation runs at a time. While it is unknown whether a claim was saved, the page cannot be left; trying again
// sends the same claim, or asks the save about it when its day is over.
class DailyRewardPageWorkflow {
public:
    // A ledger that is an IDailyRewardPageRecovery too can tell about a day that is over; a day source that is also an
    // IRefreshableDailyRewardDaySource is asked for a new answer at each opening.
    DailyRewardPageWorkflow(std::shared_ptr<IDailyRewardLedger> ledger, std::shared_ptr<IDailyRewardDaySource> days);

    DailyRewardPagePhase Phase() const { return page->Phase; }
    bool IsVisible() const { return page->IsVisible; }
    bool IsBusy() const { return page->IsBusy(); }
    bool CanExitScope() const { return page->CanExitScope(); }
    // The last day that was seen, also while the page is closed.
    const std::optional<DailyRewardLedgerSnapshot>& Snapshot() const { return page->Snapshot; }
    const std::optional<DailyRewardLedgerResult>& LastCommitResult() const { return page->LastCommitResult; }
    const std::exception_ptr& LastError() const { return page->LastError; }

    // Each fails with an InvalidOperationException when its moment is wrong, and with what went wrong on the way.
    Platform::Task<> OpenAsync(Platform::CancellationToken token = {});
    Platform::Task<> ClaimAsync(Domain::DailyRewardTaskId taskId, Platform::CancellationToken token = {});
    Platform::Task<> RetryAsync(Platform::CancellationToken token = {});
    bool TryClose();

private:
    struct Claim {
        Domain::DailyRewardDay Day;
        Domain::DailyRewardTaskId Task;
        std::int64_t SeenSaveRevision;
        bool IsDispatched = false;  // from here on it may have been saved
    };
    struct Page {
        std::shared_ptr<IDailyRewardLedger> Ledger;
        std::shared_ptr<IDailyRewardDaySource> Days;
        DailyRewardPagePhase Phase = DailyRewardPagePhase::Closed;
        bool IsVisible = false;
        std::optional<Claim> Pending;
        std::optional<DailyRewardLedgerSnapshot> Snapshot;
        std::optional<DailyRewardLedgerResult> LastCommitResult;
        std::exception_ptr LastError;

        bool IsBusy() const { return Phase == DailyRewardPagePhase::Loading || Phase == DailyRewardPagePhase::Saving; }
        bool CanExitScope() const { return !Pending && !IsBusy(); }
        void Enter(DailyRewardPagePhase phase);
        void Take(const DailyRewardDaySnapshot& day, DailyRewardLedgerResult result);
        void MarkFailed(std::exception_ptr failure);
    };
    using PagePointer = std::shared_ptr<Page>;

    static Platform::Task<> Open(PagePointer page, Platform::CancellationToken token);
    static Platform::Task<> Resume(PagePointer page, Platform::CancellationToken token);
    static Platform::Task<> RetryCoreAsync(PagePointer page, Platform::CancellationToken token);

    PagePointer page = std::make_shared<Page>();
};

}  // namespace Pelmora::Core::Application
