/*
 * Checks the basic values for runs in the bundt-cake truck and writes them as text. Canonical()
 * adds the versions of the policies to the values, so a change to either gives a different text.
 */
#include "Pelmora.Truck3.Application/Shop/CakeRuntimeParameters.h"

#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck3::Application {

using Platform::RequireRange;
namespace Policies = Domain::CakePolicies;

namespace {

// Milliseconds between two customers, on average, and a customer's patience. Purchases change both.
constexpr std::int64_t Pace = 7000, Patience = 18'000;
// The score decides the stars. A simple order adds OrderScore. A customer who stops waiting costs TimeoutDebt.
constexpr std::int32_t OrderScore = 15, TimeoutDebt = 18;

}  // namespace

// Both times must be at least one second. An order has to score at least 1, but the debt may be 0,
// in which case impatient customers cost nothing.
CakeRuntimeParameters::CakeRuntimeParameters(std::int64_t arrival, std::int64_t patience, std::int32_t scoreUnits,
    std::int32_t debtUnits, Domain::CakeSalePrices salePrices)
    : BaseArrivalMilliseconds(RequireRange(arrival, 1000, 20'000, "baseArrivalMilliseconds")),
      BasePatienceMilliseconds(RequireRange(patience, 1000, 60'000, "basePatienceMilliseconds")),
      BaseOrderScoreUnits(RequireRange(
          scoreUnits, 1, Core::Domain::SharedRunScoringPolicy::MaximumBaseOrderScoreUnits, "baseOrderScoreUnits")),
      TimeoutDebtUnits(RequireRange(debtUnits, 0, 100, "timeoutDebtUnits")), SalePrices(std::move(salePrices)) {}

const CakeRuntimeParameters& CakeRuntimeParameters::DevelopmentDefaults() {
    // No prices are passed, so the production prices apply.
    static const CakeRuntimeParameters parameters(Pace, Patience, OrderScore, TimeoutDebt);
    return parameters;
}

std::string CakeRuntimeParameters::Canonical() const {
    using Platform::ToText;
    // The order is part of the text, which starts with the version and, for the defaults,
    // continues with 7000, 18000, 15 and 18. Reordering the fields would change the identity of
    // every loadout that contains it.
    const std::string fields[]{"truck3-runtime-parameters.research.v2", ToText(BaseArrivalMilliseconds),
        ToText(BasePatienceMilliseconds), ToText(BaseOrderScoreUnits), ToText(TimeoutDebtUnits), SalePrices.Canonical(),
        std::string(Domain::CakeSalePrices::UnitVersion), Policies::Rounding, Policies::CupUpgrade,
        Policies::DrinkAddons, Policies::Baking, Policies::DrinkProbability,
        std::string(Core::Domain::ConservedTripletArrivalSequence::RandomSizedPolicyVersion)};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck3::Application
