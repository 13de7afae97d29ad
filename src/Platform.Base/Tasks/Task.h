#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Platform.Base/Errors.h"

// Asynchronous work on the main thread.
//
// A coroutine that returns Task<T> starts at once, like a normal function. When it has to wait, its caller goes on, and
// the main queue resumes the coroutine later. A task can be copied, and awaited more than once or not at all.
//
// A coroutine may outlive its caller. Therefore:
// - Take parameters by value, and keep no string_view across an await.
// - A lambda with captures must not be a coroutine.
// - A member function that is a coroutine may use its object after an await only if the class derives from
//   std::enable_shared_from_this. The object then lives until the coroutine ends.
namespace Platform {

template <class T = void>
class Task;

namespace Detail {

void PostResume(std::coroutine_handle<> waiter);

// The state of a task, shared by all its copies. Only the main thread may use it.
class TaskState {
public:
    bool IsDone() const noexcept { return done; }
    void Wait(std::coroutine_handle<> waiter) { waiters.push_back(waiter); }
    void Retain() noexcept { ++owners; }
    void Release() noexcept {
        if (--owners == 0) Destroy();
    }
    bool IsUnique() const noexcept { return owners == 1; }

    void Complete() noexcept {
        done = true;
        for (auto waiter : std::exchange(waiters, {})) PostResume(waiter);
    }
    void Fail(std::exception_ptr error) noexcept {
        failure = std::move(error);
        Complete();
    }

protected:
    TaskState() = default;
    TaskState(const TaskState&) = delete;
    virtual ~TaskState() = default;
    virtual void Destroy() noexcept = 0;

    std::exception_ptr failure;

private:
    std::vector<std::coroutine_handle<>> waiters;
    int owners = 1;  // the first owner is the coroutine or CompletionSource that sets the result
    bool done = false;
};

template <class T>
class ResultState : public TaskState {
public:
    void Set(T result) { value.emplace(std::move(result)); }
    T& Result() {
        if (failure) std::rethrow_exception(failure);
        return *value;
    }

private:
    std::optional<T> value;
};

template <>
class ResultState<void> : public TaskState {
public:
    void Result() const {
        if (failure) std::rethrow_exception(failure);
    }
};

template <class T>
class Promise;

template <class T>
class PromiseBase : public ResultState<T> {
public:
    PromiseBase() = default;
    // C++ calls this constructor if the coroutine is a member function of `object`.
    template <class Object, class... Parameters>
        requires requires(Object& object) { object.shared_from_this(); }
    explicit PromiseBase(Object& object, Parameters&...) : owner(object.shared_from_this()) {}

    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        owner.reset();
        struct Finish {
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<Promise<T>> coroutine) noexcept {
                coroutine.promise().Complete();
                coroutine.promise().Release();
            }
            void await_resume() noexcept {}
        };
        return Finish{};
    }
    void unhandled_exception() noexcept { this->failure = std::current_exception(); }

private:
    std::shared_ptr<const void> owner;  // keeps the coroutine's `this` alive until the coroutine ends

    void Destroy() noexcept override {
        std::coroutine_handle<Promise<T>>::from_promise(static_cast<Promise<T>&>(*this)).destroy();
    }
};

}  // namespace Detail

template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = Detail::Promise<T>;

    explicit Task(Detail::ResultState<T>& shared) : state(&shared) { state->Retain(); }
    Task(const Task& other) : state(other.state) { state->Retain(); }
    Task(Task&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    Task& operator=(Task other) noexcept {
        std::swap(state, other.state);
        return *this;
    }
    ~Task() {
        if (state) state->Release();
    }

    bool IsDone() const noexcept { return state->IsDone(); }
    // Returns the task's result or throws its exception. The task must have ended.
    T Result() const& {
        RequireEnd();
        return state->Result();
    }
    // Returns the result without copying it, unless the task has other copies.
    T Result() && {
        RequireEnd();
        return Take();
    }

    auto operator co_await() const& noexcept { return Awaiter{*this}; }
    auto operator co_await() && noexcept { return Awaiter{std::move(*this)}; }

private:
    struct Awaiter {
        Task task;
        bool await_ready() const noexcept { return task.IsDone(); }
        void await_suspend(std::coroutine_handle<> waiter) { task.state->Wait(waiter); }
        T await_resume() { return task.Take(); }
    };

    void RequireEnd() const {
        if (!IsDone()) throw InvalidOperationException("The task has not ended yet.");
    }
    T Take() {
        if constexpr (std::is_void_v<T>) {
            state->Result();
        } else {
            T& result = state->Result();
            if constexpr (std::is_copy_constructible_v<T>)
                if (!state->IsUnique()) return result;
            return std::move(result);
        }
    }

    Detail::ResultState<T>* state;
};

template <class T>
class Detail::Promise final : public Detail::PromiseBase<T> {
public:
    using Detail::PromiseBase<T>::PromiseBase;
    Task<T> get_return_object() { return Task<T>(*this); }
    template <class U = T>
    void return_value(U&& result) {
        this->Set(T(std::forward<U>(result)));
    }
};

template <>
class Detail::Promise<void> final : public Detail::PromiseBase<void> {
public:
    using Detail::PromiseBase<void>::PromiseBase;
    Task<void> get_return_object() { return Task<void>(*this); }
    void return_void() noexcept {}
};

// Call this for a task that nothing awaits. Logs its exception, except a cancellation, under the name `source`.
void Forget(Task<void> task, std::string source);

}  // namespace Platform
