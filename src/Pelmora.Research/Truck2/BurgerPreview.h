#pragma once

#include <string_view>

#include "Pelmora.Truck2.Domain/Gameplay/BurgerLoadout.h"

// The burger truck as it was first shown: everything to put on a burger, on one place of the grill, for nothing.
namespace Pelmora::Research::BurgerPreview {

inline constexpr std::string_view Resource = "Truck2/Configuration/preview.v1";

// The truck that the document describes. Kitchens that work at another pace fail with an InvalidDataException.
Truck2::Domain::BurgerLoadout ReadLoadout(std::string_view json);

}  // namespace Pelmora::Research::BurgerPreview
