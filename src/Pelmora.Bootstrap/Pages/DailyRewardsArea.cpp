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

constexpr std::int64_t LookEveryMilliseconds = 30'000;
constexpr std::int64_t AskAgainMilliseconds = 1'000;  // while nobody knows the day, as around midnight

// The day's check-in happens on the page itself.
bool HasNews(const Core::Domain::DailyRewardState& today) {
    return today.HasAvailableReward() ||
        today.GetTask(DailyRewardTaskId::CheckIn).Status == DailyRewardTaskStatus::Locked;
}

}  // namespace

DailyRewardsArea::DailyRewardsArea(std::shared_ptr<PagesContext> pages)
    : PageArea(std::move(pages)), workflow(std::make_shared<Core::Application::DailyRewardPageWorkflow>(
                                      this->pages->Player->Ledger, this->pages->Player->Days)) {}

std::optional<Presentation::HomeButton> DailyRewardsArea::Button() const {
    if (!pages->Player->Days) return std::nullopt;
    return Presentation::HomeButton{
        .Id = "home.daily-rewards", .Picture = "Shared/UI/btn-achievement", .IsSmall = true, .HasNews = hasNews};
}

void DailyRewardsArea::Report(PageGates& gates) const {
    gates.Working |= workflow->IsBusy();
    gates.ChangeUnresolved |= !workflow->CanExitScope();
    gates.PageNeedsWallet |= pages->Page == this;
}

// The page

void DailyRewardsArea::Open() {
    pages->StartOperation([this] { return OpenAsync(); });
}

Task<> DailyRewardsArea::OpenAsync() {
    const auto loading = SceneLoadingPresenter::BeginInitialization();
    loading->ReportProgress(0.8);
    try {
        co_await workflow->OpenAsync(pages->Lifetime());
    } catch (...) {
        Platform::LogFailure("daily rewards", std::current_exception());  // the workflow knows what follows from it
    }
    if (!pages->IsDisposed()) co_await pages->Area<WalletArea>().TryRefreshAsync();
    using enum DailyRewardPagePhase;
    const bool opens = workflow->Phase() == Ready || workflow->Phase() == ResultUnknown;
    if (!pages->IsDisposed()) co_await loading->FinishAsync(!opens);
    loading->End();
    if (pages->IsDisposed()) co_return;
    if (opens) {
        pages->Page = this;
    } else {
        const bool isDiskFailing = workflow->LastError() || pages->Player->Days->IsDiskFailing();
        workflow->TryClose();
        pages->Page = nullptr;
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
        failure = std::current_exception();
    }
    if (pages->IsDisposed()) co_return;
    co_await pages->Area<WalletArea>().RefreshAsync();
    if (workflow->Phase() == DailyRewardPagePhase::Unavailable) pages->ShowToast("daily.unavailable");
    else if (failure) std::rethrow_exception(failure);
}

void DailyRewardsArea::DrawPage(const Presentation::Canvas& page) {
    const auto& seen = workflow->Snapshot();
    const auto today = pages->Player->Days->CachedSnapshot().Day;
    const bool isOver = seen && today && seen->State->Day() != *today;  // its tasks are no use any more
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
            pages->StartOperation([this] { return ClaimAsync(std::nullopt); }, PagesContext::NotSaved);
            break;
        case DailyRewardsPageView::Action::Claim:
            pages->StartOperation([this, task = action->Task] { return ClaimAsync(task); }, PagesContext::NotSaved);
            break;
    }
}

// The day

void DailyRewardsArea::Tick() {
    const bool isOpen = pages->Page == this;
    if (!pages->Player->Days || pages->Place != PagesPlace::Home || looksForNews || !(isOpen || pages->Gates().AtHome))
        return;
    const auto today = pages->Player->Days->CachedSnapshot().Day;
    // Midnight may pass while the page is open, and a day that nobody knew may be known again. What did not reach the save
    // waits for the player.
    const bool isShown = workflow->Phase() == DailyRewardPagePhase::ResultUnknown ||
        (workflow->Phase() == DailyRewardPagePhase::Ready && workflow->Snapshot()->State->Day() == today);
    if (isOpen && today && !isShown && workflow->TryClose()) pages->StartOperation([this] { return OpenAsync(); });
    if (std::exchange(wasDayKnown, today.has_value()) && !today) nextLookAt = 0;
    const auto now = pages->Clock.Now().Milliseconds;
    if (now < nextLookAt && seenRevision == pages->Wallet.LedgerRevision) return;
    nextLookAt = now + LookEveryMilliseconds;
    seenRevision = pages->Wallet.LedgerRevision;
    Platform::Forget(LookForNewsAsync(), "daily rewards");
}

Task<> DailyRewardsArea::LookForNewsAsync() {
    looksForNews = true;
    try {
        const auto day = co_await pages->Player->Days->GetSnapshotAsync(pages->Lifetime());
        if (day.IsFresh()) {
            const auto today = co_await pages->Player->Ledger->LoadDailyRewardsAsync(day, pages->Lifetime());
            hasNews = HasNews(*today.State);
        } else {
            nextLookAt = pages->Clock.Now().Milliseconds + AskAgainMilliseconds;
        }
    } catch (const Platform::Exception&) {
        // The next look may tell. A dot is no reason to bother the player.
    }
    looksForNews = false;
}

}  // namespace Pelmora::Bootstrap
