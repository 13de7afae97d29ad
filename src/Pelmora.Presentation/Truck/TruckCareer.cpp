#include "Pelmora.Presentation/Truck/TruckCareer.h"

#include <algorithm>
#include <utility>

#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"

namespace Pelmora::Presentation {

using Platform::Task;
using namespace Core::Application;

namespace {

// An ad that never reports back must not keep the player from the settlement.
constexpr std::chrono::seconds LongestAd{30};

}  // namespace

TruckCareer::TruckCareer(std::shared_ptr<const Catalog> catalog, const TruckScreenHooks& hooks)
    : catalog(std::move(catalog)), hooks(hooks), progress(hooks.Player.Progress), wallet(hooks.Player.Wallet) {}

void TruckCareer::Close() {
    lifetime.Cancel();
    Purchased = nullptr;
    Refused = nullptr;
    Rewarded = nullptr;
}

bool TruckCareer::TakeWallet(const WalletSnapshot& latest) {
    if (IsSaving()) return false;
    TakeNewer(latest);
    return true;
}

void TruckCareer::TakePlayer(const TruckPlayerSource& player) {
    if (IsSaving() || player.Wallet.Revision < wallet.Revision) return;
    progress = player.Progress;
    wallet = player.Wallet;
}

void TruckCareer::TakeNewer(const WalletSnapshot& latest) {
    if (latest.Revision < wallet.Revision) return;
    wallet.Revision = latest.Revision;
    wallet.CoinBalance = latest.CoinBalance;
    wallet.GemBalance = latest.GemBalance;
}

// Where a run takes place

Task<> TruckCareer::BeginRun() {
    runId = catalog->TruckId() + ".settlement." + Platform::NewGuid();
    settlement = SettlementState::Open;
    rewardRunning = rewarded = false;
    return FindPlaceAsync(shared_from_this());
}

void TruckCareer::RetryPlace() {
    if (place == PlaceState::Failed) Platform::Forget(FindPlaceAsync(shared_from_this()), "travel");
}

Task<> TruckCareer::FindPlaceAsync(Self self) {
    const int request = ++self->placeRequests;
    const auto id = self->runId;
    self->place = PlaceState::Loading;
    const auto& source = self->hooks.Player;
    try {
        if (source.Travel) {
            auto context =
                co_await source.Travel->CaptureTravelRunAsync(self->catalog->TruckId(), id, self->lifetime.Token());
            if (request != self->placeRequests || self->IsClosed()) co_return;
            if (context.RunId != id || context.TruckId != self->catalog->TruckId())
                throw Platform::InvalidOperationException("Travel capture returned another run.");
            source.Ledger->SetTravelRunContext(context);
            self->travel = std::make_shared<const Core::Domain::TravelRunContext>(std::move(context));
        }
        self->place = PlaceState::Known;
    } catch (...) {
        if (request != self->placeRequests || self->IsClosed()) co_return;
        Platform::LogFailure("travel", std::current_exception());
        self->place = PlaceState::Failed;
    }
}

// What a run earned

void TruckCareer::Settle(const Core::Domain::RunSettlement& earned) {
    if (settlement != SettlementState::Open && settlement != SettlementState::Unsaved) return;
    settlement = SettlementState::Saving;
    Platform::Forget(SettleAsync(shared_from_this(), earned), "settlement");
}

Task<> TruckCareer::SettleAsync(Self self, Core::Domain::RunSettlement earned) {
    bool saved = false;
    try {
        // The player's data may have moved on since it was read. Then nothing was written, and the second try knows.
        for (int attempt = 0; attempt < 2 && !saved; ++attempt) {
            auto commit = co_await self->hooks.Player.Ledger->ApplySettlementAsync(self->runId,
                self->progress.ProgressRevision, self->wallet.Revision, earned.Stars, earned.TotalCoins, {});
            self->progress = std::move(commit.Progress);
            self->wallet = std::move(commit.Ledger);
            saved = commit.Status != TruckSettlementStatus::StaleExpectedRevision;
        }
    } catch (...) {
        Platform::LogFailure("settlement", std::current_exception());
        self->Tell("globalPages.progressNotSaved");
    }
    self->adRunning = saved && self->hooks.BeforeSettlementAdAsync && !self->IsClosed();
    self->settlement = saved ? SettlementState::Saved : SettlementState::Unsaved;
    if (self->adRunning) co_await ShowAdAsync(self);
    self->adRunning = false;
}

Task<> TruckCareer::ShowAdAsync(Self self) {
    const Platform::CancellationSource limit({self->lifetime.Token()});
    limit.CancelAfter(LongestAd);
    try {
        co_await Platform::WithCancellation(
            self->hooks.BeforeSettlementAdAsync(self->runId, limit.Token()), limit.Token());
    } catch (const Platform::OperationCanceledException&) {
    } catch (...) {
        Platform::LogFailure("ad before settlement", std::current_exception());
    }
}

void TruckCareer::RequestReward() {
    if (settlement != SettlementState::Saved || rewarded || std::exchange(rewardRunning, true)) return;
    Platform::Forget(RewardAsync(shared_from_this(), runId), "rewarded ad");
}

Task<> TruckCareer::RewardAsync(Self self, std::string paidRunId) {
    const auto paid = [career = std::weak_ptr(self), paidRunId](const WalletSnapshot& latest) {
        if (const auto self = career.lock()) self->TakeReward(paidRunId, latest);
    };
    bool earned = false;
    try {
        earned = co_await self->hooks.PlaySettlementRewardedAsync(paidRunId, paid);
    } catch (...) {
        Platform::LogFailure("rewarded ad", std::current_exception());
    }
    if (paidRunId != self->runId) co_return;
    self->rewardRunning = false;
    if (!earned && !self->rewarded) self->Tell("settlement.rewarded.unavailable");
}

void TruckCareer::TakeReward(const std::string& paidRunId, const WalletSnapshot& latest) {
    TakeNewer(latest);
    if (paidRunId == runId && !std::exchange(rewarded, true) && Rewarded) Rewarded();
}

// Shop

bool TruckCareer::Purchase(const std::string& itemId) {
    if (IsSaving()) return false;
    const auto state = TruckShopPolicy::GetItemState(
        catalog->RequirePurchase(itemId), Progress().TruckLevel, Wallet().PurchasedItemIds);
    if (state != TruckShopItemState::Available) return false;
    purchasing = true;
    Platform::Forget(PurchaseAsync(shared_from_this(), itemId), "purchase");
    return true;
}

Task<> TruckCareer::PurchaseAsync(Self self, std::string itemId) {
    auto& ledger = *self->hooks.Player.Ledger;
    const auto before = self->wallet.PurchasedItemIds.size();
    if (!self->pending || self->pending->ItemId != itemId)
        self->pending = {itemId, self->catalog->TruckId() + ".shop." + itemId + "." + Platform::NewGuid()};

    std::optional<TruckPurchaseCommit> answer;
    try {
        for (int attempt = 0; attempt < 2; ++attempt) {
            answer = co_await ledger.PurchaseAsync(
                self->pending->OperationId, self->wallet.Revision, itemId, self->catalog->Fingerprint(), {});
            self->wallet = answer->Snapshot;
            if (answer->Status != TruckLedgerOperationStatus::StaleExpectedRevision) break;
        }
        self->pending.reset();
    } catch (...) {
        Platform::LogFailure("purchase", std::current_exception());
        answer.reset();
    }
    if (!answer) {
        // Nobody knows whether the purchase was saved: look.
        try {
            self->wallet = co_await ledger.LoadAsync({});
            if (self->Owns(itemId)) self->pending.reset();
        } catch (...) {
            Platform::LogFailure("purchase", std::current_exception());
        }
    }

    self->purchasing = false;
    if (self->Owns(itemId)) {
        if (self->Purchased) self->Purchased(before, self->wallet.PurchasedItemIds.size());
        co_return;
    }
    if (self->Refused) self->Refused();
    if (!answer) {
        self->Tell("trucks.purchase-retry");
    } else if (answer->Outcome == TruckPurchaseOutcome::InsufficientFunds) {
        self->Tell(CurrencyPurchasePresentation::TextKey(self->catalog->RequirePurchase(itemId).Currency));
    } else {
        self->Tell("trucks.wallet-changed");
    }
}

bool TruckCareer::Owns(const std::string& itemId) const {
    return std::ranges::find(wallet.PurchasedItemIds, itemId) != wallet.PurchasedItemIds.end();
}

void TruckCareer::Tell(std::string_view textKey) const {
    if (hooks.ShowMessage && !IsClosed()) hooks.ShowMessage(std::string(textKey));
}

}  // namespace Pelmora::Presentation
