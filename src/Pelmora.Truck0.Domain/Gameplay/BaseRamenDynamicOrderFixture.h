#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0RamenRecipeFixture.h"

namespace Pelmora::Truck0::Domain {

// What the random orders of a run can contain, and how likely each part is (in permille).
struct BaseRamenDynamicOrderFixture {
    // Every order contains a side as soon as one is unlocked.
    static constexpr std::string_view RequiredUniformSideSelectionPolicy = "required-uniform-when-unlocked";
    static constexpr std::int32_t Addon0Permille = 500;
    static constexpr std::int32_t OtherAddonPermille = 200;

    std::int32_t TeaPermille;
    std::int32_t TeaRevenueCoins;
    std::int32_t Bowl1Permille;
    std::vector<std::string> UnlockedSideIds;
    std::vector<std::string> UnlockedAddonIds;
    // Extra patience for each side and add-on in the order, and for a tea.
    std::int64_t RecipeComponentPatienceBonusMilliseconds;
    std::int64_t TeaPatienceBonusMilliseconds;

    BaseRamenDynamicOrderFixture(std::int32_t teaPermille, std::int32_t teaRevenueCoins, std::int32_t bowl1Permille = 0,
        std::vector<std::string> unlockedSideIds = {}, std::vector<std::string> unlockedAddonIds = {},
        std::int64_t recipeComponentPatienceBonusMilliseconds = 0, std::int64_t teaPatienceBonusMilliseconds = 0);

    bool HasPatienceBonus() const {
        return RecipeComponentPatienceBonusMilliseconds != 0 || TeaPatienceBonusMilliseconds != 0;
    }
    static std::int32_t RequireAddonPermille(std::string_view addonId);
    std::int64_t CalculatePatienceMilliseconds(
        std::int64_t basePatienceMilliseconds, const Truck0RamenRecipeFixture& recipe, bool includesTea) const;
    void AppendCanonical(Core::Domain::EventData& text) const;
};

}  // namespace Pelmora::Truck0::Domain
