#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck2::Application {

// The burger truck's data that is needed to read saves: its id, its unlock prices and its shop. Saves contain the price
// at which the player unlocked the truck: add a new unlock price at the end of the list, and keep the earlier ones.
namespace Truck2ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck2ContentDescriptor

}  // namespace Pelmora::Truck2::Application
