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

void OperationWaitState::NativePresentationEnded() {
    const std::scoped_lock lock(sync);
    for (const auto& entry : operations) {
        const auto operation = entry.lock();
        const bool hadItsScreenOpen = operation && operation->NativePresentation && operation->Presented;
        if (!hadItsScreenOpen) continue;
        operation->StartedAt = clock.Now().Milliseconds;
        operation->Presented = false;
    }
}

std::int64_t OperationWaitState::ElapsedMilliseconds() const {
    const auto now = clock.Now().Milliseconds;
    auto start = now;
    for (const auto& operation : Waiting()) start = std::min<std::int64_t>(start, operation->StartedAt);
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
