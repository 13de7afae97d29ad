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
class DailyRewardPageWorkflow : public std::enable_shared_from_this<DailyRewardPageWorkflow> {
public:
    // A ledger that is an IDailyRewardPageRecovery too can tell about a day that is over; a day source that is also an
    // IRefreshableDailyRewardDaySource is asked for a new answer at each opening.
    DailyRewardPageWorkflow(std::shared_ptr<IDailyRewardLedger> ledger, std::shared_ptr<IDailyRewardDaySource> days)
        : ledger(std::move(ledger)), days(std::move(days)) {}

    DailyRewardPagePhase Phase() const { return phase; }
    bool IsVisible() const { return isVisible; }
    bool IsBusy() const { return phase == DailyRewardPagePhase::Loading || phase == DailyRewardPagePhase::Saving; }
    bool CanExitScope() const { return !pending && !IsBusy(); }
    // The last day that was seen, also while the page is closed.
    const std::optional<DailyRewardLedgerSnapshot>& Snapshot() const { return snapshot; }
    const std::optional<DailyRewardLedgerResult>& LastCommitResult() const { return lastCommitResult; }
    const std::exception_ptr& LastError() const { return lastError; }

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

    Platform::Task<> CheckInAsync(Platform::CancellationToken token);
    Platform::Task<> ResumeAsync(Platform::CancellationToken token);
    Platform::Task<> SendClaimAsync(Platform::CancellationToken token);
    void Enter(DailyRewardPagePhase next);
    void Take(const DailyRewardDaySnapshot& day, DailyRewardLedgerResult result);
    void MarkFailed(std::exception_ptr failure);

    const std::shared_ptr<IDailyRewardLedger> ledger;
    const std::shared_ptr<IDailyRewardDaySource> days;
    DailyRewardPagePhase phase = DailyRewardPagePhase::Closed;
    bool isVisible = false;
    std::optional<Claim> pending;
    std::optional<DailyRewardLedgerSnapshot> snapshot;
    std::optional<DailyRewardLedgerResult> lastCommitResult;
    std::exception_ptr lastError;
};

}  // namespace Pelmora::Core::Application
