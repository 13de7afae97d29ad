/*
 * Runs the popup that turns gems into coins, passing presses from the view to a workflow that
 * keeps the exchange's state. DrawOverlay draws the workflow's current state and hands a pressed
 * button to Act, which changes the quantity at once or starts an operation through the pages.
 * Report publishes the popup's state in the shared gates, and those gates in turn decide whether
 * Open and the buttons work. After an exchange or a reload, the shared wallet is refreshed through
 * WalletArea.
 */
#include "Pelmora.Bootstrap/Pages/ExchangeArea.h"

#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Bootstrap {

using Core::Application::CurrencyExchangeOutcome;
using Core::Application::GemToCoinExchangeIssue;
using Core::Application::GemToCoinExchangeWorkflowState;
using Core::Application::SaveCommitStatus;
using Platform::Task;
using Presentation::GemToCoinExchangeAction;

// The members are built from this->pages, because the parameter `pages` is empty once it has been
// moved into the base.
ExchangeArea::ExchangeArea(std::shared_ptr<PagesContext> pages)
    : PageArea(std::move(pages)),
      workflow(std::make_shared<Core::Application::GemToCoinExchangeWorkflow>(
          this->pages->Player->Ledger, [] { return "player.exchange." + Platform::NewGuid(); })),
      view(this->pages->Clock) {}

void ExchangeArea::Equip(Presentation::TruckScreenHooks& hooks) {
    // The hook may outlive this area, so it holds a weak pointer and does nothing once the area is
    // gone; `this` alone would dangle.
    hooks.OpenExchange = [this, alive = weak_from_this()] {
        if (!alive.expired()) Open();
    };
}

void ExchangeArea::Report(PageGates& gates) const {
    const auto exchange = workflow->Current();
    gates.PanelOpen |= exchange.IsVisible;
    gates.ExchangeUnresolved |= exchange.PendingIntent != nullptr;
}

bool ExchangeArea::IsSaving() const {
    return workflow->Current().State == GemToCoinExchangeWorkflowState::Saving;
}

void ExchangeArea::Open() {
    // While the popup is visible, PanelOpen closes this gate, so a second press does nothing.
    if (pages->Gates().CanOpenWalletCommerce()) pages->StartOperation([this] { return OpenAsync(); });
}

Task<> ExchangeArea::OpenAsync() {
    co_await workflow->OpenAsync(pages->Lifetime());
}

Task<> ExchangeArea::ReloadAsync() {
    co_await workflow->ReloadWalletAsync(pages->Lifetime());
    if (!pages->IsDisposed()) co_await pages->Area<WalletArea>().TryRefreshAsync();
}

Task<> ExchangeArea::ExchangeAsync(bool repeated) {
    auto answer =
        co_await (repeated ? workflow->RetryPendingAsync(pages->Lifetime()) : workflow->SubmitAsync(pages->Lifetime()));
    // If the wallet has changed meanwhile, tries the same exchange again.
    while (answer.Issue == GemToCoinExchangeIssue::StaleWallet && answer.CanSubmit() && !pages->IsDisposed())
        answer = co_await workflow->SubmitAsync(pages->Lifetime());
    if (pages->IsDisposed()) co_return;
    // A saved commit alone is not enough for the sound: the exchange itself must have been applied
    // too.
    if (answer.LastCommitStatus == SaveCommitStatus::Applied && answer.LastOutcome == CurrencyExchangeOutcome::Applied)
        pages->Play(Presentation::PelmoraSfxCue::MoneySpend);
    // If the wallet is still stale after the loop and the pages are alive, CanSubmit() is false,
    // so the player is told instead of the exchange being sent again.
    if (answer.Issue == GemToCoinExchangeIssue::StaleWallet) pages->ShowToast("commerce.exchange.staleWallet");
    if (answer.Issue == GemToCoinExchangeIssue::CommitResultUnknown)
        pages->ShowToast("commerce.exchange.resultUnknown");
    if (answer.Issue == GemToCoinExchangeIssue::InsufficientFunds)
        pages->ShowToast(Presentation::CurrencyPurchasePresentation::TextKey(Core::Domain::TruckWalletCurrency::Gem));
    co_await pages->Area<WalletArea>().TryRefreshAsync();
}

void ExchangeArea::DrawOverlay(const Presentation::Canvas& screen) {
    // CanUsePanel() needs PanelOpen, which Report sets from the popup's visibility, so a hidden
    // popup is passed as blocked too.
    const auto action = view.Draw(screen, workflow->Current(), !pages->Gates().CanUsePanel());
    if (action != GemToCoinExchangeAction::None) Act(action);
}

void ExchangeArea::Act(GemToCoinExchangeAction action) {
    const auto exchange = [this](bool repeated) {
        pages->StartOperation([this, repeated] { return ExchangeAsync(repeated); });
    };
    switch (action) {
        case GemToCoinExchangeAction::None: return;
        case GemToCoinExchangeAction::Close: return Close();
        case GemToCoinExchangeAction::Less: workflow->TryDecreaseQuantity(); return;
        case GemToCoinExchangeAction::More: workflow->TryIncreaseQuantity(); return;
        case GemToCoinExchangeAction::Exchange: return exchange(false);
        case GemToCoinExchangeAction::Retry: return exchange(true);
        case GemToCoinExchangeAction::Reload: return pages->StartOperation([this] { return ReloadAsync(); });
    }
}

// The popup stays open until the result of the exchange is known.
void ExchangeArea::Close() {
    if (workflow->Current().PendingIntent) pages->ShowToast("commerce.exchange.resultUnknown");
    else workflow->TryClose();
}

}  // namespace Pelmora::Bootstrap
