#pragma once

#include <functional>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"

namespace Pelmora::Research {

// What holds at any moment of a run in a queued kitchen. `paid` is what a customer has paid so far, in the coins or half
// coins of the truck.
void CheckQueuedKitchen(
    const Core::Domain::TruckRun& run, const std::function<std::int32_t(const Core::Domain::QueuedCustomer&)>& paid);

}  // namespace Pelmora::Research
