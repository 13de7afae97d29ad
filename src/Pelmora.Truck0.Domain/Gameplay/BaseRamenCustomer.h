#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Truck0::Domain {

enum class BaseRamenCustomerState : std::int32_t {
    Spawning,
    WalkingIn,
    Waiting,
    Satisfied,
    TimedOut,
    WalkingOut,
    Released,
};

constexpr auto EnumMembers(BaseRamenCustomerState) {
    using enum BaseRamenCustomerState;
    return std::array{Platform::EnumMember{Spawning, "Spawning"}, Platform::EnumMember{WalkingIn, "WalkingIn"},
        Platform::EnumMember{Waiting, "Waiting"}, Platform::EnumMember{Satisfied, "Satisfied"},
        Platform::EnumMember{TimedOut, "TimedOut"}, Platform::EnumMember{WalkingOut, "WalkingOut"},
        Platform::EnumMember{Released, "Released"}};
}

enum class BaseRamenDemandState : std::int32_t { Active, Delivered, Removed };

constexpr auto EnumMembers(BaseRamenDemandState) {
    using enum BaseRamenDemandState;
    return std::array{Platform::EnumMember{Active, "Active"}, Platform::EnumMember{Delivered, "Delivered"},
        Platform::EnumMember{Removed, "Removed"}};
}

// One dish of a customer's order, and whether it was delivered.
struct BaseRamenDemand {
    const BaseRamenDemandFixture& Fixture;
    BaseRamenDemandState State = BaseRamenDemandState::Active;

    std::int32_t DemandSequence() const { return Fixture.DemandSequence; }
    const std::string& ItemId() const { return Fixture.ItemId; }
    const std::optional<Truck0RamenRecipeFixture>& Recipe() const { return Fixture.Recipe; }
    std::int32_t RevenueCoins() const { return Fixture.RevenueCoins; }
    // Whether the customer still waits for this dish. Tea has no recipe key.
    bool IsFor(std::string_view itemId, std::optional<std::string_view> recipeKey) const {
        return State == BaseRamenDemandState::Active && ItemId() == itemId &&
            (!recipeKey || Fixture.RecipeKey() == *recipeKey);
    }
};

// A customer of the run. Cannot be copied, because the dishes in Demands hold references to data in Fixture.
struct BaseRamenCustomer {
    const BaseRamenCustomerFixture Fixture;
    const std::int64_t ArrivalSequence;  // from 1
    const std::int64_t PatienceMilliseconds;
    std::vector<BaseRamenDemand> Demands;
    BaseRamenCustomerState State = BaseRamenCustomerState::Spawning;
    std::int64_t ActivatedAtMs = -1;  // when the customer began to wait; -1 before
    std::int32_t PositionIndex = -1;  // position in the queue, from 0 at the front; -1 after leaving
    // When the customer's position in the queue becomes free; `max()` while that is unknown.
    std::int64_t QueueSpaceAvailableAtMs = std::numeric_limits<std::int64_t>::max();
    std::optional<Core::Domain::CustomerArrivalTimeline> ArrivalTimeline;  // none if the customer appears at once

    BaseRamenCustomer(BaseRamenCustomerFixture fixture, std::int64_t arrivalSequence, const BaseRamenRunFixture& run);
    BaseRamenCustomer(const BaseRamenCustomer&) = delete;
    BaseRamenCustomer& operator=(const BaseRamenCustomer&) = delete;

    const std::string& CustomerId() const { return Fixture.CustomerId(); }
    bool DemandCompleted() const;
    bool DemandRemoved() const { return HasDemandInState(BaseRamenDemandState::Removed); }
    bool HasActiveDemand() const { return HasDemandInState(BaseRamenDemandState::Active); }
    bool HasDemandInState(BaseRamenDemandState state) const;
    // Whether the customer's position in the queue is taken. It becomes free a moment after the customer has left.
    bool HoldsQueueSpace(std::int64_t now) const {
        return State != BaseRamenCustomerState::Released || QueueSpaceAvailableAtMs > now;
    }
};

}  // namespace Pelmora::Truck0::Domain
