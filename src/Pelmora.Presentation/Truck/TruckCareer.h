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

// The lasting side of playing a truck: the player's progress and wallet, where the present run takes place, and what is
// earned and bought. It saves one thing at a time. Work in flight outlives the screen, so that leaving loses nothing.
class TruckCareer : public std::enable_shared_from_this<TruckCareer> {
public:
    using Catalog = Core::Application::ITruckShopPurchaseCatalog;

    enum class PlaceState { Loading, Known, Failed };
    enum class SettlementState { Open, Saving, Unsaved, Saved };

    TruckCareer(std::shared_ptr<const Catalog> catalog, const TruckScreenHooks& hooks);

    // Told about purchases: how many items the player had before and has now.
    std::function<void(std::size_t before, std::size_t now)> Purchased;
    // Told that nothing was bought.
    std::function<void()> Refused;
    // Told when an ad has paid for the present run.
    std::function<void()> Rewarded;
    // The screen goes. What is being saved is saved; nobody hears of it any more.
    void Close();
    bool IsClosed() const { return lifetime.IsCancellationRequested(); }

    const Core::Application::TruckProgressState& Progress() const { return progress.State; }
    const Core::Application::TruckLedgerSnapshot& Wallet() const { return wallet; }
    // Takes over a change that the game's pages made; false while something is being saved: ask again later.
    bool TakeWallet(const Core::Application::WalletSnapshot& latest);

    // Takes over what the player did on another computer, unless something is being saved: that finds out by itself.
    void TakePlayer(const TruckPlayerSource& player);

    // A run begins, and its place is looked up. Its name, which no other run has, is in all that the save holds of it.
    // The task ends with the first answer.
    Platform::Task<> BeginRun(std::string_view name);
    void RetryPlace();
    PlaceState PlaceLookup() const { return placeLookup; }
    const std::shared_ptr<const Core::Domain::TravelRunContext>& Travel() const { return travel; }

    // Saves what the run earned, once. Asked again after a failure it tries again with the same id.
    void Settle(const Core::Domain::RunSettlement& earned);
    SettlementState Settlement() const { return settlement; }
    // An ad stands between the saved run and its settlement.
    bool IsAdRunning() const { return adRunning; }
    // Shows the ad that pays. The reward counts whenever it comes.
    void RequestReward();
    bool IsRewardRunning() const { return rewardRunning; }
    bool IsRewarded() const { return rewarded; }

    // Buys an item that is for sale; false when it is not, or when something else is being saved.
    bool Purchase(const std::string& itemId);

    bool IsSaving() const { return settlement == SettlementState::Saving || purchasing; }

private:
    Platform::Task<> FindPlaceAsync();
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

    std::string runId;  // also the id of its settlement
    PlaceState placeLookup = PlaceState::Loading;
    std::shared_ptr<const Core::Domain::TravelRunContext> travel;
    int placeRequests = 0;  // only the newest may answer
    SettlementState settlement = SettlementState::Open;
    bool adRunning = false, rewardRunning = false, rewarded = false;

    // A purchase whose answer was lost is repeated under its own id.
    struct PendingPurchase {
        std::string ItemId, OperationId;
    };
    std::optional<PendingPurchase> pending;
    bool purchasing = false;
};

}  // namespace Pelmora::Presentation
