#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Time/SessionTime.h"

// How long customers wait: the truck's basic time plus the bonus of its decorations.
namespace Pelmora::Core::Domain::CustomerPatiencePolicy {

std::int64_t CalculateMilliseconds(std::int64_t baseMilliseconds, std::int64_t ownershipDeltaMilliseconds);
SessionTime DeadlineFromWaiting(SessionTime waitingAt, std::int64_t effectiveMilliseconds);

}  // namespace Pelmora::Core::Domain::CustomerPatiencePolicy
