#include "Bench.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace {

using namespace Platform;

// Must not be inlined, or the compiler may remove the memory allocation that is counted.
[[gnu::noinline]] Task<int> Ready() {
    co_return 1;
}

Task<> AwaitTimes(int times) {
    for (int i = 0; i < times; ++i) co_await Ready();
}

const Bench::Case awaiting("awaiting a finished task", [] {
    constexpr int times = 1000;
    const std::size_t before = Bench::Allocations();
    MainQueue::Await(AwaitTimes(times));
    // Each call of a coroutine needs one allocation: `times` calls of Ready and one call of AwaitTimes.
    const double extra = static_cast<double>(Bench::Allocations() - before) - times - 1;
    Bench::Report("task-extra-allocations", extra / times, "each", 0.01);
});

}  // namespace
