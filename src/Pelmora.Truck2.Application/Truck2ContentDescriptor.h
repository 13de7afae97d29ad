#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck2::Application {

// The burger truck's data that is needed to read saves: its id, its unlock prices and its shop. If the price changes,
// add the new one at the end and keep the old ones: saves contain the price that the player paid.
namespace Truck2ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck2ContentDescriptor

}  // namespace Pelmora::Truck2::Application
