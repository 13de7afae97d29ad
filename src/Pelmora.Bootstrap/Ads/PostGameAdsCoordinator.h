#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "Pelmora.Bootstrap/Ads/FullscreenAds.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Presentation/Truck/TruckScreenHooks.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Bootstrap {

// The two ads after a run, for every truck. Before the settlement page there may be an interstitial, as the ad policy
// decides. On that page the player may watch a rewarded ad, which pays coins. The ledger records both.
//
// This object lives as long as the player is loaded. So a late reward is still paid, and saving it is retried until it
// succeeds.
class PostGameAdsCoordinator : public std::enable_shared_from_this<PostGameAdsCoordinator> {
public:
    using RewardPaid = Presentation::TruckScreenHooks::RewardPaid;

    // `days` gives the server's date, so that a reward counts for the daily tasks of the day on which it was earned.
    // Without `days`, rewards count for no task.
    PostGameAdsCoordinator(std::shared_ptr<Ledger::EconomyLedger> ledger, std::shared_ptr<FullscreenAds> ads,
        std::shared_ptr<Core::Application::IDailyRewardDaySource> days = nullptr);

    // Shows an interstitial if the ad policy wants one. Ends when the settlement page may be shown.
    Platform::Task<> BeforeSettlementAsync(std::string settlementId, Platform::CancellationToken token);
    // Shows a rewarded ad, and calls `paid` when its reward is saved. False if that has not happened yet; it may still
    // happen later.
    Platform::Task<bool> RequestRewardedAsync(std::string truckId, std::string settlementId, RewardPaid paid);

    // Whether a reward is being saved.
    bool IsSaving() const { return crediting.IsTaken(); }
    // Returns the ledger's revision after the latest reward, once; 0 if no reward was paid since the last call.
    std::int64_t TakePaidRevision() { return std::exchange(paidRevision, 0); }

    // The pause before saving a reward is tried again.
    std::chrono::milliseconds RetryDelay = std::chrono::seconds(5);

private:
    struct Reward {
        Core::Application::VerifiedPostGameRewardProof Proof;
        RewardPaid Paid;
        Platform::Task<> PlayerIsBack;  // ends when the ad is closed; `Paid` is called then
    };

    // Asks the ledger whether the ad policy wants an ad after this run. If so, the save records that it is due.
    Platform::Task<bool> ReserveAsync(
        std::string decisionId, std::string settlementId, Platform::CancellationToken token);
    Platform::Task<> ShowInterstitialAsync(std::string decisionId, Platform::CancellationToken token);

    // Saves an earned reward. False if that failed: then it is tried again in the background.
    Platform::Task<bool> PayAsync(Reward reward);
    // Tries to save the reward until it succeeds or the coordinator is destroyed.
    static Platform::Task<> RetryAsync(std::weak_ptr<PostGameAdsCoordinator> coordinator, std::string settlementId);
    Platform::Task<bool> CreditAsync(std::string settlementId);

    const std::shared_ptr<Ledger::EconomyLedger> ledger;
    const std::shared_ptr<FullscreenAds> ads;
    std::shared_ptr<Core::Application::DailyRewardSourceCapture> days;

    Platform::AsyncLock interstitials, crediting;
    std::set<std::string> playing;  // ids of the settlements whose rewarded ad is running
    std::map<std::string, Reward> earned;  // rewards that are not saved yet, by settlement id
    std::int64_t paidRevision = 0;
};

}  // namespace Pelmora::Bootstrap
