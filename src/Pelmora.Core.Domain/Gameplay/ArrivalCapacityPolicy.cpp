/*
 * Decides whether a new customer finds room and whether the arrival schedule moves on.
 */
#include "Pelmora.Core.Domain/Gameplay/ArrivalCapacityPolicy.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain::ArrivalCapacityPolicy {

bool CanSpawn(std::int32_t occupiedSlots, std::int32_t capacity) {
    Platform::RequireAtLeast(occupiedSlots, 0, "occupiedSlots");
    Platform::RequireAtLeast(capacity, 1, "capacity");
    // With a capacity of 5, 4 occupied slots leave room and 5 do not.
    return occupiedSlots < capacity;
}

bool ShouldAdvanceSchedule(bool canSpawn, FullQueueArrivalMode mode) {
    Platform::RequireDefined(mode, "mode");
    return canSpawn || mode == FullQueueArrivalMode::SkipAndContinue;
}

}  // namespace Pelmora::Core::Domain::ArrivalCapacityPolicy
