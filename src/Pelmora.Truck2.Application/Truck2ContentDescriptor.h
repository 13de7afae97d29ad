#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck2::Application {

// What a save knows of the burger truck. Saves hold the price of its unlock: a price that changes joins the earlier ones.
namespace Truck2ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck2ContentDescriptor

}  // namespace Pelmora::Truck2::Application
