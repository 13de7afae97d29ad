/*
 * Computes what burgers and fries sell for from one flat list of coins, read by fixed positions.
 * The length of the list is also its version: nine prices have no topping upgrades, twelve have
 * them. Pricing and the canonical text both depend on that length.
 */
#include "Pelmora.Truck2.Domain/Gameplay/BurgerSalePrices.h"

#include <utility>

#include "Pelmora.Core.Domain/Gameplay/OrderElementSalePriceTable.h"

namespace Pelmora::Truck2::Domain {

namespace {

// Positions in the list of prices.
constexpr std::size_t ClassicBun = 0, UpgradedClassicBun = 1, PotatoBun = 2, Patty = 3, FirstTopping = 4, Fries = 7,
                      UpgradedFries = 8, FirstUpgradedTopping = 9;

}  // namespace

BurgerSalePrices::BurgerSalePrices(std::vector<std::int32_t> prices) : contributions(std::move(prices)) {
    // The checks read the member, because the move has already taken the contents of `prices`.
    if (contributions.size() != ContributionCount && !IsLegacy())
        throw Platform::ArgumentException(
            "Burger requires twelve contributions, or an explicit historical nine-value override.", "contributions");
    for (const auto coins : contributions)
        Core::Domain::OrderElementSalePriceTable::RequirePrice(coins, MaximumCoins, "contributions");
}

const BurgerSalePrices& BurgerSalePrices::ProductionDefaults() {
    static const BurgerSalePrices prices({1, 2, 2, 1, 1, 1, 1, 2, 3, 2, 2, 2});
    return prices;
}

const BurgerSalePrices& BurgerSalePrices::PreRebalanceDefaults() {
    static const BurgerSalePrices prices({0, 1, 1, 2, 1, 1, 1, 1, 2});
    return prices;
}

// Adds up the bun, the patty and each topping. With the production prices, a potato bun with
// upgraded cheese and plain tomato costs 2 + 1 + 2 + 1 = 6 coins.
std::int32_t BurgerSalePrices::BurgerPrice(
    const BurgerRecipe& recipe, bool upgradedBun, const BurgerAddonTiers& tiers) const {
    const bool isPotatoBun = recipe.Bun == 1;
    const auto bun = contributions[isPotatoBun ? PotatoBun : upgradedBun ? UpgradedClassicBun : ClassicBun];
    auto coins = bun + contributions[Patty];
    std::size_t topping = 0;
    for (const auto& addon : EnumMembers(BurgerAddon{})) {
        // A list of nine prices ends at position 8, so the test for a legacy list keeps the index
        // inside it.
        const bool isUpgraded = tiers.Of(addon.Value) > 0 && !IsLegacy();
        const auto firstPrice = isUpgraded ? FirstUpgradedTopping : FirstTopping;
        if (recipe.Addons.Has(addon.Value)) coins += contributions[firstPrice + topping];
        // Toppings that the burger lacks count too, so that tomato is always at offset 2.
        ++topping;
    }
    return coins;
}

std::int32_t BurgerSalePrices::FriesPrice(bool upgraded) const {
    return contributions[upgraded ? UpgradedFries : Fries];
}

// The old default list gives "burger-sale-prices.v1|0|1|1|2|1|1|1|1|2".
std::string BurgerSalePrices::Canonical() const {
    std::string text = IsLegacy() ? "burger-sale-prices.v1" : "burger-sale-prices.v2";
    for (const auto coins : contributions) text += "|" + std::to_string(coins);
    return text;
}

}  // namespace Pelmora::Truck2::Domain
