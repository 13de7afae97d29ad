#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Platform.Base/Tasks/MainQueue.h"

#include "Pelmora.Bootstrap/Ads/AdPermission.h"
#include "Pelmora.Bootstrap/Ads/PostGameAdsCoordinator.h"

namespace Pelmora::Bootstrap {

// An ad of the network. It may tell its listener anything, in any order, also long after it should.
class IFullscreenAd {
public:
    struct Listener {
        std::function<void()> Loaded, Displayed, Rewarded, Closed, Failed;
    };

    virtual ~IFullscreenAd() = default;
    virtual void Load(Listener listener) = 0;
    virtual void Show() = 0;
    // Leaves the screen if it is still there. A reward may come all the same.
    virtual void Hide() = 0;
};

// Shows one ad at a time and turns what the network says about it into one answer, within a limited time. Until the ad
// covers the screen the player sees that something is being waited for.
class FullscreenAds final : public IPostGameAdTransport, public std::enable_shared_from_this<FullscreenAds> {
public:
    struct Network {
        std::function<bool(AdFormat)> MayShow;
        std::function<std::unique_ptr<IFullscreenAd>(AdFormat)> Create;
        std::function<Platform::Task<>(std::chrono::milliseconds)> Wait = Platform::MainQueue::Delay;
    };

    explicit FullscreenAds(Network network) : network(std::move(network)) {}

    bool CanRequestRewarded() const override { return CanShow(AdFormat::Rewarded); }
    bool CanRequestInterstitial() const override { return CanShow(AdFormat::Interstitial); }
    Platform::Task<Core::Domain::InterstitialOutcome> ShowRewardedAsync(
        std::string operationId, std::function<void()> rewarded) override;
    Platform::Task<Core::Domain::InterstitialOutcome> ShowInterstitialAsync(
        std::string decisionId, std::function<void()> displayed, Platform::CancellationToken token) override;

private:
    struct Showing;

    bool CanShow(AdFormat format) const { return !isShowing && network.MayShow(format); }
    IFullscreenAd::Listener Follow(AdFormat format, const std::shared_ptr<Showing>& showing);
    static Platform::Task<Core::Domain::InterstitialOutcome> ShowAsync(std::shared_ptr<FullscreenAds> self,
        AdFormat format, std::shared_ptr<Showing> showing, Platform::CancellationToken token);

    const Network network;
    bool isShowing = false;
    std::vector<std::shared_ptr<Showing>> unrewarded;  // over, but the reward may still come
};

}  // namespace Pelmora::Bootstrap
