#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

// Lets simulated players play the ramen truck. The same player and run always give the same commands and the same
// outcome.
namespace Pelmora::Research::Truck0SimulationAgent {

SimulatedRun Run(std::unique_ptr<Core::Domain::TruckRun> run, const Truck0SimulationAgentProfile& profile,
    const ObserveRun& observe = {});

}  // namespace Pelmora::Research::Truck0SimulationAgent
