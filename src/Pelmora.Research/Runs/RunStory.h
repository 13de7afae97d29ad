#pragma once

#include <string>

#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// A finished run step by step: what was ordered, done and missed, and where the time went.
std::string TellStory(const TruckResearch& truck, const SimulatedRun& played);

// What its equipment did meanwhile: whether one more would pay. Empty for a truck that does not know.
std::string TellEquipment(const TruckResearch& truck, const SimulatedRun& played);

// What came to nothing without costing a customer; empty where nothing did.
std::string TellLosses(const TruckResearch& truck, const SimulatedRun& played);

}  // namespace Pelmora::Research
