#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck1::Application {

// What a save knows of the ice-cream truck. Saves hold the price of its unlock: a price that changes joins the earlier ones.
struct Truck1ContentDescriptor {
    static Core::Application::TruckContent Create();
};

}  // namespace Pelmora::Truck1::Application
