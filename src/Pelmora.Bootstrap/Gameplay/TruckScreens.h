#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "Platform.Engine/Scenes/Component.h"

#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

// The trucks that can be driven. The others are only looked at.
namespace Pelmora::Bootstrap::TruckScreens {

// Adds a truck's screen to a scene. It draws nothing until somebody enables it.
using Factory = std::function<Presentation::TruckGameplayScreen&(
    Platform::GameObject& scene, Presentation::TruckScreenHooks hooks)>;

void Add(std::string truckId, Factory create);
bool Exists(std::string_view truckId);
Presentation::TruckGameplayScreen& Create(std::string_view truckId, Platform::GameObject& scene,
    Presentation::TruckScreenHooks hooks);

}  // namespace Pelmora::Bootstrap::TruckScreens
