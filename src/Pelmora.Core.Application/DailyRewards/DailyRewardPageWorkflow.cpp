/*
 * Drives the daily page through its phases while one check-in or claim at a time is under way in
 * pending. Opening sends the check-in, and ClaimAsync and RetryAsync go through RepeatAsync, which
 * asks for the trusted day again before it sends anything. SendAsync clears pending once the
 * ledger has answered. A failure goes to MarkFailed, which uses IsDispatched to decide whether the
 * operation can be forgotten or must stay open for a retry.
 */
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

// An operation that never reached the ledger is dropped, and the page becomes Unavailable. One
// that was sent may have been saved, so it stays pending, and RetryAsync can take it up.
void DailyRewardPageWorkflow::MarkFailed(std::exception_ptr failure) {
    lastError = std::move(failure);
    if (pending && !pending->IsDispatched) pending.reset();
    phase = pending ? ResultUnknown : Unavailable;
}

Task<> DailyRewardPageWorkflow::OpenAsync(CancellationToken token) {
    if (isVisible || !CanExitScope()) throw InvalidOperationException("Finish or close the current daily page first.");
    isVisible = true;
    pending.reset();
    Enter(Loading);
    return CheckInAsync(std::move(token));
}

Task<> DailyRewardPageWorkflow::CheckInAsync(CancellationToken token) {
    try {
        const auto day = co_await days->GetSnapshotAsync(token);
        if (!day.IsFresh()) {
            phase = Unavailable;
            co_return;
        }
        constexpr auto NoClaim = std::nullopt;
        // Before the page has loaded the save for the first time, the save's revision is unknown: -1.
        pending = Operation{*day.Day, NoClaim, snapshot ? snapshot->Wallet.SaveGameRevision : -1};
        co_await SendAsync(day, std::move(token));
    } catch (...) {
        MarkFailed(std::current_exception());
        throw;
    }
}

Task<> DailyRewardPageWorkflow::ClaimAsync(DailyRewardTaskId taskId, CancellationToken token) {
    // Only SendAsync sets Ready, after storing a snapshot, so testing the phase first keeps the
    // next line from reading an empty snapshot.
    const bool isReady = isVisible && phase == Ready;
    if (!isReady || snapshot->State->GetTask(taskId).Status != Domain::DailyRewardTaskStatus::Available)
        throw InvalidOperationException("This daily reward is not available.");
    // Leaves Ready before anything is awaited, so a second claim in the meantime is refused.
    Enter(Saving);
    pending = Operation{snapshot->State->Day(), taskId, snapshot->Wallet.SaveGameRevision};
    return ResumeAsync(std::move(token));
}

Task<> DailyRewardPageWorkflow::RetryAsync(CancellationToken token) {
    if (phase != ResultUnknown) throw InvalidOperationException("There is no unresolved daily operation.");
    Enter(Saving);
    return ResumeAsync(std::move(token));
}

Task<> DailyRewardPageWorkflow::ResumeAsync(CancellationToken token) {
    try {
        co_await RepeatAsync(std::move(token));
    } catch (...) {
        MarkFailed(std::current_exception());
        throw;
    }
}

Task<> DailyRewardPageWorkflow::SendAsync(DailyRewardDaySnapshot day, CancellationToken token) {
    // Set before the call, because the ledger may save the operation and still fail to answer.
    pending->IsDispatched = true;
    auto answer = pending->Claim ? ledger->ClaimDailyRewardAsync(day, *pending->Claim, std::move(token))
                                 : ledger->RecordDailyRewardEventAsync(day, DailyCheckIn(*day.Day), std::move(token));
    lastCommitResult = co_await answer;
    snapshot = lastCommitResult->Snapshot;
    phase = snapshot->State->Day() == day.Day ? Ready : Unavailable;
    pending.reset();
}

Task<> DailyRewardPageWorkflow::RepeatAsync(CancellationToken token) {
    const auto operation = *pending;
    // Null for an operation that was never sent, as on the first attempt of a claim; a failure to
    // get the date then ends the attempt.
    const auto recovery =
        operation.IsDispatched ? std::dynamic_pointer_cast<IDailyRewardPageRecovery>(ledger) : nullptr;
    DailyRewardDaySnapshot day;
    try {
        day = co_await days->GetSnapshotAsync(token);
    } catch (const Platform::OperationCanceledException&) {
        throw;
    } catch (...) {
        if (!recovery || token.IsCancellationRequested()) throw;
        // Continues without the server's date: the save may already contain the check-in or claim.
        lastError = std::current_exception();
    }
    const bool isStillTheDay = day.IsFresh() && day.Day == operation.Day;
    // If a claim sent before midnight is retried on the next day, the days differ and this step is
    // skipped.
    if (isStillTheDay) co_return co_await SendAsync(day, std::move(token));

    // The date has changed or is unknown, so the check-in or claim cannot be sent again. But if it was sent before, the
    // save may contain it.
    if (recovery) {
        const auto found = co_await recovery->ResolveDailyPageOperationAsync(
            operation.Day, operation.Claim, operation.SeenSaveRevision, token);
        if (found.Outcome != DailyPageRecoveryOutcome::Unresolved) {
            snapshot = found.Snapshot;
            pending.reset();
        }
    } else if (!operation.IsDispatched) {
        pending.reset();  // never sent, so the ledger cannot have saved it
    }
    // Even a settled operation ends in Unavailable, because its day is over or unknown.
    // ResultUnknown remains if recovery could not decide, or if the ledger offers none.
    phase = pending ? ResultUnknown : Unavailable;
}

bool DailyRewardPageWorkflow::TryClose() {
    if (!CanExitScope()) return false;
    // Only an unresolved check-in can still be pending here, since CanExitScope refuses unresolved
    // claims.
    pending.reset();
    isVisible = false;
    phase = Closed;
    return true;
}

}  // namespace Pelmora::Core::Application
