#pragma once

#include "Pelmora.Research/Runs/ITruckResearch.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

// Somebody who plays the ramen truck well: keeps all noodles cooking, serves whoever waited longest, and empties the
// tip jar in time.
namespace Pelmora::Research::RamenPlayer {

// What they do at this moment, in one go.
void Act(const Truck0::Domain::Truck0BaseRamenRules& rules, const Press& press);

}  // namespace Pelmora::Research::RamenPlayer
