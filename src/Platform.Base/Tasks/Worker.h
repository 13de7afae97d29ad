#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "Platform.Base/Tasks/CompletionSource.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Platform {

// What nobody waits for yet gives way to everything else.
enum class WorkerTurn { Next, Spare };

namespace Detail {
void PostToWorker(std::function<void()> job, WorkerTurn turn = WorkerTurn::Next);
}

// Runs a function on a worker thread; the task ends on the main thread with what it returned or threw. The function
// must own what it uses and touch no task.
template <class Function>
auto RunOnWorker(Function function, WorkerTurn turn = WorkerTurn::Next) -> Task<std::invoke_result_t<Function&>> {
    using Result = std::invoke_result_t<Function&>;
    struct Job {
        Function function;
        CompletionSource<Result> source;
        std::exception_ptr failure;
        std::conditional_t<std::is_void_v<Result>, bool, std::optional<Result>> result{};

        void Run() {
            try {
                if constexpr (std::is_void_v<Result>) function();
                else result.emplace(function());
            } catch (...) {
                failure = std::current_exception();
            }
        }
        void Finish() {
            if (failure) source.Fail(failure);
            else if constexpr (std::is_void_v<Result>) source.Complete();
            else source.Complete(std::move(*result));
        }
    };
    auto job = std::make_shared<Job>(std::move(function));
    auto task = job->source.Task();
    // The last reference always ends on the main thread, where tasks live.
    Detail::PostToWorker(
        [job = std::move(job)]() mutable {
            job->Run();
            MainQueue::Post([job = std::move(job)] { job->Finish(); });
        },
        turn);
    return task;
}

// The program ends and waits for its workers: one that only waits for somebody else gives up.
bool IsProgramEnding();

// Lets go of something large on a worker thread, so that no frame waits until it is taken apart. Its last owner gives it
// away.
template <class T>
void ReleaseOnWorker(T large) {
    Detail::PostToWorker([held = std::make_shared<T>(std::move(large))] {});
}

}  // namespace Platform
