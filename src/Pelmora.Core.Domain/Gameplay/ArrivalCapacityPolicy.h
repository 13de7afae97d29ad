#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// What becomes of an arrival that finds the queue full: it waits for a free place, or it is dropped.
enum class FullQueueArrivalMode : std::int32_t { RetainOneForLegacyReplay, SkipAndContinue };

constexpr auto EnumMembers(FullQueueArrivalMode) {
    return std::array{Platform::EnumMember{FullQueueArrivalMode::RetainOneForLegacyReplay, "RetainOneForLegacyReplay"},
        Platform::EnumMember{FullQueueArrivalMode::SkipAndContinue, "SkipAndContinue"}};
}

namespace ArrivalCapacityPolicy {

inline constexpr std::string_view SkipPolicyVersion = "skip-full-and-continue.v1";

bool CanSpawn(std::int32_t occupiedSlots, std::int32_t capacity);
// Whether the next arrival is planned although this one may have found no place.
bool ShouldAdvanceSchedule(bool canSpawn, FullQueueArrivalMode mode);

}  // namespace ArrivalCapacityPolicy
}  // namespace Pelmora::Core::Domain
