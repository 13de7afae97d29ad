/*
 * Adds up the price of a cake or a drink from one flat list of half-coin amounts. The constructor
 * checks the length and every amount, so the price methods can index the list without further
 * checks. CakeLoadout includes the text from Canonical in its own, so a changed price changes the
 * identity of a run.
 */
#include "Pelmora.Truck3.Domain/Gameplay/CakeSalePrices.h"

#include <utility>

#include "Pelmora.Core.Domain/Gameplay/OrderElementSalePriceTable.h"

namespace Pelmora::Truck3::Domain {

namespace {

// Positions in the list of prices.
constexpr std::size_t Cream = 2, FirstTopping = 3, FirstDrinkAddon = 10, Cups[] = {9, 12, 13};

}  // namespace

CakeSalePrices::CakeSalePrices(std::vector<std::int32_t> prices) : contributions(std::move(prices)) {
    if (contributions.size() != ContributionCount)
        throw Platform::ArgumentException("Cake needs fourteen half-coin sale contributions.", "contributionHalfUnits");
    for (const auto price : contributions)
        Core::Domain::OrderElementSalePriceTable::RequirePrice(price, MaximumHalfCoins, "contributionHalfUnits");
}

const CakeSalePrices& CakeSalePrices::ProductionDefaults() {
    static const CakeSalePrices prices({6, 6, 0, 2, 4, 2, 4, 4, 6, 4, 2, 2, 5, 6});
    return prices;
}

std::int32_t CakeSalePrices::CakePriceHalfUnits(const CakeRecipe& recipe, const CakeAddonTiers& tiers) const {
    const auto cake = contributions[static_cast<std::size_t>(recipe.Flavor)] + contributions[Cream];
    if (recipe.Addon < 0) return cake;
    const auto addon = static_cast<std::size_t>(recipe.Addon);
    // A locked topping has tier -1, which would otherwise select the entry before its pair.
    const auto tier = Platform::RequireRange(tiers[addon], 0, 1, "tiers");
    // Each topping has two neighboring entries. Topping 2 at tier 1 is at 3 + 4 + 1 = 8, so a
    // default vanilla cake costs 6 + 0 + 6 = 12 half coins.
    return cake + contributions[FirstTopping + 2 * addon + static_cast<std::size_t>(tier)];
}

std::int32_t CakeSalePrices::DrinkPriceHalfUnits(ChocolateAddons addons, std::int32_t cupTier) const {
    // The cups are not adjacent in the list, hence the lookup in Cups.
    auto price = contributions[Cups[Platform::RequireRange(cupTier, 0, 2, "cupTier")]];
    if (addons.Has(ChocolateAddon::Addon0)) price += contributions[FirstDrinkAddon];
    if (addons.Has(ChocolateAddon::Addon1)) price += contributions[FirstDrinkAddon + 1];
    return price;
}

std::string CakeSalePrices::Canonical() const {
    std::string text = "cake-sale-prices.v2|" + std::string(UnitVersion);
    for (const auto price : contributions) text += "|" + std::to_string(price);
    return text;
}

}  // namespace Pelmora::Truck3::Domain
