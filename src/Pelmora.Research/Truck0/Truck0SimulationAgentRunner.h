#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"

namespace Pelmora::Research::Truck0SimulationAgentRunner {

// One customer who orders everything, served by a fixed script at the pace of a simulated player of the ramen truck.
RecordedRun Run(std::string_view agentId, std::uint64_t runSeed);

}  // namespace Pelmora::Research::Truck0SimulationAgentRunner
