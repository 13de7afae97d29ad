#pragma once

#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Truck3::Engine {

// The bundt-cake truck is not in the game's fleet yet. Only the gallery and research open it.
const Presentation::TruckDescription& Truck3Description();

}  // namespace Pelmora::Truck3::Engine
