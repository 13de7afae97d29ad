#pragma once

#include "Pelmora.Presentation/Gameplay/GameplayHitRegion.h"

namespace Pelmora::Truck1::Engine::Truck1GameplayArtwork {

// The outline of a tub of ice cream, taken from its picture, such as that of "main2" at tier 1. Fails where the resources
// hold none.
const Presentation::GameplayHitRegion& MainHitRegion(const std::string& flavorId, std::int32_t tier);

}  // namespace Pelmora::Truck1::Engine::Truck1GameplayArtwork
