/*
 * Gives access to the one shared description of the burger truck.
 */
#pragma once

#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Truck2::Engine {

const Presentation::TruckDescription& Truck2Description();

}  // namespace Pelmora::Truck2::Engine
