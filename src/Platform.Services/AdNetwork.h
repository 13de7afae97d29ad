#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// The ids by which the ad network knows the game and its three ad formats.
struct AdUnits {
    std::string AppKey, Rewarded, Interstitial, PauseBanner;
};

// Replaces an ad network: instead of ads, the game shows cards of its own. This class decides when it may show one, and
// whether the player gets a reward.
class AdNetwork {
public:
    // Which ads the game may show now.
    struct Terms {
        std::set<std::string, std::less<>> Switches = {};  // the allowed kinds of ads: "ads_rewarded_enabled" …
        std::optional<bool> WantsAds = true;  // the player's choice for or against ads; none: ask first
    };
    // The course of a loaded ad: whether it appears, brings a reward and closes.
    struct Showing {
        bool IsDisplayed = true;
        bool IsRewarded = true;
        std::int64_t RewardDelayMilliseconds = 0;  // time between the end of the ad and the reward
        bool Closes = true;
    };

    AdNetwork(std::shared_ptr<ServiceStore> store, AdUnits units) : Units(std::move(units)), store(std::move(store)) {}

    AdUnits Units;

    Task<Terms> FetchTermsAsync() const;
    // Stores whether the player of this device wants ads.
    Task<> SaveConsentAsync(bool wantsAds) const;
    // Loads an ad. `unit` is the id of a kind of ad, from Units. Throws a ServiceException if there is no such ad now.
    Task<Showing> LoadAsync(std::string unit) const;

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
