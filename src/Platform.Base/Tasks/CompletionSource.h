#pragma once

#include <memory>

#include "Platform.Base/Tasks/Task.h"

namespace Platform {

// Creates a task that ends when Complete is called. Copies of the source share this task. If all copies are destroyed
// earlier, the task is cancelled.
template <class T = void>
class CompletionSource {
public:
    CompletionSource() : owner(std::make_shared<Owner>()) {}

    Platform::Task<T> Task() const { return Platform::Task<T>(*owner->state); }
    bool IsDone() const noexcept { return owner->state->IsDone(); }

    // Ends the task with this result. Returns false if the task has already ended.
    template <class... Result>
    bool Complete(Result&&... result) const {
        if (IsDone()) return false;
        if constexpr (!std::is_void_v<T>) owner->state->Set(T(std::forward<Result>(result)...));
        owner->state->Complete();
        return true;
    }
    bool Fail(std::exception_ptr failure) const {
        if (IsDone()) return false;
        owner->state->Fail(std::move(failure));
        return true;
    }
    bool Cancel() const { return Fail(std::make_exception_ptr(OperationCanceledException())); }

private:
    class State final : public Detail::ResultState<T> {
        void Destroy() noexcept override { delete this; }
    };
    struct Owner {
        State* state = new State;
        ~Owner() {
            if (!state->IsDone()) state->Fail(std::make_exception_ptr(OperationCanceledException()));
            state->Release();
        }
    };
    std::shared_ptr<Owner> owner;
};

}  // namespace Platform
