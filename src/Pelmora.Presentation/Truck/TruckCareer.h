#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Domain/Gameplay/RunSettlement.h"
#include "Pelmora.Presentation/Truck/TruckScreenHooks.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Presentation {

// Saves what the player earns and buys in a truck, and finds out the location of each run. Saving continues even if the
// player leaves the truck's screen.
class TruckCareer : public std::enable_shared_from_this<TruckCareer> {
public:
    using Catalog = Core::Application::ITruckShopPurchaseCatalog;

    enum class LocationState { Loading, Known, Failed };
    enum class SettlementState { Open, Saving, Unsaved, Saved };

    TruckCareer(std::shared_ptr<const Catalog> catalog, const TruckScreenHooks& hooks);

    // Called after a purchase, with the number of items that the player owned before and owns now.
    std::function<void(std::size_t before, std::size_t now)> Purchased;
    // Called when a purchase fails after Purchase() has returned true.
    std::function<void()> Refused;
    // Called when an ad has paid coins for the current run.
    std::function<void()> Rewarded;
    // The truck's screen must call this when it is destroyed. Saving continues, but Purchased, Refused and Rewarded are
    // no longer called.
    void Close();
    bool IsClosed() const { return lifetime.IsCancellationRequested(); }

    const Core::Application::TruckProgressState& Progress() const { return progress.State; }
    const Core::Application::TruckLedgerSnapshot& Wallet() const { return wallet; }
    // Updates coins and gems after a change on one of the game's pages. Returns false while something is being saved:
    // the caller must try again later.
    bool TakeWallet(const Core::Application::WalletSnapshot& latest);

    // Takes progress and wallet from a newer save, made on another computer. Does nothing while something is being
    // saved, because saving loads the newer state, too.
    void TakePlayer(const TruckPlayerSource& player);

    // Starts a run and looks up its location. The task ends when the lookup has succeeded or failed. `name` must be
    // unique, because it becomes a part of the run's id.
    Platform::Task<> BeginRun(std::string_view name);
    void RetryLocation();
    LocationState LocationLookup() const { return locationLookup; }
    const std::shared_ptr<const Core::Domain::TravelRunContext>& Travel() const { return travel; }

    // Saves the earnings of the run. After a failure, call this again: the run is paid only once.
    void Settle(const Core::Domain::RunSettlement& earned);
    SettlementState Settlement() const { return settlement; }
    // Whether an ad is being shown after the run, before the page with the result opens.
    bool IsAdRunning() const { return adRunning; }
    // Shows an ad that pays extra coins for the run.
    void RequestReward();
    bool IsRewardRunning() const { return rewardRunning; }
    bool IsRewarded() const { return rewarded; }

    // Starts to buy an item. Returns false if the item is not for sale or something else is being saved.
    bool Purchase(const std::string& itemId);

    bool IsSaving() const { return settlement == SettlementState::Saving || purchasing; }

private:
    Platform::Task<> FindLocationAsync();
    Platform::Task<> SettleAsync(Core::Domain::RunSettlement earned);
    Platform::Task<> ShowAdAsync();
    Platform::Task<> PurchaseAsync(std::string itemId);
    Platform::Task<> RewardAsync(std::string paidRunId);
    void TakeReward(const std::string& paidRunId, const Core::Application::WalletSnapshot& latest);

    void Tell(std::string_view textKey) const;
    bool Owns(const std::string& itemId) const;
    void TakeNewer(const Core::Application::WalletSnapshot& latest);

    const std::shared_ptr<const Catalog> catalog;
    TruckScreenHooks hooks;
    Platform::CancellationSource lifetime;

    Core::Application::TruckProgressSnapshot progress;
    Core::Application::TruckLedgerSnapshot wallet;

    std::string runId;  // id of the current run; also the operation id with which the run is saved
    LocationState locationLookup = LocationState::Loading;
    std::shared_ptr<const Core::Domain::TravelRunContext> travel;
    int locationRequests = 0;  // number of lookups so far; answers to older lookups are ignored
    SettlementState settlement = SettlementState::Open;
    bool adRunning = false, rewardRunning = false, rewarded = false;

    // A purchase whose result is unknown. Buying the item again reuses its operation id, so the player pays only once.
    struct PendingPurchase {
        std::string ItemId, OperationId;
    };
    std::optional<PendingPurchase> pending;
    bool purchasing = false;
};

}  // namespace Pelmora::Presentation
