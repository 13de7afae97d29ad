#pragma once

#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Truck3::Engine {

// Not in the fleet yet: the gallery opens it.
const Presentation::TruckDescription& Truck3Description();

}  // namespace Pelmora::Truck3::Engine
