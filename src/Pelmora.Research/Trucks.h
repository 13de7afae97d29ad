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

// All trucks that simulated players can play. The ramen truck comes first.
std::span<const TruckResearch* const> All();
// Throws an ArgumentException that lists the trucks if `truckId` is none or unknown.
const TruckResearch& Require(const std::optional<std::string>& truckId);

}  // namespace Trucks
}  // namespace Pelmora::Research
