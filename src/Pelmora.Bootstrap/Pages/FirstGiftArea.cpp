#include "Pelmora.Bootstrap/Pages/FirstGiftArea.h"

#include "Platform.Base/Log.h"

#include "Pelmora.Bootstrap/Pages/WalletArea.h"

namespace Pelmora::Bootstrap {

using Core::Application::FirstHomeGiftCommitStatus;
using Platform::Task;
using Presentation::FirstHomeGiftAction;

Task<> FirstGiftArea::NoteRunAsync(Self self) {
    try {
        co_await self->pages->Player.FirstHomeGift->MarkGameplayEnteredAsync();
    } catch (...) {
        // The next run brings the gift as well. But whoever is new here learns now that nothing can be saved.
        Platform::LogFailure("first gift", std::current_exception());
        self->pages->ShowToast(PagesContext::NotSaved);
    }
}

Task<> FirstGiftArea::LoadAsync(Self self) {
    if (self->pages->Place == PagesPlace::Home)
        self->gift = co_await self->pages->Player.FirstHomeGift->LoadFirstHomeGiftAsync(self->pages->Lifetime());
}

void FirstGiftArea::Tick() {
    if (offered || !pages->HomeInView || !pages->Gates().CanNavigateHome()) return;
    offered = true;
    open = gift && gift->State.CanClaim();
    noted = false;
}

void FirstGiftArea::DrawOverlay(const Presentation::Canvas& screen) {
    using enum Presentation::FirstHomeGiftPhase;
    const auto phase = !open ? Hidden : gift->State.Claimed ? Claimed : Available;
    const bool busy = !pages->Gates().CanUseReward();
    const auto action = view.Draw(screen, phase, busy);
    if (action == FirstHomeGiftAction::Close) open = false;
    if (action == FirstHomeGiftAction::Claim)
        pages->StartOperation([self = shared_from_this()] { return ClaimAsync(self); }, PagesContext::NotSaved);
    if (open && !busy && Presentation::Gui::IsRepaint() && !gift->State.ActuallyShown && !std::exchange(noted, true))
        pages->StartOperation([self = shared_from_this()] { return NoteShownAsync(self); }, PagesContext::NotSaved);
}

Task<> FirstGiftArea::NoteShownAsync(Self self) {
    const auto result =
        co_await self->pages->Player.FirstHomeGift->MarkFirstHomeGiftActuallyShownAsync(self->pages->Lifetime());
    self->gift = result.Snapshot;
}

Task<> FirstGiftArea::ClaimAsync(Self self) {
    auto& pages = *self->pages;
    const auto result =
        co_await pages.Player.FirstHomeGift->ClaimFirstHomeGiftAsync(self->gift->Revision, pages.Wallet.LedgerRevision);
    if (pages.IsDisposed()) co_return;
    self->gift = result.Snapshot;
    if (result.Status == FirstHomeGiftCommitStatus::Applied) pages.Play(Presentation::PelmoraSfxCue::MoneyEarn);
    if (result.Status == FirstHomeGiftCommitStatus::StaleExpectedRevision) pages.ShowToast("trucks.wallet-changed");
    co_await pages.Area<WalletArea>().RefreshAsync();
}

}  // namespace Pelmora::Bootstrap
