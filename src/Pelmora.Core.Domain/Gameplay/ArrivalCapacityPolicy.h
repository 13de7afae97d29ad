#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// If the queue is full, the next customer waits for a free slot or, with SkipAndContinue, does not come at all.
enum class FullQueueArrivalMode : std::int32_t { RetainOneForLegacyReplay, SkipAndContinue };

constexpr auto EnumMembers(FullQueueArrivalMode) {
    return std::array{Platform::EnumMember{FullQueueArrivalMode::RetainOneForLegacyReplay, "RetainOneForLegacyReplay"},
        Platform::EnumMember{FullQueueArrivalMode::SkipAndContinue, "SkipAndContinue"}};
}

namespace ArrivalCapacityPolicy {

inline constexpr std::string_view SkipPolicyVersion = "skip-full-and-continue.v1";

bool CanSpawn(std::int32_t occupiedSlots, std::int32_t capacity);
// Whether to schedule the next arrival. False while a customer still waits for a free slot.
bool ShouldAdvanceSchedule(bool canSpawn, FullQueueArrivalMode mode);

}  // namespace ArrivalCapacityPolicy
}  // namespace Pelmora::Core::Domain
