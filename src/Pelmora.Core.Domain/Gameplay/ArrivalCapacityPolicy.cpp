#include "Pelmora.Core.Domain/Gameplay/ArrivalCapacityPolicy.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain::ArrivalCapacityPolicy {

bool CanSpawn(std::int32_t occupiedSlots, std::int32_t capacity) {
    if (occupiedSlots < 0) throw Platform::ArgumentOutOfRangeException("occupiedSlots");
    if (capacity < 1) throw Platform::ArgumentOutOfRangeException("capacity");
    return occupiedSlots < capacity;
}

bool ShouldAdvanceSchedule(bool canSpawn, FullQueueArrivalMode mode) {
    if (!Platform::IsDefined(mode)) throw Platform::ArgumentOutOfRangeException("mode");
    return canSpawn || mode == FullQueueArrivalMode::SkipAndContinue;
}

}  // namespace Pelmora::Core::Domain::ArrivalCapacityPolicy
