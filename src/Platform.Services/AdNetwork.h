#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// What the network calls a game and the places where it shows ads.
struct AdUnits {
    std::string AppKey, Rewarded, Interstitial, PauseBanner;
};

// The network that would sell ads, if anybody had any. It has the game's own cards instead, decides whether one may be
// shown, and how that ends.
class AdNetwork {
public:
    // What is allowed now.
    struct Terms {
        std::set<std::string, std::less<>> Switches = {};  // the names of those that are on
        std::optional<bool> WantsAds = true;  // the player of this device; none: who has to be asked first
    };
    // The course of one showing.
    struct Showing {
        bool IsDisplayed = true;
        bool IsRewarded = true;
        std::int64_t RewardDelayMilliseconds = 0;  // after the player is back
        bool Closes = true;
    };

    AdNetwork(std::shared_ptr<ServiceStore> store, AdUnits units) : Units(std::move(units)), store(std::move(store)) {}

    AdUnits Units;

    Task<Terms> FetchTermsAsync() const;
    // The player of this device wants ads, or none. The answer holds until the next one.
    Task<> SaveConsentAsync(bool wantsAds) const;
    // Fails when there is no ad for the unit.
    Task<Showing> LoadAsync(std::string unit) const;

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
