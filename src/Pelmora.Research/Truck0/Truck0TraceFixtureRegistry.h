#pragma once

#include <optional>
#include <string_view>

#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

// Recorded runs name their configuration by its id alone; here it is built again.
namespace Pelmora::Research::Truck0TraceFixtureRegistry {

// None for an id that this build does not know.
std::optional<Truck0::Domain::BaseRamenRunFixture> Find(std::string_view fixtureId);

}  // namespace Pelmora::Research::Truck0TraceFixtureRegistry
