#pragma once

#include <chrono>
#include <functional>

#include "Platform.Base/Tasks/Task.h"

// The main thread's work: what waiting tasks go on with. The engine drains it once per frame.
namespace Platform::MainQueue {

// Adds work from any thread.
void Post(std::function<void()> work);
// Runs work until none is left, also what that work adds.
void Drain();

// Completes after a time of the monotonic clock.
Task<> Delay(std::chrono::milliseconds time);

// Drains until the condition holds or the time is over; says whether it held. For tests, tools and
// the end of the program, never from a frame.
bool PumpUntil(const std::function<bool()>& condition, std::chrono::milliseconds limit = std::chrono::seconds(30));

// Pumps until the task is done and gives its result.
template <class T>
T Await(Task<T> task) {
    if (!PumpUntil([&] { return task.IsDone(); })) throw TimeoutException("The task did not end in time.");
    return std::move(task).Result();
}

}  // namespace Platform::MainQueue
