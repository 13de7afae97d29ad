#pragma once

#include "Pelmora.Core.Domain/Gameplay/EquipmentWorkloadProjection.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

// How busy the cone makers and the outlets of the soft-serve machine were.
namespace Pelmora::Truck1::Domain::Truck1EquipmentWorkloadProjection {

Core::Domain::EquipmentWorkloadReport Capture(
    const Truck1Loadout& truck, const Core::Domain::RunEventList& events, std::int64_t observedUntilMilliseconds);
std::optional<Core::Domain::EquipmentWorkloadSignal> Map(const Core::Domain::RunEvent& event);

}  // namespace Pelmora::Truck1::Domain::Truck1EquipmentWorkloadProjection
