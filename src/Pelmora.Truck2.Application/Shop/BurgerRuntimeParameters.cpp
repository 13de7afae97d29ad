#include "Pelmora.Truck2.Application/Shop/BurgerRuntimeParameters.h"

#include <limits>

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck2::Application {

using Domain::BurgerArrivalMode;
using Domain::BurgerSalePrices;
using Platform::ArgumentException;
using Platform::RequireRange;

namespace {

// Milliseconds between two customers, on average, and a customer's patience. Purchases change both.
constexpr std::int64_t Pace = 6500, Patience = 15'000;
// The score decides the stars. A simple order adds OrderScore. A customer who stops waiting costs TimeoutDebt.
constexpr std::int32_t OrderScore = 14, TimeoutDebt = 18;

// Customers come in groups of up to 5, called waves. Returns the longest interval between customers with which the
// largest wave fits into a run.
std::int64_t LongestInterval(BurgerArrivalMode mode) {
    const auto largestWave = mode == BurgerArrivalMode::RandomSizedWave ? 5 : 3;
    return Core::Domain::RunProtocol::DurationMilliseconds / largestWave;
}

const BurgerSalePrices& DefaultPrices(bool legacyEconomy) {
    return legacyEconomy ? BurgerSalePrices::PreRebalanceDefaults() : BurgerSalePrices::ProductionDefaults();
}

}  // namespace

BurgerRuntimeParameters::BurgerRuntimeParameters(std::int64_t arrival, std::int64_t patience, std::int32_t scoreUnits,
    std::int32_t debtUnits, std::optional<BurgerSalePrices> salePrices, BurgerArrivalMode arrivalMode,
    bool legacyEconomy)
    : BaseArrivalMilliseconds(RequireRange(arrival, 1000, LongestInterval(arrivalMode), "baseArrivalMilliseconds")),
      // Only a quarter of the largest number is allowed, because the calculation of tips multiplies times by 4.
      BasePatienceMilliseconds(
          RequireRange(patience, 1, std::numeric_limits<std::int64_t>::max() / 4, "basePatienceMilliseconds")),
      BaseOrderScoreUnits(RequireRange(
          scoreUnits, 1, Core::Domain::SharedRunScoringPolicy::MaximumBaseOrderScoreUnits, "baseOrderScoreUnits")),
      TimeoutDebtUnits(RequireRange(debtUnits, 0, 100, "timeoutDebtUnits")),
      SalePrices(salePrices ? *std::move(salePrices) : DefaultPrices(legacyEconomy)),
      ArrivalMode(Platform::RequireDefined(arrivalMode, "arrivalMode")), LegacyEconomy(legacyEconomy) {
    if (LegacyEconomy && !SalePrices.IsLegacy())
        throw ArgumentException("Historical Burger parameters require the original nine-price encoding.", "salePrices");
    if (ArrivalMode == BurgerArrivalMode::LegacyFixed && !LegacyEconomy)
        throw ArgumentException(
            "Fixed arrivals are reserved for explicit historical replay parameters.", "arrivalMode");
}

const BurgerRuntimeParameters& BurgerRuntimeParameters::CurrentGameplayDefaults() {
    static const BurgerRuntimeParameters parameters(
        Pace, Patience, OrderScore, TimeoutDebt, {}, BurgerArrivalMode::RandomSizedWave, false);
    return parameters;
}

const BurgerRuntimeParameters& BurgerRuntimeParameters::DevelopmentDefaults() {
    static const BurgerRuntimeParameters parameters(
        Pace, Patience, OrderScore, TimeoutDebt, {}, BurgerArrivalMode::ConservedTriplet, false);
    return parameters;
}

const BurgerRuntimeParameters& BurgerRuntimeParameters::LegacyDevelopmentDefaults() {
    static const BurgerRuntimeParameters parameters(
        7500, 20'000, 15, 24, {}, BurgerArrivalMode::ConservedTriplet, true);
    return parameters;
}

const char* BurgerRuntimeParameters::Generation() const {
    return !LegacyEconomy ? "v3" : ArrivalMode == BurgerArrivalMode::LegacyFixed ? "v1" : "v2";
}

std::string BurgerRuntimeParameters::Canonical() const {
    using Platform::ToText;
    const std::string fields[]{std::string("truck2-runtime-parameters.") + Generation(),
        ToText(BaseArrivalMilliseconds), ToText(BasePatienceMilliseconds), ToText(BaseOrderScoreUnits),
        ToText(TimeoutDebtUnits)};
    auto text = Platform::Join(fields, "|");
    // A text without prices stands for the default prices of its version.
    if (SalePrices != DefaultPrices(LegacyEconomy)) text += "|" + SalePrices.Canonical();
    return text + ArrivalTag(ArrivalMode);
}

}  // namespace Pelmora::Truck2::Application
