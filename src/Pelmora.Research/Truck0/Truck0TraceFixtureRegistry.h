#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

// Recorded runs name their configuration by its id alone; here it is built again.
namespace Pelmora::Research::Truck0TraceFixtureRegistry {

// None for an id that this build does not know. Small runs also have a name: "full-unlock.v2".
std::optional<Truck0::Domain::BaseRamenRunFixture> Find(std::string_view fixtureId);
// The run of a record, at its beginning. An unknown one fails with an InvalidOperationException.
std::unique_ptr<Truck0::Domain::Truck0BaseRamenRun> Begin(const RunTrace& trace);

}  // namespace Pelmora::Research::Truck0TraceFixtureRegistry
