#include "Pelmora.Bootstrap/Pages/TrucksArea.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"
#include "Pelmora.Bootstrap/Pages/ExchangeArea.h"
#include "Pelmora.Bootstrap/Pages/FirstGiftArea.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Platform::Task;
using Presentation::TrucksPageAction;

// Adds this page's state to `gates`, which decide what the player may do. The open trucks page counts as home, so that
// the player can buy a truck there.
void TrucksArea::Report(PageGates& gates) const {
    gates.AtHome |= pages->Page == this;
    gates.HostReady &= !pendingUnlock;  // coins and gems must not change while the purchase's result is unknown
}

Presentation::TrucksPageSnapshot TrucksArea::Trucks() const {
    const auto gates = pages->Gates();
    const auto& wallet = pages->Wallet;
    Presentation::TrucksPageSnapshot page{.Coins = wallet.CoinBalance,
        .Gems = wallet.GemBalance,
        .CanClose = gates.CanNavigateHome(),
        // Stays true while the result of a purchase is unknown, so that the player can repeat the purchase.
        .CanPurchase = gates.CanResolveHomeSourceOperation()};
    for (const auto& truck : Fleet::Trucks())
        page.Cards.push_back({.Truck = truck.Content.Registration,
            .PicturePath = truck.CardPath,
            .Owned = wallet.OwnsTruck(truck.Id()),
            .Current = truck.Id() == pages->Profile.CurrentTruckId,
            .Interactive = truck.CreateScreen != nullptr,
            .Stars = wallet.StarRating(truck.Content.Registration)});
    return page;
}

void TrucksArea::DrawPage(const Presentation::Canvas& page) {
    const auto trucks = Trucks();
    const Presentation::Gui::EnabledScope enabled(trucks.CanPurchase || pages->Gates().CanRetryWallet());
    const auto action = view.Draw(page, trucks);
    // If the wallet could not be loaded, the page's buttons try that again. Only a locked truck still opens its popup.
    if (!trucks.CanPurchase && action.Kind != TrucksPageAction::None) return pages->Area<WalletArea>().Retry();
    switch (action.Kind) {
        case TrucksPageAction::None: return;
        case TrucksPageAction::Exchange: return pages->Area<ExchangeArea>().Open();
        case TrucksPageAction::Unlock: return Unlock(action.TruckId);
        case TrucksPageAction::Back:
            if (trucks.CanClose) Close();
            return;
        case TrucksPageAction::Select:
            if (trucks.CanClose)
                pages->StartOperation(
                    [this, id = action.TruckId] { return SelectAsync(id); }, "home.selection-save-failed");
            return;
    }
}

void TrucksArea::Close() {
    pages->Page = nullptr;
    pages->Area<FirstGiftArea>().BeginVisit();
}

Task<> TrucksArea::SelectAsync(std::string truckId) {
    const auto result =
        co_await pages->Player->Profile->SelectAsync("truck.select." + truckId + "." + Platform::NewGuid(),
            pages->Profile.ProfileRevision, truckId, pages->Wallet.OwnedTruckIds);
    if (pages->IsDisposed()) co_return;
    if (result.Status != SaveCommitStatus::StaleExpectedRevision) {
        pages->Profile = result.Snapshot;
        Close();
    } else {
        pages->Profile = (co_await pages->Player->LoadAsync()).Profile;
        pages->ShowToast("home.selection-changed");
    }
}

void TrucksArea::Unlock(const std::string& truckId) {
    const auto& wallet = pages->Wallet;
    // While the result of a purchase is unknown, the player can only repeat that purchase, not buy another truck.
    if (pendingUnlock && pendingUnlock->TruckId != truckId) return;
    if (!pendingUnlock) {
        if (wallet.OwnsTruck(truckId)) return;
        pendingUnlock =
            PendingTruckUnlock{"truck.unlock." + truckId + "." + Platform::NewGuid(), truckId, wallet.LedgerRevision};
    }
    pages->StartOperation([this] { return UnlockAsync(*pendingUnlock); });
}

Task<> TrucksArea::UnlockAsync(PendingTruckUnlock unlock) {
    std::optional<Ledger::LedgerCommitResult> result;
    try {
        result = co_await pages->Player->Ledger->UnlockTruckAsync(
            unlock.OperationId, unlock.ExpectedRevision, unlock.TruckId);
    } catch (...) {
        Platform::LogFailure("truck unlock", std::current_exception());
    }
    if (pages->IsDisposed()) co_return;
    auto& popup = view.Popup();
    if (!result) {
        if (popup.Subject() != unlock.TruckId) popup.Open(unlock.TruckId);
        popup.ShowRefused(pages->ResolveText("trucks.purchase-retry"));
        co_return;
    }
    pendingUnlock.reset();
    pages->Wallet = result->Snapshot;
    if (result->Status == SaveCommitStatus::StaleExpectedRevision && !pages->Wallet.OwnsTruck(unlock.TruckId)) {
        popup.ShowRefused(pages->ResolveText("trucks.wallet-changed"));
    } else if (result->Outcome == TruckPurchaseOutcome::InsufficientFunds) {
        const auto currency = pages->Player->TruckRegistry->Require(unlock.TruckId).UnlockCurrency();
        pages->ShowToast(Presentation::CurrencyPurchasePresentation::TextKey(currency));
    } else {
        popup.ShowPurchased();
        const bool isPaidNow =
            result->Status == SaveCommitStatus::Applied && result->Outcome == TruckPurchaseOutcome::Applied;
        if (!isPaidNow) co_return;
        pages->Play(Presentation::PelmoraSfxCue::MoneySpend);
        pages->Area<CelebrationArea>().Celebrate(
            unlock.OperationId, "celebration.truck-unlocked", [this] { return !view.Popup().IsOpen(); });
    }
}

}  // namespace Pelmora::Bootstrap
