/*
 * Gives access to the one shared description of this truck.
 */
#pragma once

#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Truck1::Engine {

const Presentation::TruckDescription& Truck1Description();

}  // namespace Pelmora::Truck1::Engine
