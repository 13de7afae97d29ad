/*
 * Keeps a working copy of the player's progress and wallet and changes it through asynchronous
 * saves. BeginRun() names the run and looks up its location, Settle() saves its earnings, and
 * RequestReward() may follow once they are saved. Purchases take a separate path, but IsSaving()
 * covers both, so that outside updates do not mix with a save. Saves send the revisions they were
 * based on and repeat with the returned state if those were stale.
 */
#include "Pelmora.Presentation/Truck/TruckCareer.h"

#include <algorithm>
#include <utility>

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Presentation {

using Platform::Task;
using namespace Core::Application;

namespace {

// If an ad takes longer than this, the settlement page opens anyway.
constexpr std::chrono::seconds LongestAd{30};

// Changing the save is tried up to ten times. An attempt fails if another program changes the save meanwhile.
constexpr int Attempts = 10;

}  // namespace

TruckCareer::TruckCareer(std::shared_ptr<const Catalog> catalog, const TruckScreenHooks& hooks)
    : catalog(std::move(catalog)), hooks(hooks), progress(hooks.Player.Progress), wallet(hooks.Player.Wallet) {}

void TruckCareer::Close() {
    // Cancels the location lookup and the wait for an ad. The calls to the ledger are not given
    // this token, so saving goes on.
    lifetime.Cancel();
    Purchased = nullptr;
    Refused = nullptr;
    Rewarded = nullptr;
}

bool TruckCareer::TakeWallet(const WalletSnapshot& latest) {
    // The save in progress will replace the wallet with the ledger's answer, so a change made now
    // could be lost.
    if (IsSaving()) return false;
    TakeNewer(latest);
    return true;
}

void TruckCareer::TakePlayer(const TruckPlayerSource& player) {
    if (IsSaving()) return;
    progress = player.Progress;
    wallet = player.Wallet;
}

void TruckCareer::TakeNewer(const WalletSnapshot& latest) {
    // An older snapshot must not undo a newer balance: at revision 7, revision 6 is ignored, while
    // 7 and 8 are taken. Purchased items are left alone, because this snapshot is only used for
    // the balances.
    if (latest.Revision < wallet.Revision) return;
    wallet.Revision = latest.Revision;
    wallet.CoinBalance = latest.CoinBalance;
    wallet.GemBalance = latest.GemBalance;
}

// Run location

Task<> TruckCareer::BeginRun(std::string_view name) {
    // The id must be set before the lookup starts, because FindLocationAsync() copies it. For
    // truck "truck2" and name "a1" it is "truck2.settlement.a1".
    runId = (catalog->TruckId() + ".settlement.").append(name);
    settlement = SettlementState::Open;
    rewardRunning = rewarded = false;
    return FindLocationAsync();
}

void TruckCareer::RetryLocation() {
    // Retries with the same run id, and only after a failure, so repeated calls do not start
    // parallel lookups.
    if (locationLookup == LocationState::Failed) Platform::Forget(FindLocationAsync(), "travel");
}

Task<> TruckCareer::FindLocationAsync() {
    const int request = ++locationRequests;
    // A copy, because `runId` may change to another run's while this lookup waits.
    const auto id = runId;
    locationLookup = LocationState::Loading;
    const auto isNeeded = [&] { return request == locationRequests && !IsClosed(); };
    const auto& source = hooks.Player;
    try {
        // Without a source for travel there is nothing to wait for, and the lookup counts as known
        // at once.
        if (source.Travel) {
            auto context = co_await source.Travel->CaptureTravelRunAsync(catalog->TruckId(), id, lifetime.Token());
            if (!isNeeded()) co_return;
            // A context for another run or truck is treated like a failed lookup, which the player
            // can retry.
            if (context.RunId != id || context.TruckId != catalog->TruckId())
                throw Platform::InvalidOperationException("Travel capture returned another run.");
            travel = std::make_shared<const Core::Domain::TravelRunContext>(std::move(context));
        }
        locationLookup = LocationState::Known;
    } catch (...) {
        // An outdated lookup must not mark a newer one as failed, and a cancellation by Close() is
        // not worth logging.
        if (!isNeeded()) co_return;
        Platform::LogFailure("travel", std::current_exception());
        locationLookup = LocationState::Failed;
    }
}

// Run earnings

void TruckCareer::Settle(const Core::Domain::RunSettlement& earned) {
    // Ignores calls while the run is being saved or after it has been saved.
    if (settlement != SettlementState::Open && settlement != SettlementState::Unsaved) return;
    settlement = SettlementState::Saving;
    Platform::Forget(SettleAsync(earned), "settlement");
}

Task<> TruckCareer::SettleAsync(Core::Domain::RunSettlement earned) {
    bool saved = false;
    try {
        // The run id stays the same in all attempts. A stale answer brings the current progress
        // and wallet, whose revisions the next attempt then sends.
        for (int attempt = 0; attempt < Attempts && !saved; ++attempt) {
            auto commit = co_await hooks.Player.Ledger->ApplySettlementAsync(runId, progress.ProgressRevision,
                wallet.Revision, earned.Stars, earned.TotalCoins, travel ? std::optional(*travel) : std::nullopt);
            progress = std::move(commit.Progress);
            wallet = std::move(commit.Ledger);
            saved = commit.Status != SaveCommitStatus::StaleExpectedRevision;
        }
    } catch (...) {
        Platform::LogFailure("settlement", std::current_exception());
        Tell("globalPages.progressNotSaved");
    }
    // Set before `settlement` becomes Saved, so that the screen never sees a saved run without
    // knowing that an ad is still to come.
    adRunning = saved && hooks.BeforeSettlementAdAsync && !IsClosed();
    // While the run is unsaved, the settlement page has a button to try again.
    settlement = saved ? SettlementState::Saved : SettlementState::Unsaved;
    if (adRunning) co_await ShowAdAsync();
    adRunning = false;
}

Task<> TruckCareer::ShowAdAsync() {
    // Ends at the time limit or when the career is closed, whichever comes first.
    const Platform::CancellationSource limit({lifetime.Token()});
    limit.CancelAfter(LongestAd);
    try {
        co_await Platform::WithCancellation(hooks.BeforeSettlementAdAsync(runId, limit.Token()), limit.Token());
    } catch (const Platform::OperationCanceledException&) {
        // The ad took too long, or the player has left the truck.
    } catch (...) {
        Platform::LogFailure("ad before settlement", std::current_exception());
    }
}

void TruckCareer::RequestReward() {
    // Extra coins need a saved run, and a run is rewarded once at most.
    if (settlement != SettlementState::Saved || rewarded || rewardRunning) return;
    rewardRunning = true;
    Platform::Forget(RewardAsync(runId), "rewarded ad");
}

Task<> TruckCareer::RewardAsync(std::string paidRunId) {
    // The callback holds only a weak pointer: it may be called late and must not keep the career
    // alive.
    const auto takeReward = [career = weak_from_this(), paidRunId](const WalletSnapshot& latest) {
        if (const auto self = career.lock()) self->TakeReward(paidRunId, latest);
    };
    bool isPaid = false;
    try {
        isPaid = co_await hooks.PlaySettlementRewardedAsync(paidRunId, takeReward);
    } catch (...) {
        Platform::LogFailure("rewarded ad", std::current_exception());
    }
    // BeginRun() has reset the flags for the new run, so this old task must leave them alone.
    if (paidRunId != runId) co_return;  // the player has begun another run
    rewardRunning = false;
    // The callback may already have delivered the coins even though the result is false. Then
    // there is nothing to complain about.
    if (!isPaid && !rewarded) Tell("settlement.rewarded.unavailable");
}

void TruckCareer::TakeReward(const std::string& paidRunId, const WalletSnapshot& latest) {
    // The balance is taken before the run is checked, because the coins belong to the player
    // whichever run is current.
    TakeNewer(latest);
    if (paidRunId != runId || rewarded) return;  // the player may have begun another run meanwhile
    rewarded = true;
    if (Rewarded) Rewarded();
}

// Shop

bool TruckCareer::Purchase(const std::string& itemId) {
    if (IsSaving()) return false;
    const auto state = TruckShopPolicy::GetItemState(
        catalog->RequirePurchase(itemId), Progress().TruckLevel, Wallet().PurchasedItemIds);
    if (state != TruckShopItemState::Available) return false;
    // Set before the task starts, so that a second call is refused from this moment.
    purchasing = true;
    Platform::Forget(PurchaseAsync(itemId), "purchase");
    return true;
}

Task<> TruckCareer::PurchaseAsync(std::string itemId) {
    auto& ledger = *hooks.Player.Ledger;
    const auto before = wallet.PurchasedItemIds.size();
    // Only a repeat for the same item keeps the operation id. Another item replaces the pending
    // purchase and gets a fresh id, such as "truck2.shop.d3." followed by a new GUID.
    if (!pending || pending->ItemId != itemId)
        pending = {itemId, catalog->TruckId() + ".shop." + itemId + "." + Platform::NewGuid()};

    std::optional<TruckPurchaseCommit> answer;
    try {
        for (int attempt = 0; attempt < Attempts; ++attempt) {
            answer = co_await ledger.PurchaseAsync(
                pending->OperationId, wallet.Revision, itemId, catalog->Fingerprint(), {});
            // The snapshot is taken even if the purchase was refused, since it holds the revision
            // for the next attempt.
            wallet = answer->Snapshot;
            if (answer->Status != SaveCommitStatus::StaleExpectedRevision) break;
        }
        // The ledger has answered, so the result is known and a later purchase needs a new
        // operation id.
        pending.reset();
    } catch (...) {
        Platform::LogFailure("purchase", std::current_exception());
        // An earlier attempt may have left a stale answer here, which must not pass for the result
        // of the failed one.
        answer.reset();
    }
    bool isResultUnknown = !answer;
    if (isResultUnknown) {
        // The purchase may have been saved before the failure: the wallet shows whether it was.
        try {
            wallet = co_await ledger.LoadAsync({});
            isResultUnknown = false;
            // If the item is not in the wallet, the operation id is kept for the next try.
            if (Owns(itemId)) pending.reset();
        } catch (...) {
            Platform::LogFailure("purchase", std::current_exception());
        }
    }

    // Must come before the callbacks and messages, so that they find the career ready for another
    // purchase.
    purchasing = false;
    if (Owns(itemId)) {
        // If the player had already bought the item on another computer, this purchase has cost nothing.
        const bool isPaid = !answer || answer->Outcome != TruckPurchaseOutcome::AlreadyPurchased;
        // Buying a fourth item reports 3 and 4. After a failure with no answer, an item found in
        // the wallet counts as paid.
        if (isPaid && Purchased) Purchased(before, wallet.PurchasedItemIds.size());
        co_return;
    }
    if (Refused) Refused();
    if (!answer) {
        // The text depends on whether the wallet could be reloaded: if not, it is still open
        // whether the purchase was saved.
        Tell(isResultUnknown ? "truck2.runtime.retry-purchase" : "trucks.purchase-retry");
    } else if (answer->Outcome == TruckPurchaseOutcome::InsufficientFunds) {
        Tell(CurrencyPurchasePresentation::TextKey(catalog->RequirePurchase(itemId).Currency));
    } else {
        // Covers the remaining answers, including a revision that was still stale after the last
        // attempt.
        Tell("trucks.wallet-changed");
    }
}

bool TruckCareer::Owns(const std::string& itemId) const {
    return std::ranges::find(wallet.PurchasedItemIds, itemId) != wallet.PurchasedItemIds.end();
}

void TruckCareer::Tell(std::string_view textKey) const {
    // Tasks may finish after the player has left, and their messages are then dropped.
    if (hooks.ShowMessage && !IsClosed()) hooks.ShowMessage(std::string(textKey));
}

}  // namespace Pelmora::Presentation
