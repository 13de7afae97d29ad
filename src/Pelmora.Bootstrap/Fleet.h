#pragma once

#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Truck/TruckDescription.h"

namespace Pelmora::Bootstrap {

// The trucks of the game, in the order of the trucks page.
namespace Fleet {

const std::vector<Presentation::TruckDescription>& Trucks();
// Fails for a truck that the game does not have.
const Presentation::TruckDescription& Require(std::string_view truckId);

}  // namespace Fleet

}  // namespace Pelmora::Bootstrap
