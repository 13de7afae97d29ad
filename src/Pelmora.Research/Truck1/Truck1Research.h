#pragma once

#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research {

// The ice-cream truck's runs.
const ITruckResearch& Truck1Research();

}  // namespace Pelmora::Research
