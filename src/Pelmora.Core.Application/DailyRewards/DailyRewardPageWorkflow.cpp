#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"

namespace Pelmora::Core::Application {

using Domain::DailyRewardTaskId;
using Platform::CancellationToken;
using Platform::InvalidOperationException;
using Platform::Task;
using enum DailyRewardPagePhase;

void DailyRewardPageWorkflow::Enter(DailyRewardPagePhase next) {
    phase = next;
    lastError = nullptr;
    lastCommitResult.reset();
}

void DailyRewardPageWorkflow::Take(const DailyRewardDaySnapshot& day, DailyRewardLedgerResult result) {
    phase = result.Snapshot.State->Day() == day.Day ? Ready : Unavailable;
    snapshot = result.Snapshot;
    lastCommitResult = std::move(result);
    pending.reset();
}

void DailyRewardPageWorkflow::MarkFailed(std::exception_ptr failure) {
    lastError = std::move(failure);
    if (pending && !pending->IsDispatched) pending.reset();
    phase = pending ? ResultUnknown : Unavailable;
}

Task<> DailyRewardPageWorkflow::OpenAsync(CancellationToken token) {
    if (isVisible || !CanExitScope()) throw InvalidOperationException("Finish or close the current daily page first.");
    isVisible = true;
    Enter(Loading);
    return CheckInAsync(std::move(token));
}

Task<> DailyRewardPageWorkflow::CheckInAsync(CancellationToken token) {
    try {
        const auto source = std::dynamic_pointer_cast<IRefreshableDailyRewardDaySource>(days);
        const auto reading = source ? source->RefreshSnapshotAsync(token) : days->GetSnapshotAsync(token);
        const auto day = co_await reading;
        if (!day.IsFresh()) {
            phase = Unavailable;
            co_return;
        }
        Take(day, co_await ledger->RecordDailyRewardEventAsync(day, DailyCheckIn(*day.Day), token));
    } catch (...) {
        MarkFailed(std::current_exception());
        throw;
    }
}

Task<> DailyRewardPageWorkflow::ClaimAsync(DailyRewardTaskId taskId, CancellationToken token) {
    const bool isReady = isVisible && phase == Ready;
    if (!isReady || snapshot->State->GetTask(taskId).Status != Domain::DailyRewardTaskStatus::Available)
        throw InvalidOperationException("This daily reward is not available.");
    Enter(Saving);
    pending = {snapshot->State->Day(), taskId, snapshot->Wallet.SaveGameRevision};
    return ResumeAsync(std::move(token));
}

Task<> DailyRewardPageWorkflow::RetryAsync(CancellationToken token) {
    if (phase != ResultUnknown) throw InvalidOperationException("There is no unresolved daily operation.");
    Enter(Saving);
    return ResumeAsync(std::move(token));
}

Task<> DailyRewardPageWorkflow::ResumeAsync(CancellationToken token) {
    try {
        co_await SendClaimAsync(std::move(token));
    } catch (...) {
        MarkFailed(std::current_exception());
        throw;
    }
}

Task<> DailyRewardPageWorkflow::SendClaimAsync(CancellationToken token) {
    const auto claim = *pending;
    const auto recovery = claim.IsDispatched ? std::dynamic_pointer_cast<IDailyRewardPageRecovery>(ledger) : nullptr;
    DailyRewardDaySnapshot day;
    try {
        day = co_await days->GetSnapshotAsync(token);
    } catch (const Platform::OperationCanceledException&) {
        throw;
    } catch (...) {
        if (!recovery || token.IsCancellationRequested()) throw;
        lastError = std::current_exception();
    }
    if (day.IsFresh() && day.Day == claim.Day) {
        pending->IsDispatched = true;
        Take(day, co_await ledger->ClaimDailyRewardAsync(day, claim.Task, token));
        co_return;
    }

    // The day is over or cannot be told. Only the save knows whether the claim was in time.
    if (recovery) {
        const auto found =
            co_await recovery->ResolveDailyPageOperationAsync(claim.Day, claim.Task, claim.SeenSaveRevision, token);
        if (found.Outcome != DailyPageRecoveryOutcome::Unresolved) {
            snapshot = found.Snapshot;
            pending.reset();
        }
    } else if (!claim.IsDispatched) {
        pending.reset();
    }
    phase = pending ? ResultUnknown : Unavailable;
}

bool DailyRewardPageWorkflow::TryClose() {
    if (!CanExitScope()) return false;
    isVisible = false;
    phase = Closed;
    return true;
}

}  // namespace Pelmora::Core::Application
