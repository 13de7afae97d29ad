#include "Pelmora.Core.Application/Navigation/OperationWaitState.h"

#include <algorithm>

namespace Pelmora::Core::Application {

OperationWaitState::Lease OperationWaitState::Begin(bool nativePresentation) {
    const std::scoped_lock lock(sync);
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
    const auto waiting = Waiting();
    if (waiting.empty()) return 0;
    const auto oldest = std::ranges::min_element(waiting, {}, &Operation::StartedAt);
    return std::max<std::int64_t>(0, clock.Now().Milliseconds - (*oldest)->StartedAt);
}

std::vector<std::shared_ptr<OperationWaitState::Operation>> OperationWaitState::Waiting() const {
    const std::scoped_lock lock(sync);
    std::vector<std::shared_ptr<Operation>> waiting;
    for (const auto& entry : operations)
        if (auto operation = entry.lock(); operation && !operation->Presented) waiting.push_back(std::move(operation));
    return waiting;
}

}  // namespace Pelmora::Core::Application
