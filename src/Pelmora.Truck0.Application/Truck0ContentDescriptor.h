#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck0::Application {

// What a save knows of the ramen truck, with which everybody begins.
namespace Truck0ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck0ContentDescriptor

}  // namespace Pelmora::Truck0::Application
