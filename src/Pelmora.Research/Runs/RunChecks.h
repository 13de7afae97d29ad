#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string_view>
#include <type_traits>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"

// Rules that must hold in every run. Each check throws an InvalidOperationException if its rule is broken.
namespace Pelmora::Research {

// Not taken from SharedRunScoringPolicy, so that the checks fail if the game pays another reward.
constexpr std::int32_t CoinsPerStar = 5;

void Require(bool condition, std::string_view message);

// Checks that all customers have different positions in the queue and that none overtakes another. `customers` must be
// in order of arrival.
void CheckQueue(const auto& customers, std::int64_t now, auto positionOf, auto walkOf) {
    std::set<std::int32_t> positions;
    float previousX = 0;
    for (const auto& customer : customers) {
        using State = std::remove_cvref_t<decltype(customer.State)>;
        if (customer.State == State::Released) continue;
        const std::int32_t position = std::invoke(positionOf, customer);
        Require(
            position >= 0 && position < Core::Domain::CustomerArrivalTimeline::SlotCount, "A customer has no place.");
        Require(positions.insert(position).second, "Two customers stand on one place.");
        if (customer.State != State::WalkingIn) continue;
        const float x = std::invoke(walkOf, customer).XAt(now);
        Require(x >= previousX, "A customer overtakes another.");
        previousX = x;
    }
}

// Checks the queue and the income of a run with QueuedKitchenRules. `paid` returns a customer's payments so far, in the
// truck's unit: coins or half coins.
void CheckQueuedKitchen(
    const Core::Domain::TruckRun& run, const std::function<std::int32_t(const Core::Domain::QueuedCustomer&)>& paid);

}  // namespace Pelmora::Research
