#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Application/Navigation/NavigationClock.h"

namespace Pelmora::Core::Application {

enum class PurchaseConfirmationState { Idle, Showing, Completed };

// Thanks for a purchase for one second, once for each, then lets its owner move on.
class PurchaseConfirmation {
public:
    static constexpr int DisplayMilliseconds = 1000;

    explicit PurchaseConfirmation(const Domain::ISessionClock& clock) : clock(clock) {}

    // False when this purchase has been shown already.
    bool Start(std::string operationId);
    // True once, when the time is over.
    bool Tick();
    void Clear();

    PurchaseConfirmationState State() const { return state; }
    bool IsShowing() const { return state == PurchaseConfirmationState::Showing; }
    const std::string& OperationId() const { return operationId; }

private:
    NavigationClock clock;
    std::int64_t shownAt = 0;
    PurchaseConfirmationState state = PurchaseConfirmationState::Idle;
    std::string operationId;
};

}  // namespace Pelmora::Core::Application
