#pragma once

#include "Pelmora.Core.Domain/Gameplay/EquipmentWorkloadProjection.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

// How busy the ramen truck's noodle stations and tea cups were.
namespace Pelmora::Truck0::Domain::Truck0EquipmentWorkloadProjection {

Core::Domain::EquipmentWorkloadReport Capture(const BaseRamenRunFixture& fixture,
    const Core::Domain::RunEventList& events, std::int64_t observedUntilMilliseconds);

std::optional<Core::Domain::EquipmentWorkloadSignal> Map(const Core::Domain::RunEvent& event);

}  // namespace Pelmora::Truck0::Domain::Truck0EquipmentWorkloadProjection
