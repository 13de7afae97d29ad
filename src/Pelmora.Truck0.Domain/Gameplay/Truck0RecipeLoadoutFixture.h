#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Truck0.Domain/Gameplay/Truck0RamenRecipeFixture.h"

namespace Pelmora::Truck0::Domain {

struct Truck0PricedItemFixture {
    std::string ItemId;
    std::int32_t RevenueCoins;

    Truck0PricedItemFixture(std::string itemId, std::int32_t revenueCoins);
};

// The sale prices of all parts of a ramen that are unlocked in this run. A part without a price is locked.
class Truck0RecipeLoadoutFixture {
public:
    // Every ramen contains main0 (noodles) and main1 (broth).
    Truck0RecipeLoadoutFixture(std::int32_t main0RevenueCoins, std::int32_t main1RevenueCoins,
        const std::vector<Truck0PricedItemFixture>& bowls, const std::vector<Truck0PricedItemFixture>& sides,
        const std::vector<Truck0PricedItemFixture>& addons);

    bool IsBowlUnlocked(std::string_view id) const { return bowlPrices.contains(id); }
    bool IsSideUnlocked(std::string_view id) const { return sidePrices.contains(id); }
    bool IsAddonUnlocked(std::string_view id) const { return addonPrices.contains(id); }

    std::int32_t CalculateRevenue(const Truck0RamenRecipeFixture& recipe) const;
    const std::string& Canonical() const { return canonical; }

private:
    using Prices = std::map<std::string, std::int32_t, std::less<>>;

    std::int32_t main0;
    std::int32_t main1;
    Prices bowlPrices;
    Prices sidePrices;
    Prices addonPrices;
    std::string canonical;
};

}  // namespace Pelmora::Truck0::Domain
