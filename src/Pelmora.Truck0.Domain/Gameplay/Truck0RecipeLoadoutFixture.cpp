/*
 * Checks and stores the prices of the unlocked ramen parts, then uses them to price recipes. The
 * constructor turns each item list into a map from id to price and writes all prices into one
 * canonical text. CalculateRevenue looks up the parts of a recipe in these maps and refuses a
 * recipe with a part that has no price.
 */
#include "Pelmora.Truck0.Domain/Gameplay/Truck0RecipeLoadoutFixture.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Domain {

using Platform::ArgumentException;
using Platform::RequireAtLeast;

namespace {

using Prices = std::map<std::string, std::int32_t, std::less<>>;

// The predicate decides which ids the list may contain, so a side among the bowls is refused. An
// empty list gives an empty map, which means that all items of that kind are locked.
Prices CreatePrices(const std::vector<Truck0PricedItemFixture>& items, bool (*isKnown)(std::string_view)) {
    Prices prices;
    for (const auto& item : items) {
        if (!isKnown(item.ItemId))
            throw ArgumentException("Loadout contains an unknown item ID: " + item.ItemId, "values");
        // emplace leaves an existing entry alone and reports false, so a repeated id is an error
        // even if both prices are equal.
        if (!prices.emplace(item.ItemId, item.RevenueCoins).second)
            throw ArgumentException("Loadout item IDs must be unique.", "values");
    }
    return prices;
}

// The map iterates in id order, so the text does not depend on the order of the input. Example:
// side2 for 7 and side0 for 4 give "side0:4,side2:7".
std::string Capture(const Prices& prices) {
    std::string text;
    for (const auto& [id, coins] : prices) {
        if (!text.empty()) text += ',';
        text += id + ":" + std::to_string(coins);
    }
    return text;
}

// Throws with the caller's message if the id is missing. A price of 0 is valid and differs from a
// locked item.
std::int32_t RequirePrice(const Prices& prices, const std::string& id, const char* lockedMessage) {
    const auto price = prices.find(id);
    if (price == prices.end()) throw ArgumentException(lockedMessage, "recipe");
    return price->second;
}

}  // namespace

Truck0PricedItemFixture::Truck0PricedItemFixture(std::string itemId, std::int32_t revenueCoins)
    : ItemId(std::move(itemId)), RevenueCoins(revenueCoins) {
    if (Platform::IsBlank(ItemId)) throw ArgumentException("A priced item ID is required.", "itemId");
    RequireAtLeast(revenueCoins, 0, "revenueCoins");
}

Truck0RecipeLoadoutFixture::Truck0RecipeLoadoutFixture(std::int32_t main0RevenueCoins, std::int32_t main1RevenueCoins,
    const std::vector<Truck0PricedItemFixture>& bowls, const std::vector<Truck0PricedItemFixture>& sides,
    const std::vector<Truck0PricedItemFixture>& addons)
    : main0(main0RevenueCoins), main1(main1RevenueCoins) {
    RequireAtLeast(main0, 0, "main0RevenueCoins");
    RequireAtLeast(main1, 0, "main1RevenueCoins");
    // Every recipe needs a bowl, so no recipe could be priced without one. Sides and add-ons may
    // be empty.
    if (bowls.empty()) throw ArgumentException("At least one unlocked bowl is required.", "values");
    bowlPrices = CreatePrices(bowls, Truck0RamenRecipeFixture::IsKnownBowlId);
    sidePrices = CreatePrices(sides, Truck0RamenRecipeFixture::IsKnownSideId);
    addonPrices = CreatePrices(addons, Truck0RamenRecipeFixture::IsKnownAddonId);
    // Must come after the three maps are filled, because it captures their contents.
    canonical = Core::Domain::EventData("main0", main0, "main1", main1, "bowls", Capture(bowlPrices), "sides",
        Capture(sidePrices), "addons", Capture(addonPrices));
}

// Adds up both fixed parts, the bowl, the side if there is one, and each add-on. Example: with
// main0 10, main1 5, bowl0 3, side1 4 and addon2 2, a recipe of bowl0, side1 and addon2 earns 24.
std::int32_t Truck0RecipeLoadoutFixture::CalculateRevenue(const Truck0RamenRecipeFixture& recipe) const {
    using Platform::CheckedAdd;
    // main0 and main1 are the prices of the noodles and the broth, which every ramen contains.
    auto total = CheckedAdd(
        CheckedAdd(main0, main1), RequirePrice(bowlPrices, recipe.BowlId, "Recipe references a locked bowl."));
    if (!recipe.SideId.empty())
        total = CheckedAdd(total, RequirePrice(sidePrices, recipe.SideId, "Recipe references a locked side."));
    for (const auto& addon : recipe.AddonIds)
        total = CheckedAdd(total, RequirePrice(addonPrices, addon, "Recipe references a locked addon."));
    return total;
}

}  // namespace Pelmora::Truck0::Domain
