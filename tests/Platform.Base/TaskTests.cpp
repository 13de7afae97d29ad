/*
 * Tests coroutine tasks together with the main queue, the workers, the lock and cancellation. A
 * task runs at once up to its first unfinished wait, and completing what it waits for merely
 * queues the rest. The tests therefore drain or pump the main queue before they look at results.
 * Shared step lists record how far each coroutine has come.
 */
#include <atomic>
#include <thread>

#include <gtest/gtest.h>

#include "Platform.Base/Tasks/AsyncLock.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Platform {
namespace {

using Steps = std::shared_ptr<std::vector<std::string>>;

// The list is passed as a shared pointer by value, so the coroutine keeps it alive while it is
// suspended.
Task<int> Twice(Task<int> number, Steps steps) {
    steps->push_back("starts");
    const int value = co_await number;
    steps->push_back("goes on");
    co_return 2 * value;
}

// The lock is passed by value too, and its copies stand for the same lock. The lease is held until
// the work is done and the coroutine ends, which lets the next one in.
Task<> Visit(AsyncLock lock, std::string name, Task<> work, Steps steps, CancellationToken token) {
    const auto lease = co_await lock.Enter(token);
    steps->push_back(name);
    co_await work;
}

TEST(Task, StartsAtOnceAndResumesFromTheMainQueue) {
    const auto steps = std::make_shared<std::vector<std::string>>();
    const CompletionSource<int> number;
    const auto task = Twice(number.Task(), steps);
    EXPECT_EQ(*steps, std::vector<std::string>{"starts"});

    number.Complete(21);
    EXPECT_FALSE(task.IsDone()) << "a waiter never runs inside the code that completes";
    MainQueue::Drain();
    EXPECT_EQ(task.Result(), 42);
    EXPECT_EQ(task.Result(), 42) << "a result can be read more than once";

    // The source is already complete, so there is no wait and no need to drain the queue.
    EXPECT_TRUE(Twice(number.Task(), steps).IsDone()) << "awaiting a finished task goes on inline";
}

TEST(Task, ThrowsItsFailureInTheWaitingTask) {
    const auto steps = std::make_shared<std::vector<std::string>>();
    const CompletionSource<int> number;
    const auto task = Twice(number.Task(), steps);
    number.Fail(std::make_exception_ptr(InvalidDataException("spoiled")));
    EXPECT_THROW(MainQueue::Await(task), InvalidDataException);
}

TEST(Task, IsCancelledIfItsSourceIsDestroyed) {
    const auto steps = std::make_shared<std::vector<std::string>>();
    auto number = std::make_optional<CompletionSource<int>>();
    const auto task = Twice(number->Task(), steps);
    // The optional lets the test destroy the source while the task still waits. The waiter is then
    // cancelled instead of waiting forever.
    number.reset();
    EXPECT_THROW(MainQueue::Await(task), OperationCanceledException);
}

TEST(Task, PassesResultsAndFailuresFromWorkersToTheMainThread) {
    const auto main = std::this_thread::get_id();
    EXPECT_NE(MainQueue::Await(RunOnWorker([] { return std::this_thread::get_id(); })), main);
    EXPECT_THROW(MainQueue::Await(RunOnWorker([] { throw IOException("full"); })), IOException);
    // A result that can't be copied must get across as well.
    EXPECT_EQ(*MainQueue::Await(RunOnWorker([] { return std::make_unique<int>(7); })), 7);
}

TEST(Task, OnAWorkerCanUseStaticObjectsUntilItEnds) {
    // This flag has no destructor to run, so the job can still read it while the program ends.
    static std::atomic<bool> isDestroyed = false;
    MainQueue::Await(RunOnWorker([] {}));
    // Created after the first job, so static objects of the workers would outlive it.
    static const struct Table {
        ~Table() { isDestroyed = true; }
    } table;
    // When this program ends, the job is still running.
    (void)RunOnWorker([] {
        // Long enough for the job to outlast the test. Static objects must not be destroyed until
        // it has finished.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        if (isDestroyed) std::abort();
    });
}

TEST(Task, SpareJobsRunOnlyWhenNoOtherJobWaits) {
    // The jobs refer to these locals, so the test must wait for all of them before it returns.
    std::atomic<bool> begins = false;
    std::atomic<int> spare = 0;
    std::vector<Task<>> running;
    for (int job = 0; job < 60; ++job)
        running.push_back(RunOnWorker(
            [&] {
                // Holds the workers back until everything is queued, so that the order of the
                // queue decides what runs next.
                begins.wait(false);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                ++spare;
            },
            WorkerTurn::Spare));
    // Queued last but as an ordinary job, so it overtakes the spare ones that haven't started. If
    // it had to wait its turn, it would see about 60 finished jobs.
    const auto next = RunOnWorker([&] { return spare.load(); });
    begins = true;
    begins.notify_all();
    EXPECT_LT(MainQueue::Await(next), 30);
    for (const auto& task : running) MainQueue::Await(task);
}

TEST(Task, OfAMethodKeepsTheObjectAlive) {
    struct Cook : std::enable_shared_from_this<Cook> {
        Task<int> Wait(Task<> signal) const {
            co_await signal;
            co_return portions;
        }
        int portions = 3;
    };
    const CompletionSource<> signal;
    auto cook = std::make_shared<Cook>();
    const std::weak_ptr<Cook> seen = cook;
    const auto served = cook->Wait(signal.Task());
    // Now only the suspended coroutine owns the object, whose member it reads after the wait.
    cook.reset();
    EXPECT_FALSE(seen.expired());
    signal.Complete();
    EXPECT_EQ(MainQueue::Await(served), 3);
    // The finished coroutine lets go of the object, while the task keeps just the result.
    EXPECT_TRUE(seen.expired()) << "although the task is still held";

    // An object that no shared pointer owns can't be kept alive, so the call itself throws before
    // anything is awaited.
    Cook onTheStack;
    EXPECT_THROW((void)onTheStack.Wait(signal.Task()), std::bad_weak_ptr);
}

TEST(AsyncLock, ServesWaitingTasksInOrderAndSkipsCancelledOnes) {
    const auto steps = std::make_shared<std::vector<std::string>>();
    const AsyncLock lock;
    const CompletionSource<> first, second;
    const CancellationSource impatient;
    // The first visitor gets the lock at once and holds it until its work completes. The other two
    // queue up behind it.
    const auto a = Visit(lock, "a", first.Task(), steps, {});
    const auto b = Visit(lock, "b", second.Task(), steps, impatient.Token());
    const auto c = Visit(lock, "c", second.Task(), steps, {});
    // Cancelled while it waits, so it leaves the queue without ever recording its step.
    impatient.Cancel();
    MainQueue::Drain();
    EXPECT_THROW(b.Result(), OperationCanceledException);
    EXPECT_EQ(*steps, std::vector<std::string>{"a"});

    // The lock passes straight to "c", past the cancelled one.
    first.Complete();
    MainQueue::Drain();
    EXPECT_EQ(*steps, (std::vector<std::string>{"a", "c"}));
    second.Complete();
    MainQueue::Drain();
    EXPECT_TRUE(c.IsDone());
    EXPECT_FALSE(lock.IsTaken());
}

TEST(Cancellation, AlsoCancelsLinkedTokensAndEndsWaiting) {
    const CancellationSource outer;
    const CancellationSource linked{outer.Token()};
    const CompletionSource<int> never;
    // The source never completes, so only the token can end this wait. Cancelling the outer source
    // must reach it through the linked one.
    const auto waiting = WithCancellation(never.Task(), linked.Token());
    const auto race = FirstOf(MainQueue::Delay(std::chrono::hours(1)), MainQueue::Delay({}));
    outer.Cancel();
    EXPECT_THROW(MainQueue::Await(waiting), OperationCanceledException);
    // The result is the position of the task that finished first: the delay of zero, at 1, and not
    // the hour at 0.
    EXPECT_EQ(MainQueue::Await(race), 1);

    const CancellationSource deadline;
    deadline.CancelAfter(std::chrono::milliseconds(1));
    // The deadline passes while the queue is pumped, with nobody calling Cancel.
    EXPECT_TRUE(MainQueue::PumpUntil([&] { return deadline.IsCancellationRequested(); }));
}

}  // namespace
}  // namespace Platform
