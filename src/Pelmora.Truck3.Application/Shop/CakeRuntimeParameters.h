#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Truck3.Domain/Gameplay/CakeLoadout.h"

namespace Pelmora::Truck3::Application {

// The pace, scoring and prices of runs in the bundt-cake truck, before purchases change them. The text of
// Canonical() identifies these values in recorded runs.
struct CakeRuntimeParameters {
    std::int64_t BaseArrivalMilliseconds;
    std::int64_t BasePatienceMilliseconds;
    std::int32_t BaseOrderScoreUnits;
    std::int32_t TimeoutDebtUnits;
    Domain::CakeSalePrices SalePrices;

    CakeRuntimeParameters(std::int64_t baseArrivalMilliseconds, std::int64_t basePatienceMilliseconds,
        std::int32_t baseOrderScoreUnits, std::int32_t timeoutDebtUnits,
        Domain::CakeSalePrices salePrices = Domain::CakeSalePrices::ProductionDefaults());

    static const CakeRuntimeParameters& DevelopmentDefaults();

    std::string Canonical() const;
};

}  // namespace Pelmora::Truck3::Application
