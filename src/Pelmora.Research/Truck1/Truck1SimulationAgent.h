#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck1/HumanLatencyProfile.h"

// Lets simulated players play the ice-cream truck. The same player and run always give the same commands and the same
// outcome.
namespace Pelmora::Research::Truck1SimulationAgent {

// Plays the run with a simulated player who needs no time to read orders or to press buttons.
SimulatedRun Run(std::unique_ptr<Core::Domain::TruckRun> run, const ObserveRun& observe = {});
SimulatedRun RunWithHumanLatency(
    std::unique_ptr<Core::Domain::TruckRun> run, const HumanLatencyProfile& profile, const ObserveRun& observe = {});

}  // namespace Pelmora::Research::Truck1SimulationAgent
