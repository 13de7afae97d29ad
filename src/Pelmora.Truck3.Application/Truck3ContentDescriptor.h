#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck3::Application {

// The bundt-cake truck's data that is needed to read saves.
namespace Truck3ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck3ContentDescriptor

}  // namespace Pelmora::Truck3::Application
