#pragma once

#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Bootstrap {

// The trucks of the game, in the order of the trucks page.
namespace Fleet {

const std::vector<Presentation::TruckDescription>& Trucks();
// Throws a KeyNotFoundException if the game has no such truck.
const Presentation::TruckDescription& Require(std::string_view truckId);

}  // namespace Fleet

}  // namespace Pelmora::Bootstrap
