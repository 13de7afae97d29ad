#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Truck3.Domain/Gameplay/CakeSalePrices.h"

namespace Pelmora::Truck3::Domain {

// The versions of some rules, such as the baking times. Recorded runs depend on these texts: never change one.
namespace CakePolicies {

inline constexpr char DrinkAddons[] = "independent30.confirmed.v1";
inline constexpr char CupUpgrade[] = "truck3-cup-tier-by-slot.confirmed.v1";
inline constexpr char Baking[] = "truck3-oven-6-4-seconds.confirmed.v1";
inline constexpr char DrinkProbability[] = "truck3-drink-by-slots-30-60-90.confirmed.v1";
inline constexpr char Rounding[] = "run-total-half-up.v1";

}  // namespace CakePolicies

enum class CakeRunPurpose : std::int32_t { Gameplay, IsolatedResearch };

constexpr auto EnumMembers(CakeRunPurpose) {
    using Member = Platform::EnumMember<CakeRunPurpose>;
    return std::array{
        Member{CakeRunPurpose::Gameplay, "Gameplay"}, Member{CakeRunPurpose::IsolatedResearch, "IsolatedResearch"}};
}

struct CakeLoadoutFields {
    std::int32_t PanCount = 1;
    std::int32_t OvenCount = 1;
    bool FastOven = false;
    bool ChocolateUnlocked = false;  // the second flavor of cakes
    std::int32_t DrinkSlotCount = 1;  // 1 to 3; more slots also mean better cups and more orders with a drink
    CakeAddonTiers AddonTiers{-1, -1, -1};
    ChocolateAddons DrinkAddons;  // the unlocked ones
    std::int64_t ArrivalInterval = 7000;  // mean interval between customers, in milliseconds
    std::int64_t Patience = 18'000;
    std::int32_t BaseOrderScoreUnits = 15;
    std::int32_t TimeoutDebtUnits = 18;
    std::string ConfigurationIdentity;  // the hash of the shop's price list and the text of CakeRuntimeParameters
    CakeSalePrices SalePrices = CakeSalePrices::ProductionDefaults();
    CakeRunPurpose RunPurpose = CakeRunPurpose::Gameplay;
    std::vector<CakeOrder> ScriptedOrders;  // customers order these in turn; if empty, orders are random
};

// The complete setup of a run in the bundt-cake truck. The constructor throws if a value is invalid.
struct CakeLoadout : CakeLoadoutFields {
    CakeLoadout(CakeLoadoutFields fields);

    std::int32_t CupTier() const { return DrinkSlotCount - 1; }
    std::int64_t BakingMilliseconds() const { return FastOven ? 4000 : 6000; }
    std::int32_t DrinkProbabilityPercent() const { return 30 * DrinkSlotCount; }
    bool IsAddonUnlocked(std::int32_t addon) const { return AddonTiers.at(static_cast<std::size_t>(addon)) >= 0; }
    bool IsOrderAvailable(const CakeOrder& order) const {
        return (order.Recipe.Flavor == 0 || ChocolateUnlocked) &&
            (order.Recipe.Addon < 0 || IsAddonUnlocked(order.Recipe.Addon)) && DrinkAddons.HasAll(order.DrinkAddons);
    }
    // Returns a text with every setting that could change the run.
    std::string Canonical() const;
};

}  // namespace Pelmora::Truck3::Domain
