#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

// Players who press a fixed list of commands, whatever happens. The lists suit the runs of BaseRamenReferenceFixtures.
namespace Pelmora::Research::ScriptedRuns {

// Plays a small run with as few commands as its feature needs, such as those for one ramen and one tea.
SimulatedRun PlayDemonstration(std::unique_ptr<Core::Domain::TruckRun> run);
// Makes one large ramen, at the speed of this player.
SimulatedRun PlayBigRamen(std::unique_ptr<Core::Domain::TruckRun> run, const Truck0SimulationAgentProfile& player);

}  // namespace Pelmora::Research::ScriptedRuns
