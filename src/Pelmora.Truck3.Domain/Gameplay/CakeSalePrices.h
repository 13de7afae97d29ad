#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Truck3.Domain/Gameplay/CakeOrder.h"

namespace Pelmora::Truck3::Domain {

// How far each topping has been raised: -1 while it is locked, then 0 and 1.
using CakeAddonTiers = std::array<std::int32_t, 3>;

// What the parts of a cake and its drink sell for, in half coins.
class CakeSalePrices {
public:
    static constexpr std::size_t ContributionCount = 14;
    static constexpr std::int32_t MaximumHalfCoins = 198;
    static constexpr std::string_view UnitVersion = "half-coin.v1";

    // Vanilla cake, chocolate cake, cream, each topping plain and raised, plain cup, two drink add-ons, better cups.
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
