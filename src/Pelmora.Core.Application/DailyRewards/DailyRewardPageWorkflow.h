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
    Unavailable,    // the trusted day (the date from the server) is unknown or over
    ResultUnknown,  // the player can retry the last check-in or claim
};

// The actions of the daily rewards page. Opening the page checks in for the day. Then the player claims rewards for
// finished tasks. If the result of a claim is unknown, the player must retry before leaving the page.
class DailyRewardPageWorkflow : public std::enable_shared_from_this<DailyRewardPageWorkflow> {
public:
    // If `ledger` also implements IDailyRewardPageRecovery, the page can find out after midnight whether a claim
    // without an answer was saved.
    DailyRewardPageWorkflow(std::shared_ptr<IDailyRewardLedger> ledger, std::shared_ptr<IDailyRewardDaySource> days)
        : ledger(std::move(ledger)), days(std::move(days)) {}

    DailyRewardPagePhase Phase() const { return phase; }
    bool IsVisible() const { return isVisible; }
    bool IsBusy() const { return phase == DailyRewardPagePhase::Loading || phase == DailyRewardPagePhase::Saving; }
    bool CanExitScope() const { return !IsBusy() && !(pending && pending->Claim); }
    // The daily tasks and the wallet when they were last loaded; none before the first visit.
    const std::optional<DailyRewardLedgerSnapshot>& Snapshot() const { return snapshot; }
    const std::optional<DailyRewardLedgerResult>& LastCommitResult() const { return lastCommitResult; }
    const std::exception_ptr& LastError() const { return lastError; }

    // The next three functions throw an InvalidOperationException if the current phase does not allow them. They also
    // pass on errors of the ledger and the server.
    Platform::Task<> OpenAsync(Platform::CancellationToken token = {});
    Platform::Task<> ClaimAsync(Domain::DailyRewardTaskId taskId, Platform::CancellationToken token = {});
    Platform::Task<> RetryAsync(Platform::CancellationToken token = {});
    bool TryClose();

private:
    struct Operation {
        Domain::DailyRewardDay Day;
        std::optional<Domain::DailyRewardTaskId> Claim;  // the claimed task; none for the check-in
        std::int64_t SeenSaveRevision;
        bool IsDispatched = false;  // if true, the ledger may have saved the operation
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
