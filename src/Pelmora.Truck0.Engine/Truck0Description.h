#pragma once

#include "Pelmora.Presentation/Truck/TruckDescription.h"
#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"

namespace Pelmora::Truck0::Engine {

const Presentation::TruckDescription& Truck0Description();
// Returns the balance of the ramen truck's levels. Loads it at the first call.
const Application::Truck0RuntimeBalanceConfiguration& RuntimeBalance();

}  // namespace Pelmora::Truck0::Engine
