#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

// Simulated players who send a fixed list of commands, to show one feature of the ramen truck in a small run.
namespace Pelmora::Research::ScriptedRuns {

// Plays a run with a short fixed list of commands, such as those for one ramen and one tea. The id of the run's setup
// decides which list.
SimulatedRun PlayDemonstration(std::unique_ptr<Core::Domain::TruckRun> run);
// Makes one large ramen, at the speed of this player.
SimulatedRun PlayBigRamen(std::unique_ptr<Core::Domain::TruckRun> run, const Truck0SimulationAgentProfile& player);

}  // namespace Pelmora::Research::ScriptedRuns
