#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck1::Application {

// What a save knows of the ice-cream truck. Saves hold the price of its unlock: a price that changes joins the earlier ones.
namespace Truck1ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck1ContentDescriptor

}  // namespace Pelmora::Truck1::Application
