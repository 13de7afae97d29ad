#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"

namespace Pelmora::Core::Application {

using Domain::DailyRewardTaskId;
using Platform::CancellationToken;
using Platform::InvalidOperationException;
using Platform::Task;
using enum DailyRewardPagePhase;

DailyRewardPageWorkflow::DailyRewardPageWorkflow(
    std::shared_ptr<IDailyRewardLedger> ledger, std::shared_ptr<IDailyRewardDaySource> days) {
    page->Ledger = std::move(ledger);
    page->Days = std::move(days);
}

void DailyRewardPageWorkflow::Page::Enter(DailyRewardPagePhase phase) {
    Phase = phase;
    LastError = nullptr;
    LastCommitResult.reset();
}

void DailyRewardPageWorkflow::Page::Take(const DailyRewardDaySnapshot& day, DailyRewardLedgerResult result) {
    Phase = result.Snapshot.State->Day() == day.Day ? Ready : Unavailable;
    Snapshot = result.Snapshot;
    LastCommitResult = std::move(result);
    Pending.reset();
}

void DailyRewardPageWorkflow::Page::MarkFailed(std::exception_ptr failure) {
    LastError = std::move(failure);
    if (Pending && !Pending->IsDispatched) Pending.reset();
    Phase = Pending ? ResultUnknown : Unavailable;
}

Task<> DailyRewardPageWorkflow::OpenAsync(CancellationToken token) {
    if (page->IsVisible || !page->CanExitScope())
        throw InvalidOperationException("Finish or close the current daily page first.");
    page->IsVisible = true;
    page->Enter(Loading);
    return Open(page, std::move(token));
}

Task<> DailyRewardPageWorkflow::Open(PagePointer page, CancellationToken token) {
    try {
        const auto source = std::dynamic_pointer_cast<IRefreshableDailyRewardDaySource>(page->Days);
        const auto reading = source ? source->RefreshSnapshotAsync(token) : page->Days->GetSnapshotAsync(token);
        const auto day = co_await reading;
        if (!day.IsFresh()) {
            page->Phase = Unavailable;
            co_return;
        }
        page->Take(day, co_await page->Ledger->RecordDailyRewardEventAsync(day, DailyCheckIn(*day.Day), token));
    } catch (...) {
        page->MarkFailed(std::current_exception());
        throw;
    }
}

Task<> DailyRewardPageWorkflow::ClaimAsync(DailyRewardTaskId taskId, CancellationToken token) {
    const bool isReady = page->IsVisible && page->Phase == Ready;
    if (!isReady || page->Snapshot->State->GetTask(taskId).Status != Domain::DailyRewardTaskStatus::Available)
        throw InvalidOperationException("This daily reward is not available.");
    page->Enter(Saving);
    page->Pending = {page->Snapshot->State->Day(), taskId, page->Snapshot->Wallet.SaveGameRevision};
    return Resume(page, std::move(token));
}

Task<> DailyRewardPageWorkflow::RetryAsync(CancellationToken token) {
    if (page->Phase != ResultUnknown) throw InvalidOperationException("There is no unresolved daily operation.");
    page->Enter(Saving);
    return Resume(page, std::move(token));
}

Task<> DailyRewardPageWorkflow::Resume(PagePointer page, CancellationToken token) {
    try {
        co_await RetryCoreAsync(page, std::move(token));
    } catch (...) {
        page->MarkFailed(std::current_exception());
        throw;
    }
}

Task<> DailyRewardPageWorkflow::RetryCoreAsync(PagePointer page, CancellationToken token) {
    const auto claim = *page->Pending;
    const auto recovery =
        claim.IsDispatched ? std::dynamic_pointer_cast<IDailyRewardPageRecovery>(page->Ledger) : nullptr;
    DailyRewardDaySnapshot day;
    try {
        day = co_await page->Days->GetSnapshotAsync(token);
    } catch (const Platform::OperationCanceledException&) {
        throw;
    } catch (...) {
        if (!recovery || token.IsCancellationRequested()) throw;
        page->LastError = std::current_exception();
    }
    if (day.IsFresh() && day.Day == claim.Day) {
        page->Pending->IsDispatched = true;
        page->Take(day, co_await page->Ledger->ClaimDailyRewardAsync(day, claim.Task, token));
        co_return;
    }

    // The day is over or cannot be told. Only the save knows whether the claim was in time.
    if (recovery) {
        const auto found =
            co_await recovery->ResolveDailyPageOperationAsync(claim.Day, claim.Task, claim.SeenSaveRevision, token);
        if (found.Outcome != DailyPageRecoveryOutcome::Unresolved) {
            page->Snapshot = found.Snapshot;
            page->Pending.reset();
        }
    } else if (!claim.IsDispatched) {
        page->Pending.reset();
    }
    page->Phase = page->Pending ? ResultUnknown : Unavailable;
}

bool DailyRewardPageWorkflow::TryClose() {
    if (!page->CanExitScope()) return false;
    page->IsVisible = false;
    page->Phase = Closed;
    return true;
}

}  // namespace Pelmora::Core::Application
