#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

// Somebody who does the same round over and over, at the pace and with the fumbles of a simulated player: all noodles,
// tea, a basic ramen from each station. They do not look at the customers.
namespace Pelmora::Research::Truck0EarlyBalanceSimulator {

SimulatedRun Play(std::unique_ptr<Core::Domain::TruckRun> run, const PlayerAbility& ability);

}  // namespace Pelmora::Research::Truck0EarlyBalanceSimulator
