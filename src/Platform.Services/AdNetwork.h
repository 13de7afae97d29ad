#pragma once

#include <memory>
#include <set>
#include <string>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// The network that would sell ads, if anybody had any. It has the game's own cards instead, decides whether one may be
// shown, and how that ends.
class AdNetwork {
public:
    // The course of one showing.
    struct Showing {
        bool IsDisplayed = true;
        bool IsRewarded = true;
        std::int64_t RewardDelayMilliseconds = 0;  // after the player is back
        bool Closes = true;
    };

    explicit AdNetwork(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // The names of the switches that are on.
    Task<std::set<std::string, std::less<>>> FetchSwitchesAsync() const;
    // Fails when there is no ad.
    Task<Showing> LoadAsync() const;

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
