#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "Pelmora.Truck2.Domain/Gameplay/BurgerLoadout.h"

namespace Pelmora::Truck2::Application {

// The pace, scoring and prices of runs in the burger truck, before purchases change them. The text of
// Canonical() identifies these values in recorded runs.
struct BurgerRuntimeParameters {
    std::int64_t BaseArrivalMilliseconds;
    std::int64_t BasePatienceMilliseconds;
    std::int32_t BaseOrderScoreUnits;
    std::int32_t TimeoutDebtUnits;
    Domain::BurgerSalePrices SalePrices;
    Domain::BurgerArrivalMode ArrivalMode;
    bool LegacyEconomy;

    // Without salePrices, the default prices apply: today's or, with legacyEconomy, the older ones.
    BurgerRuntimeParameters(std::int64_t baseArrivalMilliseconds, std::int64_t basePatienceMilliseconds,
        std::int32_t baseOrderScoreUnits, std::int32_t timeoutDebtUnits,
        std::optional<Domain::BurgerSalePrices> salePrices, Domain::BurgerArrivalMode arrivalMode, bool legacyEconomy);

    // For players: the game's current parameters.
    static const BurgerRuntimeParameters& CurrentGameplayDefaults();
    // For research: the game's parameters, but with waves of exactly three customers.
    static const BurgerRuntimeParameters& DevelopmentDefaults();
    // For research: the parameters from before toppings had tiers.
    static const BurgerRuntimeParameters& LegacyDevelopmentDefaults();

    // Returns the version of the economy: "v3" is today's, "v2" and "v1" are older.
    const char* Generation() const;
    std::string Canonical() const;
};

}  // namespace Pelmora::Truck2::Application
