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
    ResultUnknown,  // a check-in or a claim may have been saved or not: the player can retry
};

// The actions of the daily rewards page. Opening it checks in for the day; then the player claims rewards for finished
// tasks. One operation runs at a time. If its answer was lost, a retry sends it again or, once the day is over, looks
// in the save whether it was recorded. The page cannot be left while the result of a claim is unknown. A lost check-in
// does not matter: the next visit repeats it.
class DailyRewardPageWorkflow : public std::enable_shared_from_this<DailyRewardPageWorkflow> {
public:
    // If `ledger` also implements IDailyRewardPageRecovery, a retry can find the result after the day is over.
    DailyRewardPageWorkflow(std::shared_ptr<IDailyRewardLedger> ledger, std::shared_ptr<IDailyRewardDaySource> days)
        : ledger(std::move(ledger)), days(std::move(days)) {}

    DailyRewardPagePhase Phase() const { return phase; }
    bool IsVisible() const { return isVisible; }
    bool IsBusy() const { return phase == DailyRewardPagePhase::Loading || phase == DailyRewardPagePhase::Saving; }
    bool CanExitScope() const { return !IsBusy() && !(pending && pending->Claim); }
    // The last day that was loaded. It stays while the page is closed.
    const std::optional<DailyRewardLedgerSnapshot>& Snapshot() const { return snapshot; }
    const std::optional<DailyRewardLedgerResult>& LastCommitResult() const { return lastCommitResult; }
    const std::exception_ptr& LastError() const { return lastError; }

    // OpenAsync and the functions below throw an InvalidOperationException if the current phase does not allow
    // them, and pass on the exceptions of the ledger and the day source.
    Platform::Task<> OpenAsync(Platform::CancellationToken token = {});
    Platform::Task<> ClaimAsync(Domain::DailyRewardTaskId taskId, Platform::CancellationToken token = {});
    Platform::Task<> RetryAsync(Platform::CancellationToken token = {});
    bool TryClose();

private:
    struct Operation {
        Domain::DailyRewardDay Day;
        std::optional<Domain::DailyRewardTaskId> Claim;  // the claimed task; none for the check-in
        std::int64_t SeenSaveRevision;
        bool IsDispatched = false;  // whether it was sent to the ledger, which may have saved it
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
