/*
 * Holds the limits for the random content of orders and works out how much patience an order gets.
 * The constructor checks ranges and item IDs on their own; whether the items are unlocked in the
 * loadout is checked later, by the BaseRamenRunFixture constructor that takes these orders.
 * AppendCanonical adds the values to the text from which the run's fingerprint is made.
 */
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenDynamicOrderFixture.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Domain {

using Core::Domain::RunProtocol::DurationMilliseconds;
using Platform::RequireAtLeast;
using Platform::RequireRange;

namespace {

void RequireKnownAndUnique(
    const std::vector<std::string>& ids, bool (*isKnown)(std::string_view), const char* parameterName) {
    // The search covers only the items before `id` and returns `id` if it finds none. In
    // {"addon1", "addon2", "addon1"} the third item is found at the first position, so the list is
    // rejected. An empty list passes.
    for (auto id = ids.begin(); id != ids.end(); ++id)
        if (!isKnown(*id) || std::find(ids.begin(), id, *id) != id)
            throw Platform::ArgumentException("Dynamic order item IDs must be known and unique.", parameterName);
}

}  // namespace

BaseRamenDynamicOrderFixture::BaseRamenDynamicOrderFixture(std::int32_t teaPermille, std::int32_t teaRevenueCoins,
    std::int32_t bowl1Permille, std::vector<std::string> unlockedSideIds, std::vector<std::string> unlockedAddonIds,
    std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds)
    : TeaPermille(teaPermille), TeaRevenueCoins(teaRevenueCoins), Bowl1Permille(bowl1Permille),
      UnlockedSideIds(std::move(unlockedSideIds)), UnlockedAddonIds(std::move(unlockedAddonIds)),
      RecipeComponentPatienceBonusMilliseconds(recipeComponentPatienceBonusMilliseconds),
      TeaPatienceBonusMilliseconds(teaPatienceBonusMilliseconds) {
    RequireRange(teaPermille, 0, 1000, "teaPermille");
    RequireAtLeast(teaRevenueCoins, 0, "teaRevenueCoins");
    RequireRange(bowl1Permille, 0, 1000, "bowl1Permille");
    RequireRange(
        recipeComponentPatienceBonusMilliseconds, 0, DurationMilliseconds, "recipeComponentPatienceBonusMilliseconds");
    RequireRange(teaPatienceBonusMilliseconds, 0, DurationMilliseconds, "teaPatienceBonusMilliseconds");
    // Checks the members, because the parameters have been moved from by now.
    RequireKnownAndUnique(UnlockedSideIds, Truck0RamenRecipeFixture::IsKnownSideId, "unlockedSideIds");
    RequireKnownAndUnique(UnlockedAddonIds, Truck0RamenRecipeFixture::IsKnownAddonId, "unlockedAddonIds");
}

std::int32_t BaseRamenDynamicOrderFixture::RequireAddonPermille(std::string_view addonId) {
    // Without this check an unknown ID would get the frequency of the other add-ons.
    if (!Truck0RamenRecipeFixture::IsKnownAddonId(addonId))
        throw Platform::KeyNotFoundException("Unknown addon frequency: " + std::string(addonId));
    return addonId == "addon0" ? Addon0Permille : OtherAddonPermille;
}

// For a base of 20000, a component bonus of 2000 and a tea bonus of 1500, an order with a side,
// two add-ons and a tea gets 20000 + 3 * 2000 + 1500 = 27500. The result is cut to the run's
// duration, but without any bonus the base is returned as it is, even if it is longer.
std::int64_t BaseRamenDynamicOrderFixture::CalculatePatienceMilliseconds(
    std::int64_t basePatienceMilliseconds, const Truck0RamenRecipeFixture& recipe, bool includesTea) const {
    using Platform::CheckedAdd;
    RequireAtLeast(basePatienceMilliseconds, 1, "basePatienceMilliseconds");
    if (!HasPatienceBonus()) return basePatienceMilliseconds;
    const auto components = static_cast<std::int64_t>(recipe.AddonIds.size()) + !recipe.SideId.empty();
    auto patience = CheckedAdd(basePatienceMilliseconds, RecipeComponentPatienceBonusMilliseconds * components);
    if (includesTea) patience = CheckedAdd(patience, TeaPatienceBonusMilliseconds);
    return std::min(patience, DurationMilliseconds);
}

void BaseRamenDynamicOrderFixture::AppendCanonical(Core::Domain::EventData& text) const {
    // The add-on frequencies are written here as fixed text, so keep them equal to Addon0Permille
    // and OtherAddonPermille.
    text.Add("dynamic-recipe", "unlocked-content.v1", "dynamic-bowl1-permille", Bowl1Permille, "dynamic-sides",
        Platform::Join(UnlockedSideIds, ","), "dynamic-addons", Platform::Join(UnlockedAddonIds, ","),
        "dynamic-side-policy", RequiredUniformSideSelectionPolicy, "dynamic-addon-permille",
        "addon0:500,addon1:200,addon2:200,addon3:200", "dynamic-tea-permille", TeaPermille, "dynamic-tea-revenue",
        TeaRevenueCoins);
    // Without a bonus nothing is added, so the text is the same as for a fixture that never
    // mentions bonuses.
    if (HasPatienceBonus())
        text.Add("dynamic-patience-compensation", "recipe-component-and-tea.v1",
            "dynamic-recipe-component-patience-bonus-ms", RecipeComponentPatienceBonusMilliseconds,
            "dynamic-tea-patience-bonus-ms", TeaPatienceBonusMilliseconds);
}

}  // namespace Pelmora::Truck0::Domain
