#pragma once

#include "Pelmora.Presentation/Gameplay/GameplayHitRegion.h"

namespace Pelmora::Truck1::Engine::Truck1GameplayArtwork {

// Returns the outline of an ice-cream tub, such as "main2" at tier 1, in which the tub accepts presses. Throws if the
// resources contain no outline for it.
const Presentation::GameplayHitRegion& MainHitRegion(const std::string& flavorId, std::int32_t tier);

}  // namespace Pelmora::Truck1::Engine::Truck1GameplayArtwork
