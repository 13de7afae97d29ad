#pragma once

#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research {

// The burger truck's runs.
const ITruckResearch& Truck2Research();

}  // namespace Pelmora::Research
