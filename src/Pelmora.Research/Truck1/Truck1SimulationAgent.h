#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck1/HumanLatencyProfile.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"

// Lets simulated players play the ice-cream truck. The same player, truck and seed always give the same commands and
// the same outcome.
namespace Pelmora::Research::Truck1SimulationAgent {

// By somebody who needs no time and makes no mistakes.
SimulatedRun Run(std::uint64_t seed, const Truck1::Domain::Truck1Loadout& truck, const ObserveRun& observe = {});
SimulatedRun RunWithHumanLatency(std::uint64_t seed, const Truck1::Domain::Truck1Loadout& truck,
    const HumanLatencyProfile& profile, const ObserveRun& observe = {});

}  // namespace Pelmora::Research::Truck1SimulationAgent
