#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenCustomer.h"

#include <algorithm>

namespace Pelmora::Truck0::Domain {

BaseRamenCustomer::BaseRamenCustomer(BaseRamenCustomerFixture fixture, std::int64_t arrivalSequence,
    const BaseRamenRunFixture& run)
    : Fixture(std::move(fixture)), ArrivalSequence(arrivalSequence),
      PatienceMilliseconds(Fixture.UsesRunPatience() ? run.RunCustomerPatienceMilliseconds() : Fixture.PatienceMs()) {
    Demands.reserve(Fixture.Demands().size());
    for (const auto& demand : Fixture.Demands()) Demands.push_back({demand});
}

bool BaseRamenCustomer::AllDemandsAre(BaseRamenDemandState state) const {
    return std::ranges::all_of(Demands, [state](const auto& demand) { return demand.State == state; });
}

bool BaseRamenCustomer::HasDemandInState(BaseRamenDemandState state) const {
    return std::ranges::any_of(Demands, [state](const auto& demand) { return demand.State == state; });
}

}  // namespace Pelmora::Truck0::Domain
