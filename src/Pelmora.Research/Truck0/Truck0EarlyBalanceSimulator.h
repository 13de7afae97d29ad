#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

// A player who repeats the same round without looking at the customers: cook all noodles, start tea, serve a basic
// ramen from each station. Speed and mistakes are those of the given ability.
namespace Pelmora::Research::Truck0EarlyBalanceSimulator {

SimulatedRun Play(std::unique_ptr<Core::Domain::TruckRun> run, const PlayerAbility& ability);

}  // namespace Pelmora::Research::Truck0EarlyBalanceSimulator
