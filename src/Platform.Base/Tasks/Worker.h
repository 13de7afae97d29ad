#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "Platform.Base/Tasks/CompletionSource.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Platform {

// When a worker thread runs a job. Next: before all Spare jobs. Spare: only if no other job waits.
enum class WorkerTurn { Next, Spare };

namespace Detail {
void PostToWorker(std::function<void()> job, WorkerTurn turn = WorkerTurn::Next);
}

// Runs a function on a worker thread. The task ends on the main thread with the function's result or exception. The
// function must own all data that it uses, and must not use tasks.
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
    // The main thread destroys the job, because no other thread may use the job's task.
    Detail::PostToWorker(
        [job = std::move(job)]() mutable {
            job->Run();
            MainQueue::Post([job = std::move(job)] { job->Finish(); });
        },
        turn);
    return task;
}

// Whether the program is ending. A job on a worker thread must then stop waiting for other processes.
bool IsProgramEnding();

// Destroys a large object on a worker thread, because that would take too long for a frame. The caller must pass the
// last reference to it.
template <class T>
void ReleaseOnWorker(T large) {
    Detail::PostToWorker([held = std::make_shared<T>(std::move(large))] {});
}

}  // namespace Platform
