#pragma once

#include <string_view>

#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

// Recorded runs name their configuration by its id alone; here it is built again.
namespace Pelmora::Truck0::Application::Truck0TraceFixtureRegistry {

// An id that this build does not know fails with an InvalidOperationException.
Domain::BaseRamenRunFixture Require(std::string_view fixtureId);

}  // namespace Pelmora::Truck0::Application::Truck0TraceFixtureRegistry
