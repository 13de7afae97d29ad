#include "Pelmora.Bootstrap/Pages/DailyRewardsArea.h"

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Presentation/DailyRewards/DailyRewardsPageView.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {

using Core::Application::DailyRewardPagePhase;
using Core::Domain::DailyRewardTaskId;
using Core::Domain::DailyRewardTaskStatus;
using Platform::Task;
namespace DailyRewardsPageView = Presentation::DailyRewardsPageView;

namespace {

constexpr auto RepeatLast = std::nullopt;  // for ClaimAsync, instead of a task

// Whether home shows a red dot: gems can be claimed, or the player has not opened the daily page today.
bool HasNews(const Core::Domain::DailyRewardState& today) {
    return today.HasAvailableReward() ||
        today.GetTask(DailyRewardTaskId::CheckIn).Status == DailyRewardTaskStatus::Locked;
}

}  // namespace

std::optional<Presentation::HomeButton> DailyRewardsArea::Button() const {
    if (!pages->Player->Days) return std::nullopt;
    return Presentation::HomeButton{
        .Id = "home.daily-rewards", .Picture = "Shared/UI/btn-achievement", .IsSmall = true, .HasNews = hasNews};
}

void DailyRewardsArea::Report(PageGates& gates) const {
    gates.ChangeUnresolved |= IsOpen() && !workflow->CanExitScope();
    gates.PageNeedsWallet |= IsOpen();
}

// The page

void DailyRewardsArea::Open() {
    pages->StartOperation([this] { return OpenAsync(); });
}

Task<> DailyRewardsArea::OpenAsync() {
    const auto& player = *pages->Player;
    const auto visit = std::make_shared<Core::Application::DailyRewardPageWorkflow>(player.Ledger, player.Days);
    const auto loading = SceneLoadingPresenter::BeginInitialization();
    const Platform::CancellationSource opening({pages->Lifetime()});
    loading->GoBack = [opening] { opening.Cancel(); };
    loading->ReportProgress(0.1);
    try {
        // Lets the back button work at once, even while the check-in is being saved.
        co_await Platform::WithCancellation(visit->OpenAsync(opening.Token()), opening.Token());
        loading->ReportProgress(0.8);
    } catch (const Platform::OperationCanceledException&) {
    } catch (...) {
        Platform::LogFailure("daily rewards", std::current_exception());  // the phase of `visit` tells what to do
    }
    using enum DailyRewardPagePhase;
    const bool isLoaded = visit->Phase() == Ready || visit->Phase() == ResultUnknown;
    const bool hasFailed = !isLoaded;
    if (!opening.IsCancellationRequested()) co_await loading->FinishAsync(hasFailed);
    loading->End();
    if (pages->IsDisposed()) co_return;
    pages->Page = nullptr;  // closes yesterday's page if it was still open
    if (opening.IsCancellationRequested()) co_return;
    if (isLoaded) {
        workflow = visit;
        pages->Page = this;
    } else {
        const bool isDiskFailing = visit->LastError() || player.Days->IsDiskFailing();
        pages->ShowToast(isDiskFailing ? PagesContext::NotSaved : "daily.unavailable");
    }
}

Task<> DailyRewardsArea::ClaimAsync(std::optional<DailyRewardTaskId> task) {
    std::exception_ptr failure;
    try {
        co_await (task ? workflow->ClaimAsync(*task, pages->Lifetime()) : workflow->RetryAsync(pages->Lifetime()));
        const auto& result = workflow->LastCommitResult();
        if (result && result->Status == Core::Domain::DailyRewardTransitionStatus::Applied && result->RewardGems > 0)
            pages->Play(Presentation::PelmoraSfxCue::MoneyEarn);
    } catch (...) {
        failure = std::current_exception();  // thrown again below, after the wallet is read
    }
    if (pages->IsDisposed()) co_return;
    co_await pages->Area<WalletArea>().RefreshAsync();
    if (workflow->Phase() == DailyRewardPagePhase::Unavailable) pages->ShowToast("daily.unavailable");
    else if (failure) std::rethrow_exception(failure);
}

void DailyRewardsArea::DrawPage(const Presentation::Canvas& page) {
    const auto& seen = workflow->Snapshot();
    const auto today = pages->Player->Days->CachedSnapshot().Day;
    const bool isOver = seen && today && seen->State->Day() != *today;  // the page still shows yesterday's tasks
    const auto gates = pages->Gates();
    const auto action = DailyRewardsPageView::Draw(page,
        {.Today = seen && !isOver ? seen->State : nullptr,
            .Phase = workflow->Phase(),
            .HasAds = pages->Player->Ads && pages->Player->Ads->Permission->Allows(AdFormat::Rewarded),
            .CanAct = !gates.IsBusy(),
            .CanClose = workflow->CanExitScope() && !gates.WalletUnknown});
    if (!action) return;
    switch (action->Kind) {
        case DailyRewardsPageView::Action::Close:
            if (workflow->TryClose()) pages->Page = nullptr;
            break;
        case DailyRewardsPageView::Action::Retry:
            pages->StartOperation([this] { return ClaimAsync(RepeatLast); }, PagesContext::NotSaved);
            break;
        case DailyRewardsPageView::Action::Claim:
            pages->StartOperation([this, task = action->Task] { return ClaimAsync(task); }, PagesContext::NotSaved);
            break;
    }
}

// Updates the red dot at home. After midnight, loads the new tasks if the page is open.
void DailyRewardsArea::Tick() {
    if (!pages->Player->Days || pages->Place != PagesPlace::Home) return;
    const auto& days = *pages->Player->Days;
    const auto today = days.CachedSnapshot();
    if (!today.IsFresh() && !days.IsFailing()) return;  // the game is still asking for the date
    // Loads an open page again after midnight. But if the result of a claim is unknown, the page stays, so that the
    // player can repeat the claim.
    const bool isUpToDate = !IsOpen() || workflow->Phase() == DailyRewardPagePhase::ResultUnknown ||
        (workflow->Phase() == DailyRewardPagePhase::Ready && workflow->Snapshot()->State->Day() == today.Day);
    if (today.IsFresh() && !isUpToDate && workflow->TryClose()) pages->StartOperation([this] { return OpenAsync(); });
    // The red dot on the button for daily rewards can change only when the day or the wallet changes.
    const std::pair latest(today.Day, pages->Wallet.LedgerRevision);
    if (newsAsOf == latest) return;
    newsAsOf = latest;
    // The player can claim gems only while the server's date is known.
    hasNews &= today.IsFresh();
    if (today.IsFresh()) Platform::Forget(LookForNewsAsync(today), "daily rewards");
}

Task<> DailyRewardsArea::LookForNewsAsync(Core::Application::DailyRewardDaySnapshot day) {
    try {
        const auto today = co_await pages->Player->Ledger->LoadDailyRewardsAsync(day, pages->Lifetime());
        if (newsAsOf.first == day.Day) hasNews = HasNews(*today.State);
    } catch (const Platform::Exception&) {
        // Only the red dot on the button for daily rewards may be out of date. That needs no message.
    }
}

}  // namespace Pelmora::Bootstrap
