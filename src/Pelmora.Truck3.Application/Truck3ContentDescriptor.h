#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck3::Application {

// The bundt-cake truck, which no player has yet. A ledger of its own makes it playable outside the game.
namespace Truck3ContentDescriptor {

Core::Application::TruckContent Create();

}  // namespace Truck3ContentDescriptor

}  // namespace Pelmora::Truck3::Application
