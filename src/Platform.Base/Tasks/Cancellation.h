#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <map>
#include <memory>

#include "Platform.Base/Tasks/Task.h"

namespace Platform {

namespace Detail {
struct CancellationState {
    std::atomic<bool> requested = false;
    std::map<int, std::function<void()>> callbacks;
    int nextId = 0;
};
}  // namespace Detail

// Keeps a callback registered with a token. The destructor removes the callback.
class CancellationRegistration {
public:
    CancellationRegistration() = default;
    CancellationRegistration(std::weak_ptr<Detail::CancellationState> state, int id)
        : state(std::move(state)), id(id) {}
    CancellationRegistration(CancellationRegistration&&) noexcept = default;
    CancellationRegistration& operator=(CancellationRegistration&& other) noexcept {
        std::swap(state, other.state);
        std::swap(id, other.id);
        return *this;
    }
    ~CancellationRegistration() {
        if (auto alive = state.lock()) alive->callbacks.erase(id);
    }

private:
    std::weak_ptr<Detail::CancellationState> state;
    int id = 0;
};

// Tells running work that its result is no longer wanted. A default token is never cancelled. Any thread may check a
// token; only the main thread may register callbacks.
class CancellationToken {
public:
    CancellationToken() = default;
    explicit CancellationToken(std::shared_ptr<Detail::CancellationState> state) : state(std::move(state)) {}

    bool IsCancellationRequested() const { return state && state->requested; }
    void ThrowIfCancellationRequested() const {
        if (IsCancellationRequested()) throw OperationCanceledException();
    }
    // Calls the callback when the token is cancelled, or at once if it already is.
    [[nodiscard]] CancellationRegistration Register(std::function<void()> callback) const;

private:
    std::shared_ptr<Detail::CancellationState> state;
};

// Creates a token and can cancel it. The token is also cancelled if one of the `linked` tokens is.
class CancellationSource {
public:
    CancellationSource();
    explicit CancellationSource(std::initializer_list<CancellationToken> linked);

    CancellationToken Token() const { return CancellationToken(state); }
    bool IsCancellationRequested() const { return state->requested; }
    void Cancel() const;
    void CancelAfter(std::chrono::milliseconds time) const;

private:
    explicit CancellationSource(std::shared_ptr<Detail::CancellationState> state) : state(std::move(state)) {}

    std::shared_ptr<Detail::CancellationState> state;
    std::shared_ptr<std::vector<CancellationRegistration>> links;
};

// Waits for the task's result, but throws an OperationCanceledException if the token is cancelled. The task itself goes
// on.
template <class T>
Task<T> WithCancellation(Task<T> task, CancellationToken token);

// Waits until one of the two tasks ends or fails. Returns 0 if that was `first`, 1 if it was `second`.
Task<int> FirstOf(Task<> first, Task<> second);

}  // namespace Platform

#include "Platform.Base/Tasks/CompletionSource.h"

namespace Platform {

namespace Detail {
template <class T>
Task<> Relay(Task<T> task, CompletionSource<T> answer) {
    try {
        if constexpr (std::is_void_v<T>) {
            co_await task;
            answer.Complete();
        } else {
            answer.Complete(co_await task);
        }
    } catch (...) {
        answer.Fail(std::current_exception());
    }
}
}  // namespace Detail

template <class T>
Task<T> WithCancellation(Task<T> task, CancellationToken token) {
    if (task.IsDone()) co_return co_await task;
    CompletionSource<T> answer;
    const auto registration = token.Register([answer] { answer.Cancel(); });
    (void)Detail::Relay(std::move(task), answer);
    co_return co_await answer.Task();
}

}  // namespace Platform
