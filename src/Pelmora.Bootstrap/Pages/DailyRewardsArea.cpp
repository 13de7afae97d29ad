#include "Pelmora.Bootstrap/Pages/DailyRewardsArea.h"

#include "Platform.Base/Log.h"

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Presentation/DailyRewards/DailyRewardsPageView.h"

namespace Pelmora::Bootstrap {

using Core::Application::DailyRewardPagePhase;
using Core::Application::IRefreshableDailyRewardDaySource;
using Core::Domain::DailyRewardTaskId;
using Core::Domain::DailyRewardTaskStatus;
using Platform::Task;
using Presentation::DailyRewardsPageView;
using Presentation::TruckHomeAction;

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
    : pages(std::move(pages)), workflow(std::make_shared<Core::Application::DailyRewardPageWorkflow>(
                                   this->pages->Player.DailyRewards, this->pages->Player.Days)) {}

TruckHomeAction DailyRewardsArea::Button() const {
    return pages->Player.Days && pages->Place == PagesPlace::Home ? TruckHomeAction::DailyRewards
                                                                  : TruckHomeAction::None;
}

void DailyRewardsArea::Report(PageGates& gates) const {
    gates.Working |= workflow->IsBusy();
    gates.ChangeUnresolved |= !workflow->CanExitScope();
}

// The page

void DailyRewardsArea::Open() {
    if (pages->Gates().CanNavigateHome())
        pages->StartOperation([self = shared_from_this()] { return OpenAsync(self); });
}

Task<> DailyRewardsArea::OpenAsync(Self self) {
    auto& pages = *self->pages;
    const auto& workflow = self->workflow;
    const auto loading = SceneLoadingPresenter::BeginInitialization();
    loading->ReportProgress(0.8);
    try {
        co_await workflow->OpenAsync(pages.Lifetime());
    } catch (...) {
        Platform::LogFailure("daily rewards", std::current_exception());  // the workflow knows what follows from it
    }
    if (!pages.IsDisposed()) co_await pages.Area<WalletArea>().TryRefreshAsync();
    loading->End();
    if (pages.IsDisposed()) co_return;
    using enum DailyRewardPagePhase;
    if (workflow->Phase() == Ready || workflow->Phase() == ResultUnknown) {
        pages.Page = GlobalPlayerPage::Daily;
    } else {
        workflow->TryClose();
        pages.Page = GlobalPlayerPage::Home;
        pages.ShowToast(workflow->LastError() ? PagesContext::NotSaved : "daily.unavailable");
    }
}

Task<> DailyRewardsArea::ClaimAsync(Self self, std::optional<DailyRewardTaskId> task) {
    auto& pages = *self->pages;
    const auto& workflow = self->workflow;
    std::exception_ptr failure;
    try {
        co_await (task ? workflow->ClaimAsync(*task, pages.Lifetime()) : workflow->RetryAsync(pages.Lifetime()));
        const auto& result = workflow->LastCommitResult();
        if (result && result->Status == Core::Domain::DailyRewardTransitionStatus::Applied && result->RewardGems > 0)
            pages.Play(Presentation::PelmoraSfxCue::MoneyEarn);
    } catch (...) {
        failure = std::current_exception();
    }
    if (pages.IsDisposed()) co_return;
    co_await pages.Area<WalletArea>().RefreshAsync();
    if (workflow->Phase() == DailyRewardPagePhase::Unavailable) pages.ShowToast("daily.unavailable");
    else if (failure) std::rethrow_exception(failure);
}

void DailyRewardsArea::DrawPage(const Presentation::Canvas& page) {
    if (pages->Page != GlobalPlayerPage::Daily) return;
    const auto& today = workflow->Snapshot();
    const auto gates = pages->Gates();
    const auto action = DailyRewardsPageView::Draw(page,
        {.Today = today ? today->State : nullptr,
            .Phase = workflow->Phase(),
            .CanAct = !gates.IsBusy(),
            .CanClose = workflow->CanExitScope() && !gates.WalletUnknown});
    if (!action) return;
    switch (action->Kind) {
        case DailyRewardsPageView::Action::Close:
            if (workflow->TryClose()) pages->Page = GlobalPlayerPage::Home;
            break;
        case DailyRewardsPageView::Action::Retry:
            pages->StartOperation(
                [self = shared_from_this()] { return ClaimAsync(self, std::nullopt); }, PagesContext::NotSaved);
            break;
        case DailyRewardsPageView::Action::Claim:
            pages->StartOperation([self = shared_from_this(), task = action->Task] { return ClaimAsync(self, task); },
                PagesContext::NotSaved);
            break;
    }
}

// The day

void DailyRewardsArea::Tick() {
    if (Button() == TruckHomeAction::None) return;
    const auto now = pages->Clock.Now().Milliseconds;
    const bool isOpen = pages->Page == GlobalPlayerPage::Daily;
    if ((!isOpen && pages->Page != GlobalPlayerPage::Home) || looksForNews) return;
    const auto today = KnownDay();
    // Midnight may pass while the page is open, and a day that nobody knew may be known again.
    const bool isShown =
        workflow->Phase() == DailyRewardPagePhase::Ready && workflow->Snapshot()->State->Day() == today;
    if (isOpen && today && !isShown && workflow->TryClose())
        pages->StartOperation([self = shared_from_this()] { return OpenAsync(self); });
    if (std::exchange(wasDayKnown, today.has_value()) && !today) nextLookAt = 0;
    if (now < nextLookAt && seenRevision == pages->Wallet.LedgerRevision) return;
    nextLookAt = now + LookEveryMilliseconds;
    seenRevision = pages->Wallet.LedgerRevision;
    Platform::Forget(LookForNewsAsync(shared_from_this()), "daily rewards");
}

Task<> DailyRewardsArea::LookForNewsAsync(Self self) {
    auto& pages = *self->pages;
    self->looksForNews = true;
    try {
        const auto day = co_await pages.Player.Days->GetSnapshotAsync(pages.Lifetime());
        if (day.IsFresh()) {
            const auto today = co_await pages.Player.DailyRewards->LoadDailyRewardsAsync(day, pages.Lifetime());
            self->hasNews = HasNews(*today.State);
        } else {
            self->nextLookAt = pages.Clock.Now().Milliseconds + AskAgainMilliseconds;
        }
    } catch (const Platform::Exception&) {
        // The next look may tell. A dot is no reason to bother the player.
    }
    self->looksForNews = false;
}

std::optional<Core::Domain::DailyRewardDay> DailyRewardsArea::KnownDay() const {
    const auto* days = dynamic_cast<const IRefreshableDailyRewardDaySource*>(pages->Player.Days.get());
    return days ? days->CachedSnapshot().Day : std::nullopt;
}

void DailyRewardsArea::DrawOnHome(const Presentation::Canvas& home) {
    if (hasNews) DailyRewardsPageView::DrawNews(home, Presentation::TruckHomeView::UtilityRect(home, 1));
}

}  // namespace Pelmora::Bootstrap
