#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

// Players who do what is written down, whatever happens. It fits the small runs of BaseRamenReferenceFixtures.
namespace Pelmora::Research::ScriptedRuns {

// Shows what the run is there to show: the shortest way to serve its first customer.
SimulatedRun PlayDemonstration(std::unique_ptr<Core::Domain::TruckRun> run);
// Makes the one big ramen, at the pace of a simulated player.
SimulatedRun PlayBigRamen(std::unique_ptr<Core::Domain::TruckRun> run, const Truck0SimulationAgentProfile& player);

}  // namespace Pelmora::Research::ScriptedRuns
