#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

#include "Pelmora.Core.Domain/Time/ISessionClock.h"

namespace Pelmora::Core::Application {

// Tells for how long the player has been waiting for a service of the phone. Safe to use from any thread.
class OperationWaitState {
    struct Operation {
        std::atomic<std::int64_t> StartedAt;
        const bool NativePresentation;
        std::atomic<bool> Presented = false;
    };

public:
    // The wait for one operation; ends when it goes.
    class Lease {
    public:
        explicit Lease(std::shared_ptr<Operation> operation) : operation(std::move(operation)) {}
        Lease(Lease&&) = default;
        Lease& operator=(Lease&&) = default;

        // The service shows something itself: the player waits no longer. So far nobody uses it.
        void MarkPresented() {
            if (operation) operation->Presented = true;
        }
        void Release() { operation.reset(); }

    private:
        std::shared_ptr<Operation> operation;
    };

    explicit OperationWaitState(const Domain::ISessionClock& clock) : clock(clock) {}

    // `nativePresentation`: the service will take over the screen, which shows when the game loses the focus.
    Lease Begin(bool nativePresentation);
    // So far only tests use these two: our services show what they have in the game's own window.
    void NativePresentationTookFocus();
    // The player has done what it asked for, and waits again.
    void NativePresentationEnded();

    bool IsWaiting() const { return !Waiting().empty(); }
    // Since the oldest operation that the player still waits for.
    std::int64_t ElapsedMilliseconds() const;

private:
    std::vector<std::shared_ptr<Operation>> Waiting() const;

    const Domain::ISessionClock& clock;
    mutable std::mutex sync;
    std::vector<std::weak_ptr<Operation>> operations;
};

}  // namespace Pelmora::Core::Application
