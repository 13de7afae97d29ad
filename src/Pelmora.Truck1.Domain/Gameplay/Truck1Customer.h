#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Recipe.h"

namespace Pelmora::Truck1::Domain {

// Customers who are Completed or TimedOut keep their position in the queue for 2 seconds, until they are Released.
enum class Truck1CustomerState : std::int32_t { WalkingIn, Waiting, Completed, TimedOut, Released };

struct Truck1Customer {
    std::int64_t Sequence;  // the order of arrival, from 1
    Truck1Order Order;
    std::int32_t StationSlot;  // position in the queue, from 0
    Core::Domain::CustomerArrivalTimeline ArrivalTimeline;
    Truck1CustomerState State = Truck1CustomerState::WalkingIn;
    std::int64_t WaitingAtMilliseconds = 0;
    std::int64_t ReactionStartedAtMilliseconds = 0;
    bool MainDishDelivered = false, SoftserveDelivered = false;

    std::string CustomerId() const { return "customer-" + std::to_string(Sequence); }
    bool IsOrderComplete() const { return MainDishDelivered && (!Order.WantsSoftserve() || SoftserveDelivered); }
};

}  // namespace Pelmora::Truck1::Domain
