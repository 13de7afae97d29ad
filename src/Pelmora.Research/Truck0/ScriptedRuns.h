#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

// Players who send a fixed list of commands, made for the runs of BaseRamenReferenceFixtures.
namespace Pelmora::Research::ScriptedRuns {

// Plays a small run with the fewest commands that show its feature, such as those for one ramen and one tea.
SimulatedRun PlayDemonstration(std::unique_ptr<Core::Domain::TruckRun> run);
// Makes one large ramen, at the speed of this player.
SimulatedRun PlayBigRamen(std::unique_ptr<Core::Domain::TruckRun> run, const Truck0SimulationAgentProfile& player);

}  // namespace Pelmora::Research::ScriptedRuns
