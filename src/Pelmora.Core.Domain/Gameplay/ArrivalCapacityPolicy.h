#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// Whether a customer who arrives while the queue is full comes later, when a slot is free, or not at all.
enum class FullQueueArrivalMode : std::int32_t { RetainOneForLegacyReplay, SkipAndContinue };

constexpr auto EnumMembers(FullQueueArrivalMode) {
    return std::array{Platform::EnumMember{FullQueueArrivalMode::RetainOneForLegacyReplay, "RetainOneForLegacyReplay"},
        Platform::EnumMember{FullQueueArrivalMode::SkipAndContinue, "SkipAndContinue"}};
}

namespace ArrivalCapacityPolicy {

inline constexpr std::string_view SkipPolicyVersion = "skip-full-and-continue.v1";

bool CanSpawn(std::int32_t occupiedSlots, std::int32_t capacity);
// Whether to schedule the next arrival now. False if the customer who has just arrived must wait for a free slot first.
bool ShouldAdvanceSchedule(bool canSpawn, FullQueueArrivalMode mode);

}  // namespace ArrivalCapacityPolicy
}  // namespace Pelmora::Core::Domain
