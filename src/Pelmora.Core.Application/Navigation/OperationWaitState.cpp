/*
 * Tracks waits through weak references, while each Lease owns its operation, so releasing or
 * destroying the lease ends the wait. The queries work on a list that Waiting copies under the
 * lock.
 */
#include "Pelmora.Core.Application/Navigation/OperationWaitState.h"

#include <algorithm>

namespace Pelmora::Core::Application {

OperationWaitState::Lease OperationWaitState::Begin(bool nativePresentation) {
    const std::scoped_lock lock(sync);
    // Ended operations leave the list only here; until then Waiting skips them.
    std::erase_if(operations, [](const auto& operation) { return operation.expired(); });
    auto operation = std::make_shared<Operation>(clock.Now().Milliseconds, nativePresentation);
    operations.push_back(operation);
    return Lease(std::move(operation));
}

void OperationWaitState::NativePresentationTookFocus() {
    for (const auto& operation : Waiting())
        if (operation->NativePresentation) operation->Presented = true;
}

std::int64_t OperationWaitState::ElapsedMilliseconds() const {
    const auto now = clock.Now().Milliseconds;
    // Starting from `now` gives 0 without any waits, and never a negative time if another thread
    // begins one meanwhile.
    auto start = now;
    for (const auto& operation : Waiting()) start = std::min(start, operation->StartedAt);
    return now - start;
}

std::vector<std::shared_ptr<OperationWaitState::Operation>> OperationWaitState::Waiting() const {
    const std::scoped_lock lock(sync);
    std::vector<std::shared_ptr<Operation>> waiting;
    for (const auto& entry : operations)
        if (auto operation = entry.lock(); operation && !operation->Presented) waiting.push_back(std::move(operation));
    return waiting;
}

}  // namespace Pelmora::Core::Application
