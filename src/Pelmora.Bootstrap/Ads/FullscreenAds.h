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

// Shows one ad at a time and turns what the network says about it into one answer, within a limited time: one that the
// player has not asked for comes at once or not at all.
class FullscreenAds final : public std::enable_shared_from_this<FullscreenAds> {
public:
    struct Network {
        std::function<bool(AdFormat)> MayShow;
        std::function<std::unique_ptr<IFullscreenAd>(AdFormat)> Create;
        std::function<Platform::Task<>(std::chrono::milliseconds)> Wait = Platform::MainQueue::Delay;
    };
    // What happens to an ad. The player may earn its reward long after it is over.
    struct Events {
        std::function<void()> Displayed = {}, Rewarded = {};
    };

    explicit FullscreenAds(Network network) : network(std::move(network)) {}

    bool CanShow(AdFormat format) const { return !screen.IsTaken() && network.MayShow(format); }
    // Ends when the player is back.
    Platform::Task<Core::Domain::InterstitialOutcome> ShowAsync(
        AdFormat format, Events events, Platform::CancellationToken token = {});

private:
    struct Showing;

    IFullscreenAd::Listener Follow(AdFormat format, const std::shared_ptr<Showing>& showing);

    const Network network;
    Platform::AsyncLock screen;
    std::vector<std::shared_ptr<Showing>> unrewarded;  // over, but the reward may still come
};

}  // namespace Pelmora::Bootstrap
