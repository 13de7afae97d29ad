/*
 * Works out how long a customer waits and when that time runs out.
 */
#include "Pelmora.Core.Domain/Gameplay/CustomerPatiencePolicy.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain::CustomerPatiencePolicy {

using Platform::ArgumentOutOfRangeException;
using Platform::CheckedAdd;
using Platform::RequireAtLeast;

std::int64_t CalculateMilliseconds(std::int64_t baseMilliseconds, std::int64_t ownershipDeltaMilliseconds) {
    RequireAtLeast(baseMilliseconds, 1, "baseMilliseconds");
    const auto effective = CheckedAdd(baseMilliseconds, ownershipDeltaMilliseconds);
    // The delta may be negative: 30000 with -5000 gives 25000. A sum below 1 would leave no time
    // to wait.
    if (effective < 1)
        throw ArgumentOutOfRangeException("ownershipDeltaMilliseconds", "Effective patience must be positive.");
    return effective;
}

SessionTime DeadlineFromWaiting(SessionTime waitingAt, std::int64_t effectiveMilliseconds) {
    // A patience of 0 would put the deadline at waitingAt itself.
    RequireAtLeast(effectiveMilliseconds, 1, "effectiveMilliseconds");
    return waitingAt.Add(effectiveMilliseconds);
}

}  // namespace Pelmora::Core::Domain::CustomerPatiencePolicy
