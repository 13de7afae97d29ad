#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <set>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"

// For what must hold in every run: anything else fails with an InvalidOperationException.
namespace Pelmora::Research {

void Require(bool condition, std::string_view message);

// Looks at the customers of a truck, the first in the queue first: no two stand on one place, and nobody overtakes.
class QueueCheck {
public:
    // `walkingX` is how far somebody has come who is still on the way.
    void Add(std::int32_t place, std::optional<float> walkingX);

private:
    std::set<std::int32_t> places;
    float previousX = 0;
};

// What holds at any moment of a run in a queued kitchen. `paid` is what a customer has paid so far, in the coins or half
// coins of the truck.
void CheckQueuedKitchen(
    const Core::Domain::TruckRun& run, const std::function<std::int32_t(const Core::Domain::QueuedCustomer&)>& paid);

}  // namespace Pelmora::Research
