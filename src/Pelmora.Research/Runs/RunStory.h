#pragma once

#include <string>

#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// Describes a finished run step by step: the orders, the player's presses and pauses, and how each customer left.
std::string TellStory(const TruckResearch& truck, const SimulatedRun& played);

// Describes how busy each piece of equipment was; empty if the truck does not measure this.
std::string TellEquipment(const TruckResearch& truck, const SimulatedRun& played);

// Counts refused presses and food that the equipment threw away; empty if there were none.
std::string TellLosses(const TruckResearch& truck, const SimulatedRun& played);

}  // namespace Pelmora::Research
