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
    ResultUnknown,  // a check-in or a claim may have been saved or not: the player can try again
};

// What happens on the page of the daily rewards. Opening it checks in for the day; then the player claims what is done.
// One operation runs at a time. When it is unknown whether one was saved, trying again sends the same, or asks the save
// about it when its day is over. Until then the page cannot be left with a claim; a check-in happens anew at every visit.
class DailyRewardPageWorkflow : public std::enable_shared_from_this<DailyRewardPageWorkflow> {
public:
    // A ledger that is an IDailyRewardPageRecovery too can tell about a day that is over.
    DailyRewardPageWorkflow(std::shared_ptr<IDailyRewardLedger> ledger, std::shared_ptr<IDailyRewardDaySource> days)
        : ledger(std::move(ledger)), days(std::move(days)) {}

    DailyRewardPagePhase Phase() const { return phase; }
    bool IsVisible() const { return isVisible; }
    bool IsBusy() const { return phase == DailyRewardPagePhase::Loading || phase == DailyRewardPagePhase::Saving; }
    bool CanExitScope() const { return !IsBusy() && !(pending && pending->Claim); }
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
    struct Operation {
        Domain::DailyRewardDay Day;
        std::optional<Domain::DailyRewardTaskId> Claim;  // none is the check-in
        std::int64_t SeenSaveRevision;
        bool IsDispatched = false;  // from here on it may have been saved
    };

    Platform::Task<> CheckInAsync(Platform::CancellationToken token);
    Platform::Task<> ResumeAsync(Platform::CancellationToken token);
    Platform::Task<> RepeatAsync(Platform::CancellationToken token);
    Platform::Task<> SendAsync(DailyRewardDaySnapshot day, Platform::CancellationToken token);
    void Enter(DailyRewardPagePhase next);
    void MarkFailed(std::exception_ptr failure);

    const std::shared_ptr<IDailyRewardLedger> ledger;
    const std::shared_ptr<IDailyRewardDaySource> days;
    DailyRewardPagePhase phase = DailyRewardPagePhase::Closed;
    bool isVisible = false;
    std::optional<Operation> pending;
    std::optional<DailyRewardLedgerSnapshot> snapshot;
    std::optional<DailyRewardLedgerResult> lastCommitResult;
    std::exception_ptr lastError;
};

}  // namespace Pelmora::Core::Application
