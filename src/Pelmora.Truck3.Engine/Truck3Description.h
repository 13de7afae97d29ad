/*
 * Gives access to the truck's one description, which lasts until the program ends.
 */
#pragma once

#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Truck3::Engine {

const Presentation::TruckDescription& Truck3Description();

}  // namespace Pelmora::Truck3::Engine
