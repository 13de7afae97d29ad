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

// One thing that a customer of the run wants, and whether they got it.
struct BaseRamenDemand {
    const BaseRamenDemandFixture& Fixture;
    BaseRamenDemandState State = BaseRamenDemandState::Active;

    std::int32_t DemandSequence() const { return Fixture.DemandSequence; }
    const std::string& ItemId() const { return Fixture.ItemId; }
    const std::optional<Truck0RamenRecipeFixture>& Recipe() const { return Fixture.Recipe; }
    std::int32_t RevenueCoins() const { return Fixture.RevenueCoins; }
    // Whether it is still open and this would fill it; a tea has no recipe.
    bool IsFor(std::string_view itemId, std::optional<std::string_view> recipeKey) const {
        return State == BaseRamenDemandState::Active && ItemId() == itemId &&
            (!recipeKey || Fixture.RecipeKey() == *recipeKey);
    }
};

// A customer of the run, from the moment they appear until long after they left. It stays where it was built.
struct BaseRamenCustomer {
    const BaseRamenCustomerFixture Fixture;
    const std::int64_t ArrivalSequence;  // from 1
    const std::int64_t PatienceMilliseconds;
    std::vector<BaseRamenDemand> Demands;
    BaseRamenCustomerState State = BaseRamenCustomerState::Spawning;
    std::int64_t ActivatedAtMs = -1;  // when they began to wait
    std::int32_t PositionIndex = -1;  // place in the queue, 0 at the front; -1 for none
    // From when on a newcomer may count the place as free.
    std::int64_t QueueSpaceAvailableAtMs = std::numeric_limits<std::int64_t>::max();
    std::optional<Core::Domain::CustomerArrivalTimeline> ArrivalTimeline;  // none in small runs: there they just appear

    BaseRamenCustomer(BaseRamenCustomerFixture fixture, std::int64_t arrivalSequence, const BaseRamenRunFixture& run);
    BaseRamenCustomer(const BaseRamenCustomer&) = delete;
    BaseRamenCustomer& operator=(const BaseRamenCustomer&) = delete;

    const std::string& CustomerId() const { return Fixture.CustomerId(); }
    bool DemandCompleted() const;
    bool DemandRemoved() const { return HasDemandInState(BaseRamenDemandState::Removed); }
    bool HasActiveDemand() const { return HasDemandInState(BaseRamenDemandState::Active); }
    bool HasDemandInState(BaseRamenDemandState state) const;
    // Whether they still keep a newcomer from a place in the queue.
    bool HoldsQueueSpace(std::int64_t now) const {
        return State != BaseRamenCustomerState::Released || QueueSpaceAvailableAtMs > now;
    }
};

}  // namespace Pelmora::Truck0::Domain
