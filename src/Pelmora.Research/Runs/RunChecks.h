#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string_view>
#include <type_traits>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"

// Rules that must hold in every run. Each check throws an InvalidOperationException if its rule is broken.
namespace Pelmora::Research {

constexpr std::int32_t CoinsPerStar = 5;

void Require(bool condition, std::string_view message);

// Checks that no two customers have the same position in the queue and that none overtakes another. `customers` must be
// in order of arrival. `placeOf` returns a customer's position, `arrivalOf` the customer's walk to that position.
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

// Checks the queue and the income of a truck with QueuedKitchenRules, at any moment of a run. `paid` returns what a
// customer has paid so far, in the truck's unit: coins or half coins.
void CheckQueuedKitchen(
    const Core::Domain::TruckRun& run, const std::function<std::int32_t(const Core::Domain::QueuedCustomer&)>& paid);

}  // namespace Pelmora::Research
