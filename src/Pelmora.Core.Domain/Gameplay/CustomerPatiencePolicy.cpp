#include "Pelmora.Core.Domain/Gameplay/CustomerPatiencePolicy.h"

namespace Pelmora::Core::Domain::CustomerPatiencePolicy {

using Platform::ArgumentOutOfRangeException;
using Platform::CheckedAdd;

std::int32_t AddPurchasedDecorationDelta(std::int32_t currentMilliseconds, std::int32_t effectMilliseconds) {
    if (currentMilliseconds < 0) throw ArgumentOutOfRangeException("currentMilliseconds");
    if (effectMilliseconds < 0) throw ArgumentOutOfRangeException("effectMilliseconds");
    return CheckedAdd(currentMilliseconds, effectMilliseconds);
}

std::int64_t CalculateMilliseconds(std::int64_t baseMilliseconds, std::int64_t ownershipDeltaMilliseconds) {
    if (baseMilliseconds < 1) throw ArgumentOutOfRangeException("baseMilliseconds");
    const auto effective = CheckedAdd(baseMilliseconds, ownershipDeltaMilliseconds);
    if (effective < 1)
        throw ArgumentOutOfRangeException("ownershipDeltaMilliseconds", "Effective patience must be positive.");
    return effective;
}

SessionTime DeadlineFromWaiting(SessionTime waitingAt, std::int64_t effectiveMilliseconds) {
    if (effectiveMilliseconds < 1) throw ArgumentOutOfRangeException("effectiveMilliseconds");
    return waitingAt.Add(effectiveMilliseconds);
}

}  // namespace Pelmora::Core::Domain::CustomerPatiencePolicy
