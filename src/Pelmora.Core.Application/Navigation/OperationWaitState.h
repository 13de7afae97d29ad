#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

#include "Pelmora.Core.Domain/Time/ISessionClock.h"

namespace Pelmora::Core::Application {

// Measures how long the player has been waiting for an operation, so that the game can show a waiting ring. Any thread
// may use it.
class OperationWaitState {
    struct Operation {
        const std::int64_t StartedAt;
        const bool NativePresentation;        // whether the phone will show its own screen for the operation
        std::atomic<bool> Presented = false;  // whether the phone has shown that screen
    };

public:
    // The player's wait for one operation. It ends when this object is destroyed.
    class Lease {
    public:
        explicit Lease(std::shared_ptr<Operation> operation) : operation(std::move(operation)) {}
        Lease(Lease&&) = default;
        Lease& operator=(Lease&&) = default;

        // Ends the player's wait, because the phone now shows a system dialog. So far nothing uses it.
        void MarkPresented() {
            if (operation) operation->Presented = true;
        }
        void Release() { operation.reset(); }

    private:
        std::shared_ptr<Operation> operation;
    };

    explicit OperationWaitState(const Domain::ISessionClock& clock) : clock(clock) {}

    // Begins a wait. `nativePresentation` tells whether the phone will show its own screen, for example to sign in.
    Lease Begin(bool nativePresentation);
    // Call this when the phone opens a system dialog, such as its sign-in. It ends the player's wait for all operations
    // with such a dialog. So far only tests use it.
    void NativePresentationTookFocus();

    bool IsWaiting() const { return !Waiting().empty(); }
    // The time since the longest wait began; 0 if the player waits for nothing.
    std::int64_t ElapsedMilliseconds() const;

private:
    std::vector<std::shared_ptr<Operation>> Waiting() const;

    const Domain::ISessionClock& clock;
    mutable std::mutex sync;
    std::vector<std::weak_ptr<Operation>> operations;
};

}  // namespace Pelmora::Core::Application
