#pragma once

#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research {

// The bundt-cake truck's runs.
const ITruckResearch& Truck3Research();

}  // namespace Pelmora::Research
