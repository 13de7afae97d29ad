#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Bootstrap/Ads/AdPermission.h"
#include "Pelmora.Core.Domain/Ads/InterstitialRecords.h"
#include "Platform.Base/Tasks/AsyncLock.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Bootstrap {

// A full-screen ad. It may report events to its listener in any order, even long after the ad is closed.
class IFullscreenAd {
public:
    struct Listener {
        std::function<void()> Loaded, Displayed, Rewarded, Closed, Failed;
    };

    virtual ~IFullscreenAd() = default;
    virtual void Load(Listener listener) = 0;
    virtual void Show() = 0;
    // Closes the ad if it is still on the screen. Even after that, the ad may report that the player has earned the
    // reward.
    virtual void Hide() = 0;
};

// Shows full-screen ads, one at a time. An ad that the player asked for may take 15 seconds to load, any other ad only
// 1 second.
class FullscreenAds final : public std::enable_shared_from_this<FullscreenAds> {
public:
    struct Network {
        std::function<bool(AdFormat)> MayShow;
        std::function<std::unique_ptr<IFullscreenAd>(AdFormat)> Create;
        std::function<Platform::Task<>(std::chrono::milliseconds)> Wait = Platform::MainQueue::Delay;
    };
    // `Displayed` is called when the ad appears, `Rewarded` when the player has earned the reward. That may be long
    // after the ad is closed.
    struct Events {
        std::function<void()> Displayed = {}, Rewarded = {};
    };

    explicit FullscreenAds(Network network) : network(std::move(network)) {}

    bool CanShow(AdFormat format) const { return !screen.IsTaken() && network.MayShow(format); }
    // Shows an ad. Ends when the ad is closed or has failed.
    Platform::Task<Core::Domain::InterstitialOutcome> ShowAsync(
        AdFormat format, Events events, Platform::CancellationToken token = {});

private:
    struct Showing;

    IFullscreenAd::Listener Follow(AdFormat format, const std::shared_ptr<Showing>& showing);

    const Network network;
    Platform::AsyncLock screen;
    std::vector<std::shared_ptr<Showing>> unrewarded;  // ads that are over but may still pay a reward
};

}  // namespace Pelmora::Bootstrap
