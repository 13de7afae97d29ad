/*
 * Sets up a customer from its plan and the run's patience, and answers questions about the state
 * of the ordered dishes.
 */
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenCustomer.h"

#include <algorithm>

namespace Pelmora::Truck0::Domain {

BaseRamenCustomer::BaseRamenCustomer(
    BaseRamenCustomerFixture fixture, std::int64_t arrivalSequence, const BaseRamenRunFixture& run)
    : Fixture(std::move(fixture)), ArrivalSequence(arrivalSequence),
      PatienceMilliseconds(Fixture.UsesRunPatience() ? run.RunCustomerPatienceMilliseconds() : Fixture.PatienceMs()) {
    Demands.reserve(Fixture.Demands().size());
    // Each demand refers to a dish in the member Fixture, since the parameter has been moved from.
    for (const auto& demand : Fixture.Demands()) Demands.push_back({demand});
}

bool BaseRamenCustomer::DemandCompleted() const {
    // A removed dish is not a delivered one, so it keeps the order incomplete.
    return std::ranges::all_of(Demands, [](const auto& it) { return it.State == BaseRamenDemandState::Delivered; });
}

bool BaseRamenCustomer::HasDemandInState(BaseRamenDemandState state) const {
    return std::ranges::find(Demands, state, &BaseRamenDemand::State) != Demands.end();
}

}  // namespace Pelmora::Truck0::Domain
