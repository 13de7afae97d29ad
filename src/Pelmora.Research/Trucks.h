#pragma once

#include <optional>
#include <span>
#include <string>

#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

const TruckResearch& Truck0Research();
const TruckResearch& Truck1Research();
const TruckResearch& Truck2Research();
const TruckResearch& Truck3Research();

namespace Trucks {

// All trucks that research can play, the ramen truck first.
std::span<const TruckResearch* const> All();
// Fails with an ArgumentException that names them when there is no such truck, or when none was asked for.
const TruckResearch& Require(const std::optional<std::string>& truckId);

}  // namespace Trucks
}  // namespace Pelmora::Research
