#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string_view>
#include <type_traits>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"

// For what must hold in every run: anything else fails with an InvalidOperationException.
namespace Pelmora::Research {

void Require(bool condition, std::string_view message);

// The customers of a truck, the first in the queue first: no two stand on one place, and nobody overtakes. A truck says
// where each has their place, and how they get there.
void CheckQueue(const auto& customers, std::int64_t now, auto placeOf, auto arrivalOf) {
    std::set<std::int32_t> places;
    float previousX = 0;
    for (const auto& customer : customers) {
        using State = std::remove_cvref_t<decltype(customer.State)>;
        if (customer.State == State::Released) continue;
        const std::int32_t place = std::invoke(placeOf, customer);
        Require(place >= 0 && place < Core::Domain::CustomerArrivalTimeline::SlotCount, "A customer has no place.");
        Require(places.insert(place).second, "Two customers stand on one place.");
        if (customer.State != State::WalkingIn) continue;
        const float x = std::invoke(arrivalOf, customer).XAt(now);
        Require(x >= previousX, "A customer overtakes another.");
        previousX = x;
    }
}

// What holds at any moment of a run in a queued kitchen. `paid` is what a customer has paid so far, in the coins or half
// coins of the truck.
void CheckQueuedKitchen(
    const Core::Domain::TruckRun& run, const std::function<std::int32_t(const Core::Domain::QueuedCustomer&)>& paid);

}  // namespace Pelmora::Research
