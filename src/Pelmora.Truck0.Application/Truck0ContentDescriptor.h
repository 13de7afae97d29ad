#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck0::Application {

// The ramen truck's data that is needed to read saves: its id and its shop. Every player owns this truck from the
// start.
namespace Truck0ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck0ContentDescriptor

}  // namespace Pelmora::Truck0::Application
