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

// The ads after a run, for every truck: one between the saved run and its settlement when the policy says so, and one
// that the player may choose, which pays. What becomes of them is kept in the ledger.
//
// It lives with the player, so a reward is paid whenever it comes, and tried again until the save has it.
class PostGameAdsCoordinator : public std::enable_shared_from_this<PostGameAdsCoordinator> {
public:
    using RewardPaid = Presentation::TruckScreenHooks::RewardPaid;

    // With trusted days, a reward counts for the daily tasks of the day on which it was earned.
    PostGameAdsCoordinator(std::shared_ptr<Ledger::EconomyLedger> ledger, std::shared_ptr<FullscreenAds> ads,
        std::shared_ptr<Core::Application::IDailyRewardDaySource> days = nullptr);

    // Ends when the settlement may be shown.
    Platform::Task<> BeforeSettlementAsync(std::string settlementId, Platform::CancellationToken token);
    // Whether the player has the reward. If not, `paid` may still be called later.
    Platform::Task<bool> RequestRewardedAsync(std::string truckId, std::string settlementId, RewardPaid paid);

    // Whether a reward is on its way to the save.
    bool IsSaving() const { return crediting.IsTaken(); }
    // The newest revision of the ledger that a reward has made; once.
    std::int64_t TakePaidRevision() { return std::exchange(paidRevision, 0); }

    // How long a reward that could not be saved waits for the next try.
    std::chrono::milliseconds RetryDelay = std::chrono::seconds(5);

private:
    struct Reward {
        Core::Application::VerifiedPostGameRewardProof Proof;
        RewardPaid Paid;
        Platform::Task<> PlayerIsBack;  // from the ad; nobody hears of coins behind it
    };

    Platform::Task<bool> ReserveAsync(
        std::string decisionId, std::string settlementId, Platform::CancellationToken token);
    Platform::Task<> ShowInterstitialAsync(std::string decisionId, Platform::CancellationToken token);

    Platform::Task<bool> TakeAsync(Reward reward);
    // Goes on only while others keep the coordinator.
    static Platform::Task<> RetryAsync(std::weak_ptr<PostGameAdsCoordinator> coordinator, std::string settlementId);
    Platform::Task<bool> CreditAsync(std::string settlementId);

    const std::shared_ptr<Ledger::EconomyLedger> ledger;
    const std::shared_ptr<FullscreenAds> ads;
    std::shared_ptr<Core::Application::DailyRewardSourceCapture> days;

    Platform::AsyncLock interstitials, crediting;
    std::set<std::string> playing;  // settlements whose rewarded ad runs
    std::map<std::string, Reward> earned;  // by settlement: not in the save yet
    std::int64_t paidRevision = 0;
};

}  // namespace Pelmora::Bootstrap
