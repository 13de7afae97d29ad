#pragma once

#include "Pelmora.Core.Domain/Gameplay/IRunKernelRules.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

// Creates the random orders of customers from what the truck offers.
namespace Pelmora::Truck1::Domain::Truck1OrderGenerator {

Truck1Order Next(const Truck1Loadout& truck, Core::Domain::IRunRuleContext& run);

}  // namespace Pelmora::Truck1::Domain::Truck1OrderGenerator
