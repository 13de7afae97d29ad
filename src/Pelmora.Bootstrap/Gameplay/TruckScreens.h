#pragma once

#include <memory>
#include <string_view>

#include "Platform.Engine/Scenes/Component.h"

#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

// The trucks that can be driven. A new truck is one more line in the table of the .cpp file.
namespace Pelmora::Bootstrap::TruckScreens {

bool Exists(std::string_view truckId);

// Adds the truck's screen to the scene. It draws nothing until somebody enables it.
Presentation::TruckGameplayScreen& Create(std::string_view truckId, Platform::GameObject& scene,
    Presentation::TruckScreenHooks hooks);

}  // namespace Pelmora::Bootstrap::TruckScreens
