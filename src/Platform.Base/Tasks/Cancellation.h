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

// Takes its callback back when it goes.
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

// Tells work that its result is no longer wanted. A default token is never cancelled. Any thread may ask; callbacks
// belong to the main thread.
class CancellationToken {
public:
    CancellationToken() = default;
    explicit CancellationToken(std::shared_ptr<Detail::CancellationState> state) : state(std::move(state)) {}

    bool IsCancellationRequested() const { return state && state->requested; }
    void ThrowIfCancellationRequested() const {
        if (IsCancellationRequested()) throw OperationCanceledException();
    }
    // Calls back once when the token is cancelled, at once when it already is.
    [[nodiscard]] CancellationRegistration Register(std::function<void()> callback) const;

private:
    std::shared_ptr<Detail::CancellationState> state;
};

// Cancels its tokens, by hand, after a time, or together with the tokens that it is linked to.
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

// The task's result, or a cancellation as soon as the token is cancelled; the work itself goes on.
template <class T>
Task<T> WithCancellation(Task<T> task, CancellationToken token);

// Completes when the first of two tasks has ended, with 0 or 1, whatever the outcome.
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
