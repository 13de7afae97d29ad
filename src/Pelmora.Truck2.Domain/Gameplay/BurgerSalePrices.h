#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Truck2.Domain/Gameplay/BurgerRecipe.h"

namespace Pelmora::Truck2::Domain {

// The upgrade tier of each topping: 0 or 1.
struct BurgerAddonTiers {
    std::int32_t Cheese = 0, Lettuce = 0, Tomato = 0;

    std::int32_t Of(BurgerAddon addon) const {
        return addon == BurgerAddon::Cheese ? Cheese : addon == BurgerAddon::Lettuce ? Lettuce : Tomato;
    }
    bool operator==(const BurgerAddonTiers&) const = default;
};

// The sale prices of fries and of each part of a burger, in coins.
class BurgerSalePrices {
public:
    static constexpr std::size_t ContributionCount = 12;
    static constexpr std::size_t LegacyContributionCount = 9;  // number of prices before toppings had upgrades
    static constexpr std::int32_t MaximumCoins = 99;

    // The prices are in this order: classic bun, upgraded classic bun, potato bun, patty, cheese, lettuce, tomato,
    // fries, upgraded fries; then upgraded cheese, lettuce and tomato, which legacy lists do not have.
    explicit BurgerSalePrices(std::vector<std::int32_t> contributions);
    static const BurgerSalePrices& ProductionDefaults();
    static const BurgerSalePrices& PreRebalanceDefaults();

    std::int32_t BurgerPrice(const BurgerRecipe& recipe, bool upgradedBun, const BurgerAddonTiers& tiers) const;
    std::int32_t FriesPrice(bool upgraded) const;

    const std::vector<std::int32_t>& Contributions() const { return contributions; }
    bool IsLegacy() const { return contributions.size() == LegacyContributionCount; }
    std::string Canonical() const;
    bool operator==(const BurgerSalePrices&) const = default;

private:
    std::vector<std::int32_t> contributions;
};

}  // namespace Pelmora::Truck2::Domain
