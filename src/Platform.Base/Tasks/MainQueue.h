#pragma once

#include <chrono>
#include <functional>

#include "Platform.Base/Tasks/Task.h"

// Work for the main thread, such as coroutines to resume. The engine calls Drain once per frame.
namespace Platform::MainQueue {

// Adds work. Any thread may call it.
void Post(std::function<void()> work);
// Runs all work, also work that is added meanwhile, until the queue is empty.
void Drain();

// A task that completes after this time, even if the computer's date changes.
Task<> Delay(std::chrono::milliseconds time);

// Runs the queue until the condition is true or the time is over. Returns whether the condition is true. It blocks, so
// it is only for tests, tools and the end of the program, never for a frame.
bool PumpUntil(const std::function<bool()>& condition, std::chrono::milliseconds limit = std::chrono::seconds(30));

// Runs the queue until the task is done and returns its result. Throws a TimeoutException after 30 seconds.
template <class T>
T Await(Task<T> task) {
    if (!PumpUntil([&] { return task.IsDone(); })) throw TimeoutException("The task did not end in time.");
    return std::move(task).Result();
}

}  // namespace Platform::MainQueue
