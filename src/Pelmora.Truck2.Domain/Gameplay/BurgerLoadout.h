#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"
#include "Pelmora.Truck2.Domain/Gameplay/BurgerSalePrices.h"

namespace Pelmora::Truck2::Domain {

enum class BurgerArrivalMode : std::int32_t { ConservedTriplet, LegacyFixed, RandomSizedWave };

constexpr auto EnumMembers(BurgerArrivalMode) {
    using enum BurgerArrivalMode;
    using Member = Platform::EnumMember<BurgerArrivalMode>;
    return std::array{Member{ConservedTriplet, "ConservedTriplet"}, Member{LegacyFixed, "LegacyFixed"},
        Member{RandomSizedWave, "RandomSizedWave"}};
}

// Returns the end of the text that identifies a run's settings, such as "|arrival=conserved-triplet-wave.v1". Empty for
// LegacyFixed.
std::string ArrivalTag(BurgerArrivalMode mode);

enum class BurgerRunPurpose : std::int32_t { Gameplay, IsolatedResearch };

constexpr auto EnumMembers(BurgerRunPurpose) {
    using Member = Platform::EnumMember<BurgerRunPurpose>;
    return std::array{
        Member{BurgerRunPurpose::Gameplay, "Gameplay"}, Member{BurgerRunPurpose::IsolatedResearch, "IsolatedResearch"}};
}

struct BurgerLoadoutFields {
    std::int32_t CookingSlots = 1;
    std::int32_t ShelfTier = 0;  // 0 to 2; the shelf holds 1 to 3 portions of fries
    bool FastFryer = false;
    bool UpgradedBun = false;  // only for the classic bun; the potato bun has no upgrade
    bool UpgradedFries = false;
    std::int64_t ArrivalInterval = 7000;  // mean interval between customers, in milliseconds
    std::int64_t Patience = 15'000;
    std::vector<BurgerRecipe> ScriptedOrders;  // customers order these in turn; if empty, orders are random
    BurgerAddons AvailableAddons;
    bool PotatoBunUnlocked = false;
    bool Production = true;  // false: the run is a preview that earns nothing
    std::int32_t BaseOrderScoreUnits = 14;
    std::int32_t TimeoutDebtUnits = 18;
    std::string ConfigurationIdentity;  // identifies the price list and the parameters
    std::optional<BurgerSalePrices> SalePrices;  // if none, the default prices apply
    BurgerRunPurpose RunPurpose = BurgerRunPurpose::Gameplay;
    BurgerArrivalMode ArrivalMode = BurgerArrivalMode::ConservedTriplet;
    BurgerAddonTiers AddonTiers;
    bool LegacyEconomy = false;  // for old recorded runs: other prices, and toppings without tiers
};

// The complete setup of a run in the burger truck. The constructor throws if a value is invalid.
struct BurgerLoadout : BurgerLoadoutFields {
    BurgerLoadout(BurgerLoadoutFields fields);

    std::int64_t FryMilliseconds() const { return FastFryer ? 4000 : 6000; }
    std::int32_t ShelfCapacity() const { return ShelfTier + 1; }
    std::int32_t FriesPermille() const { return 300 + 300 * ShelfTier; }
    std::int32_t FriesPrice() const { return SalePrices->FriesPrice(UpgradedFries); }
    std::int32_t BurgerPrice(const BurgerRecipe& recipe) const {
        return SalePrices->BurgerPrice(recipe, UpgradedBun, AddonTiers);
    }
    bool IsRecipeAvailable(const BurgerRecipe& recipe) const {
        return (recipe.Bun == 0 || PotatoBunUnlocked) && AvailableAddons.HasAll(recipe.Addons);
    }
    // Returns the random waves in which customers arrive; none if they arrive at fixed intervals.
    std::optional<Core::Domain::ConservedTripletArrivalSequence> ArrivalWaves() const;
    // Returns a text with every setting that could change the run.
    std::string Canonical() const;
};

}  // namespace Pelmora::Truck2::Domain
