/*
 * Offers the first gift at home, and records in the ledger that a run began, that the popup was
 * seen and that the gift was claimed. LoadAsync fetches the gift, Tick decides once per visit
 * whether to open the popup, and DrawOverlay draws it and starts the saves. A finished save at
 * home replaces `gift` with the ledger's snapshot, which the next draw uses.
 */
#include "Pelmora.Bootstrap/Pages/FirstGiftArea.h"

#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {

using Core::Application::FirstHomeGiftCommitStatus;
using Platform::Task;
using Presentation::FirstHomeGiftAction;

Task<> FirstGiftArea::NoteRunAsync() {
    try {
        co_await pages->Player->Ledger->MarkGameplayEnteredAsync();
    } catch (...) {
        Platform::LogFailure("first gift", std::current_exception());
        // A new player must learn at once that the game cannot save.
        pages->ShowToast(PagesContext::NotSaved);
    }
}

Task<> FirstGiftArea::LoadAsync() {
    if (pages->Place == PagesPlace::Home)
        gift = co_await pages->Player->Ledger->LoadFirstHomeGiftAsync(pages->Lifetime());
}

void FirstGiftArea::Tick() {
    // `checked` stays false while a gate is closed, so the check is tried again at each tick until
    // home is free.
    if (checked || !pages->HomeInView || !pages->Gates().CanNavigateHome()) return;
    checked = true;
    open = gift && gift->State.CanClaim();
    noted = false;
}

void FirstGiftArea::DrawOverlay(const Presentation::Canvas& screen) {
    using enum Presentation::FirstHomeGiftPhase;
    // `open` must be tested first: it becomes true only when a gift was found, while `gift` may be
    // empty when it is false.
    const auto phase = !open ? Hidden : gift->State.Claimed ? Claimed : Available;
    const bool busy = !pages->Gates().CanUseReward();
    const auto action = view.Draw(screen, phase, busy);
    if (action == FirstHomeGiftAction::Close) open = false;
    if (action == FirstHomeGiftAction::Claim)
        pages->StartOperation([this] { return ClaimAsync(); }, PagesContext::NotSaved);
    const bool isSeen = open && !busy && Presentation::Gui::IsRepaint();
    if (!isSeen || gift->State.ActuallyShown || noted) return;
    // Set before the save starts, so that later repaints do not start another. After a failure,
    // the next try waits until Tick resets it on a new visit.
    noted = true;
    Platform::Forget(NoteShownAsync(), "first gift");
}

Task<> FirstGiftArea::NoteShownAsync() {
    try {
        const auto result = co_await pages->Player->Ledger->MarkFirstHomeGiftActuallyShownAsync(pages->Lifetime());
        gift = result.Snapshot;
    } catch (...) {
        pages->ShowToast("globalPages.saveFailed");
        throw;  // Forget logs the failure
    }
}

Task<> FirstGiftArea::ClaimAsync() {
    // Loaded again, because the revision of the gift may have changed since the popup opened.
    gift = co_await pages->Player->Ledger->LoadFirstHomeGiftAsync(pages->Lifetime());
    const auto result =
        co_await pages->Player->Ledger->ClaimFirstHomeGiftAsync(gift->Revision, pages->Wallet.LedgerRevision);
    if (pages->IsDisposed()) co_return;
    gift = result.Snapshot;
    if (result.Status == FirstHomeGiftCommitStatus::Applied) pages->Play(Presentation::PelmoraSfxCue::MoneyEarn);
    if (result.Status == FirstHomeGiftCommitStatus::StaleExpectedRevision) pages->ShowToast("trucks.wallet-changed");
    // Also runs after a stale answer, because the next claim sends pages->Wallet.LedgerRevision
    // again.
    co_await pages->Area<WalletArea>().RefreshAsync();
}

}  // namespace Pelmora::Bootstrap
