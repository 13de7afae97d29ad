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

// The two ads after a run. Before the settlement page, an interstitial may appear; the ad policy decides that. On the
// settlement page, the player can watch a rewarded ad to earn coins.
//
// This object lives as long as the player is loaded, so that a late reward is still paid.
class PostGameAdsCoordinator : public std::enable_shared_from_this<PostGameAdsCoordinator> {
public:
    using RewardPaid = Presentation::TruckScreenHooks::RewardPaid;

    // `days` tells the server's date, so that rewarded ads count for the daily tasks. If it is null, they do not count.
    PostGameAdsCoordinator(std::shared_ptr<Ledger::EconomyLedger> ledger, std::shared_ptr<FullscreenAds> ads,
        std::shared_ptr<Core::Application::IDailyRewardDaySource> days = nullptr);

    // Shows an interstitial if the ad policy wants one. Ends when the settlement page may be shown.
    Platform::Task<> BeforeSettlementAsync(std::string settlementId, Platform::CancellationToken token);
    // Shows a rewarded ad. Calls `paid` after it, when the reward is saved. Returns false if no reward is saved yet.
    Platform::Task<bool> RequestRewardedAsync(std::string truckId, std::string settlementId, RewardPaid paid);

    // Whether a reward is being saved.
    bool IsSaving() const { return crediting.IsTaken(); }
    // Returns the ledger's revision after the latest reward, once; 0 if no reward was paid since the last call.
    std::int64_t TakePaidRevision() { return std::exchange(paidRevision, 0); }

    // The pause before a new attempt to save a reward.
    std::chrono::milliseconds RetryDelay = std::chrono::seconds(5);

private:
    struct Reward {
        Core::Application::VerifiedPostGameRewardProof Proof;
        RewardPaid Paid;
        Platform::Task<> PlayerIsBack;  // ends when the player has closed the ad
    };

    // Asks the ledger whether the ad policy wants an ad after this run. If so, the save records that it is due.
    Platform::Task<bool> ReserveAsync(
        std::string decisionId, std::string settlementId, Platform::CancellationToken token);
    Platform::Task<> ShowInterstitialAsync(std::string decisionId, Platform::CancellationToken token);

    // Saves an earned reward. If that fails, returns false and tries again in the background.
    Platform::Task<bool> PayAsync(Reward reward);
    // Tries to save the reward until it succeeds or the coordinator is destroyed.
    static Platform::Task<> RetryAsync(std::weak_ptr<PostGameAdsCoordinator> coordinator, std::string settlementId);
    Platform::Task<bool> CreditAsync(std::string settlementId);

    const std::shared_ptr<Ledger::EconomyLedger> ledger;
    const std::shared_ptr<FullscreenAds> ads;
    std::shared_ptr<Core::Application::DailyRewardSourceCapture> days;

    Platform::AsyncLock interstitials, crediting;
    std::set<std::string> playing;  // ids (settlementId) of the finished runs whose rewarded ad is open now
    std::map<std::string, Reward> earned;  // rewards that are not saved yet, by settlement id
    std::int64_t paidRevision = 0;
};

}  // namespace Pelmora::Bootstrap
