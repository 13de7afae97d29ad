#pragma once

#include <deque>
#include <memory>

#include "Platform.Base/Tasks/Cancellation.h"

namespace Platform {

// A lock for coroutines, which wait for it in a queue. A coroutine that holds the lock must not enter it again.
//     auto lease = co_await lock.Enter(token);
class AsyncLock {
    struct State;

public:
    // Holds the lock until destroyed.
    class Lease {
    public:
        explicit Lease(std::shared_ptr<State> state) : state(std::move(state)) {}
        Lease(Lease&&) = default;
        Lease& operator=(Lease&& other) noexcept {
            std::swap(state, other.state);
            return *this;
        }
        ~Lease() { Release(); }
        void Release() {
            if (auto held = std::exchange(state, nullptr)) held->Leave();
        }

    private:
        std::shared_ptr<State> state;
    };

    // Waits for the lock. If the token is cancelled first, throws an OperationCanceledException.
    Task<Lease> Enter(CancellationToken token = {}) const { return state->Enter(std::move(token)); }
    bool IsTaken() const { return state->taken; }

private:
    struct State : std::enable_shared_from_this<State> {
        bool taken = false;
        std::deque<CompletionSource<>> waiting;
        Task<Lease> Enter(CancellationToken token);
        void Leave();
    };

    std::shared_ptr<State> state = std::make_shared<State>();
};

}  // namespace Platform
