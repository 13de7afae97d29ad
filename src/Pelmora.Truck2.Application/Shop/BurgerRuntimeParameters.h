#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "Pelmora.Truck2.Domain/Gameplay/BurgerLoadout.h"

namespace Pelmora::Truck2::Application {

// The pace and prices of burger runs before the player buys anything. Recorded runs name them by their text.
struct BurgerRuntimeParameters {
    std::int64_t BaseArrivalMilliseconds;
    std::int64_t BasePatienceMilliseconds;
    std::int32_t BaseOrderScoreUnits;
    std::int32_t TimeoutDebtUnits;
    Domain::BurgerSalePrices SalePrices;
    Domain::BurgerArrivalMode ArrivalMode;
    bool LegacyEconomy;

    // Without prices those of the economy.
    BurgerRuntimeParameters(std::int64_t baseArrivalMilliseconds, std::int64_t basePatienceMilliseconds,
        std::int32_t baseOrderScoreUnits, std::int32_t timeoutDebtUnits,
        std::optional<Domain::BurgerSalePrices> salePrices, Domain::BurgerArrivalMode arrivalMode, bool legacyEconomy);

    // What the game plays with.
    static const BurgerRuntimeParameters& CurrentGameplayDefaults();
    // The same with waves of three, for studies; and what was played with before toppings had tiers.
    static const BurgerRuntimeParameters& DevelopmentDefaults();
    static const BurgerRuntimeParameters& LegacyDevelopmentDefaults();

    // "v3" for today's economy, "v2" and "v1" for the earlier ones.
    const char* Generation() const;
    std::string Canonical() const;
};

}  // namespace Pelmora::Truck2::Application
