#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Truck3.Domain/Gameplay/CakeOrder.h"

namespace Pelmora::Truck3::Domain {

// The upgrade tier of each topping: 0 or 1, or -1 while the topping is locked.
using CakeAddonTiers = std::array<std::int32_t, 3>;

// The sale prices of the parts of a cake and of a hot chocolate, in half coins.
class CakeSalePrices {
public:
    static constexpr std::size_t ContributionCount = 14;
    static constexpr std::int32_t MaximumHalfCoins = 198;
    static constexpr std::string_view UnitVersion = "half-coin.v1";

    // The prices in half coins, in this order: vanilla cake, chocolate cake, cream; two tiers of each of the three
    // toppings; the first cup, both add-ons of the drink, the second cup, the third cup.
    explicit CakeSalePrices(std::vector<std::int32_t> contributionHalfUnits);
    static const CakeSalePrices& ProductionDefaults();

    std::int32_t CakePriceHalfUnits(const CakeRecipe& recipe, const CakeAddonTiers& tiers) const;
    std::int32_t DrinkPriceHalfUnits(ChocolateAddons addons, std::int32_t cupTier) const;

    const std::vector<std::int32_t>& ContributionHalfUnits() const { return contributions; }
    std::string Canonical() const;

private:
    std::vector<std::int32_t> contributions;
};

}  // namespace Pelmora::Truck3::Domain
