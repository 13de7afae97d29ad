#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

// The simulated player of the bundt-cake truck.
namespace Pelmora::Research::Truck3Player {

SimulatedRun Play(std::unique_ptr<Core::Domain::TruckRun> run, const SharedVisibleAbilityProfile& ability,
    const PlayerStrategy& habits, const ObserveRun& observe);

}  // namespace Pelmora::Research::Truck3Player
