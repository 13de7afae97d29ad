#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Application/Navigation/NavigationClock.h"

namespace Pelmora::Core::Application {

enum class PurchaseConfirmationState { Idle, Showing, Completed };

// Shows thanks for a purchase for one second.
class PurchaseConfirmation {
public:
    static constexpr int DisplayMilliseconds = 1000;

    explicit PurchaseConfirmation(const Domain::ISessionClock& clock) : clock(clock) {}

    // Starts showing the thanks. Returns false if this purchase already had its thanks since Clear().
    bool Start(std::string operationId);
    // Must be called in every frame. Returns true once, one second after the thanks appeared.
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
