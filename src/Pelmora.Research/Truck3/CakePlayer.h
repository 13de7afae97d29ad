#pragma once

#include "Pelmora.Research/Runs/TruckResearch.h"
#include "Pelmora.Truck3.Domain/Gameplay/Truck3GameplayRules.h"

// Somebody who plays the bundt-cake truck well: bakes what the next customers want, fills cups ahead, serves whoever
// waited longest, and empties the tip jar in time.
namespace Pelmora::Research::CakePlayer {

// What they do at this moment, in one go.
void Act(const Truck3::Domain::Truck3GameplayRules& rules, const Press& press);

}  // namespace Pelmora::Research::CakePlayer
