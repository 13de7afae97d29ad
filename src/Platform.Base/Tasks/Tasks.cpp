#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <queue>
#include <thread>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/AsyncLock.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Platform {

namespace {

using Clock = std::chrono::steady_clock;
using Work = std::function<void()>;

struct Timer {
    Clock::time_point due;
    CompletionSource<> source;
    bool operator>(const Timer& other) const { return due > other.due; }
};

struct Queue {
    std::mutex lock;
    std::condition_variable arrived;
    std::vector<Work> ready, spare;  // `spare` is always empty; Drain reuses its memory
    std::priority_queue<Timer, std::vector<Timer>, std::greater<>> timers;

    std::vector<Work> TakeReady() {
        const std::scoped_lock held(lock);
        return std::exchange(ready, std::exchange(spare, {}));
    }
    void PutBack(std::vector<Work> done) {
        done.clear();
        const std::scoped_lock held(lock);
        spare = std::move(done);
    }
};

Queue& MainWork() {
    static auto& queue = *new Queue;  // never deleted: at exit, workers may still post to it
    return queue;
}

std::atomic<bool> isProgramEnding = false;

class WorkerPool {
public:
    WorkerPool() {
        for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 2u, 4u); ++i)
            threads.emplace_back([this] { Serve(); });
    }
    ~WorkerPool() {
        {
            const std::scoped_lock held(lock);
            isProgramEnding = true;
        }
        arrived.notify_all();
    }
    void Post(Work job, WorkerTurn turn) {
        {
            const std::scoped_lock held(lock);
            (turn == WorkerTurn::Next ? jobs : spareJobs).push_back(std::move(job));
        }
        arrived.notify_one();
    }

private:
    void Serve() {
        for (;;) {
            std::unique_lock held(lock);
            arrived.wait(held, [this] { return isProgramEnding || !jobs.empty() || !spareJobs.empty(); });
            auto& next = jobs.empty() ? spareJobs : jobs;
            if (next.empty()) return;  // the program ends
            auto job = std::move(next.front());
            next.pop_front();
            held.unlock();
            job();
        }
    }

    std::mutex lock;
    std::condition_variable arrived;
    std::deque<Work> jobs, spareJobs;
    std::vector<std::jthread> threads;  // must be the last member: the threads use the others until they end
};

// The first job must come from the main thread: its thread_local objects are destroyed before all static ones, even if
// a library calls exit(). So no job uses a static object that is already destroyed.
WorkerPool& Workers() {
    static WorkerPool* const workers = [] {
        thread_local WorkerPool pool;
        return &pool;
    }();
    return *workers;
}

Task<> Report(Task<void> task, std::string source) {
    try {
        co_await task;
    } catch (const OperationCanceledException&) {
    } catch (...) {
        LogFailure(source, std::current_exception());
    }
}

Task<> Signal(Task<> task, int index, CompletionSource<int> answer) {
    try {
        co_await task;
    } catch (...) {  // a task that failed has ended, too
    }
    answer.Complete(index);
}

}  // namespace

void Detail::PostResume(std::coroutine_handle<> waiter) {
    MainQueue::Post(waiter);
}

void Detail::PostToWorker(std::function<void()> job, WorkerTurn turn) {
    // At exit, the worker threads take no more jobs. Static destructors may still post some, which run here.
    if (isProgramEnding) return job();
    Workers().Post(std::move(job), turn);
}

bool IsProgramEnding() {
    return isProgramEnding;
}

void Forget(Task<void> task, std::string source) {
    (void)Report(std::move(task), std::move(source));
}

void MainQueue::Post(std::function<void()> work) {
    auto& queue = MainWork();
    {
        const std::scoped_lock held(queue.lock);
        queue.ready.push_back(std::move(work));
    }
    queue.arrived.notify_one();
}

void MainQueue::Drain() {
    auto& queue = MainWork();
    while (!queue.timers.empty() && queue.timers.top().due <= Clock::now()) {
        const auto due = queue.timers.top();
        queue.timers.pop();
        due.source.Complete();
    }
    bool isEmpty = false;
    do {
        auto ready = queue.TakeReady();
        isEmpty = ready.empty();
        for (auto& work : ready) {
            try {
                std::exchange(work, nullptr)();  // destroys captured objects at once
            } catch (...) {
                LogFailure("main queue", std::current_exception());
            }
        }
        queue.PutBack(std::move(ready));  // so that the next list of work reuses the memory of this list
    } while (!isEmpty);
}

Task<> MainQueue::Delay(std::chrono::milliseconds time) {
    const CompletionSource<> source;
    MainWork().timers.push({Clock::now() + time, source});
    return source.Task();
}

bool MainQueue::PumpUntil(const std::function<bool()>& condition, std::chrono::milliseconds limit) {
    const auto end = Clock::now() + limit;
    for (auto& queue = MainWork();;) {
        Drain();
        if (condition()) return true;
        if (Clock::now() >= end) return false;
        std::unique_lock held(queue.lock);
        // Waits only 1 ms at a time, because a timer that ends does not interrupt this wait.
        queue.arrived.wait_for(held, std::chrono::milliseconds(1), [&] { return !queue.ready.empty(); });
    }
}

CancellationRegistration CancellationToken::Register(std::function<void()> callback) const {
    if (!state) return {};
    if (state->requested) {
        callback();
        return {};
    }
    const int id = state->nextId++;
    state->callbacks.emplace(id, std::move(callback));
    return {state, id};
}

CancellationSource::CancellationSource() : state(std::make_shared<Detail::CancellationState>()) {}

CancellationSource::CancellationSource(std::initializer_list<CancellationToken> linked) : CancellationSource() {
    links = std::make_shared<std::vector<CancellationRegistration>>();
    for (const auto& token : linked) {
        links->push_back(token.Register([weak = std::weak_ptr(state)] {
            if (auto alive = weak.lock()) CancellationSource(alive).Cancel();
        }));
    }
}

void CancellationSource::Cancel() const {
    const auto held = state;
    if (held->requested.exchange(true)) return;
    while (!held->callbacks.empty()) held->callbacks.extract(held->callbacks.begin()).mapped()();
}

void CancellationSource::CancelAfter(std::chrono::milliseconds time) const {
    (void)[](CancellationSource source, std::chrono::milliseconds wait)->Task<> {
        co_await MainQueue::Delay(wait);
        source.Cancel();
    }
    (*this, time);
}

Task<int> FirstOf(Task<> first, Task<> second) {
    const CompletionSource<int> answer;
    (void)Signal(std::move(first), 0, answer);
    (void)Signal(std::move(second), 1, answer);
    co_return co_await answer.Task();
}

Task<AsyncLock::Lease> AsyncLock::State::Enter(CancellationToken token) {
    token.ThrowIfCancellationRequested();
    if (taken) {
        const CompletionSource<> turn;
        waiting.push_back(turn);
        const auto registration = token.Register([turn] { turn.Cancel(); });
        co_await turn.Task();  // waits until Leave passes the lock on to this coroutine
    }
    taken = true;
    co_return Lease(shared_from_this());
}

void AsyncLock::State::Leave() {
    taken = false;
    while (!waiting.empty()) {
        const auto next = waiting.front();
        waiting.pop_front();
        const bool isPassedOn = next.Complete();  // false if the waiting coroutine has been cancelled
        if (!isPassedOn) continue;
        taken = true;
        return;
    }
}

}  // namespace Platform
