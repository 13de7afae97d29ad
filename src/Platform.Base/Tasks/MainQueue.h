#pragma once

#include <chrono>
#include <functional>

#include "Platform.Base/Tasks/Task.h"

// Work for the main thread, such as coroutines to resume. The engine calls Drain once per frame.
namespace Platform::MainQueue {

// Adds work that the main thread will do. Any thread may call this function.
void Post(std::function<void()> work);
// Runs work until the queue is empty.
void Drain();

// Returns a task that ends after this time.
Task<> Delay(std::chrono::milliseconds time);

// Runs the queue until the condition is true. Returns false if that takes longer than `limit`. This blocks the game, so
// use it only in tests, in tools and at the end of the program.
bool PumpUntil(const std::function<bool()>& condition, std::chrono::milliseconds limit = std::chrono::seconds(30));

// Runs the queue until the task is done and returns its result. Throws a TimeoutException after 30 seconds.
template <class T>
T Await(Task<T> task) {
    if (!PumpUntil([&] { return task.IsDone(); })) throw TimeoutException("The task did not end in time.");
    return std::move(task).Result();
}

}  // namespace Platform::MainQueue
