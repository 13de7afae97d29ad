#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

// Lets simulated players play runs of the burger truck.
namespace Pelmora::Research::Truck2Player {

SimulatedRun Play(std::unique_ptr<Core::Domain::TruckRun> run, const SharedVisibleAbilityProfile& ability,
    const PlayerStrategy& habits, const ObserveRun& observe);

}  // namespace Pelmora::Research::Truck2Player
