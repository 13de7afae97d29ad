#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck3::Application {

// The bundt-cake truck's data that is needed to read saves. The game does not offer this truck yet; only the gallery
// and research use it, with separate saves.
namespace Truck3ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck3ContentDescriptor

}  // namespace Pelmora::Truck3::Application
