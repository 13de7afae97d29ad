#include "Bench.h"

#include <cstdlib>
#include <new>

#include "Platform.Base/Tasks/MainQueue.h"

namespace {

std::size_t allocations = 0;

}  // namespace

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

using namespace Platform;

Task<int> Ready() { co_return 1; }

Task<int> AwaitTimes(int times) {
    int sum = 0;
    for (int i = 0; i < times; ++i) sum += co_await Ready();
    co_return sum;
}

const Bench::Case awaiting("awaiting a finished task", [] {
    constexpr int times = 1000;
    const std::size_t before = allocations;
    const int sum = MainQueue::Await(AwaitTimes(times));
    // One coroutine a call, and the one that awaits.
    Bench::Report("task-extra-allocations", static_cast<double>(allocations - before - sum - 1) / times, "each", 0.01);
});

}  // namespace
