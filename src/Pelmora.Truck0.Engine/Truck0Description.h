#pragma once

#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Truck0::Engine {

const Presentation::TruckDescription& Truck0Description();

}  // namespace Pelmora::Truck0::Engine
