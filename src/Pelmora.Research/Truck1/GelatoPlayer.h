#pragma once

#include <vector>

#include "Pelmora.Research/Runs/TruckResearch.h"
#include "Pelmora.Research/Simulation/HumanBehaviorModel.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"

// Somebody who plays the ice-cream truck without a mistake and as fast as they like: keeps some cones in stock, serves
// whoever waited longest with everything at once, and empties the tip jar when it is full.
namespace Pelmora::Research::GelatoPlayer {

// What they do at this moment, in one go.
void Act(const Truck1::Domain::Truck1GameplayRules& rules, const Press& press);

// What is left to do until a bowl that has got this far is served as this dish.
std::vector<HumanAction> ListSteps(
    const Truck1::Domain::Truck1Recipe& dish, const Truck1::Domain::Truck1Recipe& assembly);
// The same from the beginning, after throwing away what stands on the counter.
std::vector<HumanAction> ListAllSteps(
    const Truck1::Domain::Truck1Recipe& dish, const Truck1::Domain::Truck1Recipe& assembly);

}  // namespace Pelmora::Research::GelatoPlayer
