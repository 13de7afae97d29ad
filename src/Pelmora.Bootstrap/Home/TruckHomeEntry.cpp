#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"

#include <algorithm>

#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"
#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"
#include "Pelmora.Bootstrap/Pages/FirstGiftArea.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Pelmora.Presentation/Home/HomeFailureView.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using namespace Presentation;
using Core::Domain::TruckContentModule;
using Platform::Task;

Task<bool> TruckHomeEntry::OpenAsync(PlayerState) {
    pages->Context().HostReady = [this] { return !leaving && !saving && !pendingUnlock; };
    co_return true;
}

void TruckHomeEntry::Rehearse(DrawObserver observe) {
    TruckHomeView::Draw(Canvas::OfScreen(std::move(observe)), Fleet::Require(CurrentTruckId()).Home, HomeSnapshot());
}

void TruckHomeEntry::OnOpened() {
    // The trucks are one tap away.
    Platform::Forget(AssetWarmup::PrepareTextures(AssetWarmup::Rehearse(
                         [this](DrawObserver observe) { DrawTrucks(Canvas::OfScreen(std::move(observe))); })),
        "picture warm-up");
    if (!Request().Notice.empty()) pages->Context().ShowToast(Request().Notice);
}

void TruckHomeEntry::OnFailed(std::exception_ptr cause) {
    failure = Platform::Describe(cause);
    SceneLoadingPresenter::BeginInitialization()->End();
}

void TruckHomeEntry::OnUpdate(double seconds) {
    if (pages) {
        auto& context = pages->Context();
        context.HomeInView = IsReady() && !trucksOpen && CanNavigate();
        if (!IsReady() || trucksOpen || context.Page != GlobalPlayerPage::Home) context.HomeSince.reset();
        else if (!context.HomeSince) context.HomeSince = context.Clock.Now().Milliseconds;
    }
    SceneHost::OnUpdate(seconds);
    RouteMusic();
}

void TruckHomeEntry::RouteMusic() {
    const bool plays = IsReady() && !leaving;
    if (plays) {
        const auto page = [&] {
            switch (pages->Gates().Page) {
                case GlobalPlayerPage::Settings: return PelmoraMusicPage::Settings;
                case GlobalPlayerPage::Daily: return PelmoraMusicPage::DailyReward;
                case GlobalPlayerPage::Travel: return PelmoraMusicPage::Travel;
                case GlobalPlayerPage::Calendar: return PelmoraMusicPage::Calendar;
                default: return trucksOpen ? PelmoraMusicPage::Trucks : PelmoraMusicPage::Home;
            }
        }();
        music->SetPage(page, Fleet::Require(CurrentTruckId()).Music);
    }
    music->SetSuspended(!plays);
}

void TruckHomeEntry::OnGui() {
    if (IsLoading()) return;
    const auto screen = Canvas::OfScreen(Observe, [this] {
        if (pages) pages->Context().Play(PelmoraSfxCue::TapUi);
    });
    if (!IsReady()) {
        // The player's language is in the save.
        auto localization = RuntimeLocalizationService::FromPlayerCatalog();
        localization.ApplyClosestLocale(Platform::Phone::Languages());
        const LocalizedTextRendering::Scope texts(localization);
        if (HomeFailureView::Draw(screen, failure) && !std::exchange(leaving, true))
            SceneLoadingPresenter::LoadScene(Scenes::Home);
        return;
    }
    const LocalizedTextRendering::Scope texts(pages->Context().Localization);
    const auto gates = pages->Gates();
    if (!gates.CoversHome()) {
        // A purchase that must be repeated leaves only its own button.
        const Gui::EnabledScope enabled(
            trucksOpen && pendingUnlock ? CanAct() : CanNavigate() || gates.CanRetryWallet());
        trucksOpen ? DrawTrucks(screen) : DrawHome(screen);
    }
    pages->Draw(screen, trucksOpen);
}

TruckHomeSnapshot TruckHomeEntry::HomeSnapshot() const {
    const auto& wallet = pages->Context().Wallet;
    return {.Stars = wallet.StarRating(player->TruckRegistry->Require(CurrentTruckId())),
        .Coins = wallet.CoinBalance,
        .Gems = wallet.GemBalance,
        .HasDailyRewards = pages->Has(TruckHomeAction::DailyRewards),
        .HasTravel = pages->Has(TruckHomeAction::Travel),
        .HasExchange = pages->Has(TruckHomeAction::Exchange)};
}

void TruckHomeEntry::DrawHome(const Canvas& screen) {
    const auto action = TruckHomeView::Draw(screen, Fleet::Require(CurrentTruckId()).Home, HomeSnapshot());
    pages->DrawOnHome(screen);
    if (action == TruckHomeAction::None) return;
    // Without a wallet nothing can begin: a tap anywhere asks for it again.
    if (!CanNavigate()) return pages->Area<WalletArea>().Retry();
    switch (action) {
        case TruckHomeAction::Play: return OpenModule(TruckContentModule::Gameplay);
        case TruckHomeAction::Shop: return OpenModule(TruckContentModule::Shop);
        case TruckHomeAction::Trucks: trucksOpen = true; return;
        default: return pages->Open(action);
    }
}

void TruckHomeEntry::DrawTrucks(const Canvas& screen) {
    const auto& wallet = pages->Context().Wallet;
    TrucksPageSnapshot snapshot{.Coins = wallet.CoinBalance,
        .Gems = wallet.GemBalance,
        .HasExchange = pages->Has(TruckHomeAction::Exchange),
        .CanClosePopup = CanNavigate(),
        .CanPurchase = CanAct()};
    for (const auto& truck : Fleet::Trucks())
        snapshot.Cards.push_back({.Truck = truck.Content.Registration,
            .PicturePath = truck.CardPath,
            .Owned = wallet.OwnsTruck(truck.Id()),
            .Current = truck.Id() == CurrentTruckId(),
            .Interactive = truck.CreateScreen != nullptr,
            .Stars = wallet.StarRating(truck.Content.Registration)});
    const auto action = trucks.Draw(screen, snapshot);
    switch (action.Kind) {
        case TrucksPageAction::Back:
            if (CanNavigate()) CloseTrucks();
            break;
        case TrucksPageAction::Select:
            if (CanNavigate()) SelectTruck(action.TruckId);
            break;
        case TrucksPageAction::Unlock:
            if (CanAct()) UnlockTruck(action.TruckId);
            break;
        case TrucksPageAction::Exchange: pages->Open(TruckHomeAction::Exchange); break;
        case TrucksPageAction::None: break;
    }
}

void TruckHomeEntry::CloseTrucks() {
    trucksOpen = false;
    pages->Area<FirstGiftArea>().BeginVisit();
}

void TruckHomeEntry::OpenModule(TruckContentModule module) {
    const auto& truck = CurrentTruckId();
    const bool isOwned = pages->Context().Wallet.OwnsTruck(truck);
    if (!Fleet::Require(truck).CreateScreen || !player->TruckRegistry->CanEnter(truck, isOwned, module))
        return pages->Context().ShowToast("home.coming-soon");
    leaving = true;
    SceneLoadingPresenter::LoadScene(Scenes::Gameplay, {.StartMode = module});
}

void TruckHomeEntry::SelectTruck(std::string truckId) {
    Platform::Forget(SelectAsync(Me(), std::move(truckId)), "truck selection");
}

Task<> TruckHomeEntry::SelectAsync(Self self, std::string truckId) {
    self->saving = true;
    auto profile = self->pages->Context().Profile;
    std::string notice;
    try {
        auto result = co_await self->player->Profile->SelectAsync("truck.select." + truckId + "." + Platform::NewGuid(),
            profile.ProfileRevision, truckId, self->pages->Context().Wallet.OwnedTruckIds);
        if (result.Status != TruckSelectionCommitStatus::StaleExpectedRevision) {
            profile = std::move(result.Snapshot);
        } else {
            profile = (co_await self->player->LoadAsync()).Profile;
            notice = "home.selection-changed";
        }
    } catch (...) {
        Platform::LogFailure("truck selection", std::current_exception());
        notice = "home.selection-save-failed";
    }
    self->saving = false;
    if (!self->pages) co_return;
    self->pages->Context().Profile = std::move(profile);
    if (notice.empty()) self->CloseTrucks();
    else self->pages->Context().ShowToast(notice);
}

void TruckHomeEntry::UnlockTruck(std::string truckId) {
    const auto& wallet = pages->Context().Wallet;
    if (pendingUnlock ? pendingUnlock->TruckId != truckId : wallet.OwnsTruck(truckId)) return;
    if (!pendingUnlock)
        pendingUnlock =
            PendingTruckUnlock{"truck.unlock." + truckId + "." + Platform::NewGuid(), truckId, wallet.LedgerRevision};
    Platform::Forget(UnlockAsync(Me(), *pendingUnlock), "truck unlock");
}

Task<> TruckHomeEntry::UnlockAsync(Self self, PendingTruckUnlock unlock) {
    self->saving = true;
    std::optional<Ledger::LedgerCommitResult> result;
    try {
        result = co_await self->player->Ledger->UnlockTruckAsync(
            unlock.OperationId, unlock.ExpectedRevision, unlock.TruckId);
    } catch (...) {
        Platform::LogFailure("truck unlock", std::current_exception());
    }
    self->saving = false;
    if (!self->pages) co_return;
    auto& pages = self->pages->Context();
    auto& popup = self->trucks.Popup();
    if (!result) {
        if (popup.Subject() != unlock.TruckId) popup.Open(unlock.TruckId);
        popup.ShowRefused(pages.ResolveText("trucks.purchase-retry"));
        co_return;
    }
    self->pendingUnlock.reset();
    pages.Wallet = result->Snapshot;
    if (result->Status == TruckLedgerOperationStatus::StaleExpectedRevision &&
        !pages.Wallet.OwnsTruck(unlock.TruckId)) {
        popup.ShowRefused(pages.ResolveText("trucks.wallet-changed"));
    } else if (result->Outcome == TruckPurchaseOutcome::InsufficientFunds) {
        const auto currency = self->player->TruckRegistry->Require(unlock.TruckId).UnlockCurrency();
        pages.ShowToast(CurrencyPurchasePresentation::TextKey(currency));
    } else {
        popup.ShowPurchased();
        if (result->Status != TruckLedgerOperationStatus::Recorded || result->Outcome != TruckPurchaseOutcome::Applied)
            co_return;
        pages.Play(PelmoraSfxCue::MoneySpend);
        self->pages->Area<CelebrationArea>().Celebrate(unlock.OperationId, "celebration.truck-unlocked",
            [home = self.get()] { return !home->trucks.Popup().IsOpen(); });
    }
}

}  // namespace Pelmora::Bootstrap
