/*
 * Shows one acknowledgement at a time, and only Clear makes room for another. The ID is kept until
 * then, so Start recognizes a repeated purchase even after the display has ended.
 */
#include "Pelmora.Core.Application/Navigation/PurchaseConfirmation.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

bool PurchaseConfirmation::Start(std::string id) {
    if (Platform::IsBlank(id))
        throw Platform::ArgumentException("A committed operation ID is required.", "operationId");
    if (state != PurchaseConfirmationState::Idle) {
        if (id == operationId) return false;
        throw Platform::InvalidOperationException("Clear the previous purchase acknowledgement first.");
    }
    shownAt = clock.ReadMilliseconds();
    operationId = std::move(id);
    state = PurchaseConfirmationState::Showing;
    return true;
}

bool PurchaseConfirmation::Tick() {
    // At 999 milliseconds this is still false, at 1000 it goes on. The changed state then makes
    // later calls return false.
    if (!IsShowing() || clock.ReadMilliseconds() - shownAt < DisplayMilliseconds) return false;
    state = PurchaseConfirmationState::Completed;
    return true;
}

void PurchaseConfirmation::Clear() {
    state = PurchaseConfirmationState::Idle;
    operationId.clear();
}

}  // namespace Pelmora::Core::Application
