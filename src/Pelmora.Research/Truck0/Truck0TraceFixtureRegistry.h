#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

// Old recordings contain only the id of the run's configuration. These functions create the configuration from the id.
namespace Pelmora::Research::Truck0TraceFixtureRegistry {

// Returns the configuration with this id; none if this build does not know the id. Small runs also have a short name:
// "full-unlock.v2".
std::optional<Truck0::Domain::BaseRamenRunFixture> Find(std::string_view fixtureId);
// Starts the recorded run anew. Throws an InvalidOperationException if this build does not know its configuration.
std::unique_ptr<Truck0::Domain::Truck0BaseRamenRun> Begin(const RunTrace& trace);

}  // namespace Pelmora::Research::Truck0TraceFixtureRegistry
