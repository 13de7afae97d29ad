#pragma once

#include "Pelmora.Presentation/Truck/TruckDescription.h"
#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"

namespace Pelmora::Truck0::Engine {

const Presentation::TruckDescription& Truck0Description();
// How its levels are balanced.
const Application::Truck0RuntimeBalanceConfiguration& RuntimeBalance();

}  // namespace Pelmora::Truck0::Engine
