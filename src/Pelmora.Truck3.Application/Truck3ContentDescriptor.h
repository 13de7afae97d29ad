#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck3::Application {

// The bundt-cake truck as saves know it. The game does not offer this truck yet; only the gallery and research use it,
// with saves of their own.
namespace Truck3ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck3ContentDescriptor

}  // namespace Pelmora::Truck3::Application
