#pragma once

#include "Pelmora.Research/Runs/ITruckResearch.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"

// Somebody who plays the ice-cream truck well: bakes cones ahead, fills one as soon as it is ordered, serves whoever
// waited longest, and empties the tip jar in time.
namespace Pelmora::Research::GelatoPlayer {

// What they do at this moment, in one go.
void Act(const Truck1::Domain::Truck1GameplayRules& rules, const Press& press);

}  // namespace Pelmora::Research::GelatoPlayer
