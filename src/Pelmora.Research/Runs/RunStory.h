#pragma once

#include <string>

#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// A finished run step by step: what was ordered, done and missed, and where the time went.
std::string TellStory(const TruckResearch& truck, const SimulatedRun& played);

}  // namespace Pelmora::Research
