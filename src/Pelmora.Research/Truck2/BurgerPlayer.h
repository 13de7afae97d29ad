#pragma once

#include "Pelmora.Research/Runs/TruckResearch.h"
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"

// Somebody who plays the burger truck well: keeps the grill and the fryer busy, serves whoever waited longest, and
// empties the tip jar in time.
namespace Pelmora::Research::BurgerPlayer {

// What they do at this moment, in one go.
void Act(const Truck2::Domain::Truck2GameplayRules& rules, const Press& press);

}  // namespace Pelmora::Research::BurgerPlayer
