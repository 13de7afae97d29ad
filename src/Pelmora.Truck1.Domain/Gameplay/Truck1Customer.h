#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Recipe.h"

namespace Pelmora::Truck1::Domain {

// Whoever is served or has lost patience keeps the place for a moment, until the release.
enum class Truck1CustomerState : std::int32_t { WalkingIn, Waiting, Completed, TimedOut, Released };

struct Truck1Customer {
    std::int64_t Sequence;  // from 1, in the order in which they came
    Truck1Order Order;
    std::int32_t StationSlot;  // place in the queue, from 0
    Core::Domain::CustomerArrivalTimeline ArrivalTimeline;
    Truck1CustomerState State = Truck1CustomerState::WalkingIn;
    std::int64_t WaitingAtMilliseconds = 0;
    std::int64_t ReactionStartedAtMilliseconds = 0;
    bool MainDishDelivered = false, SoftserveDelivered = false;

    std::string CustomerId() const { return "customer-" + std::to_string(Sequence); }
    bool IsOrderComplete() const { return MainDishDelivered && (!Order.WantsSoftserve() || SoftserveDelivered); }
};

}  // namespace Pelmora::Truck1::Domain
