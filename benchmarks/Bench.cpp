/*
 * Collects the cases that other files register before main starts, runs them one after the other,
 * and remembers whether a value went over its limit or a case threw. That one flag decides the
 * exit code. The global operator new is replaced as well, so that a case can compare allocation
 * counts from before and after its work.
 */
#include "Bench.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <exception>
#include <new>
#include <vector>

#include <malloc.h>

#include "Platform.Base/Log.h"

namespace Bench {

namespace {

struct Entry {
    std::string_view name;
    std::function<void()> run;
};

// A static inside the function is built on first use. Cases register from the static objects of
// other files, whose order of construction is not fixed, so a plain global vector might not exist
// yet.
std::vector<Entry>& Cases() {
    static std::vector<Entry> cases;
    return cases;
}

bool over = false;
// One counter per thread, so it needs no lock, and allocations by other threads do not disturb a
// measurement.
thread_local std::size_t allocations = 0;

}  // namespace

Case::Case(std::string_view name, std::function<void()> run) {
    Cases().push_back({name, std::move(run)});
}

void Report(std::string_view name, double value, std::string_view unit, double limit) {
    // A value equal to its limit is still ok. A NaN compares as false and therefore counts as
    // over.
    const bool ok = value <= limit;
    over |= !ok;
    std::printf("%-40.*s %12.4g %-6.*s limit %-10.4g %s\n", static_cast<int>(name.size()), name.data(), value,
        static_cast<int>(unit.size()), unit.data(), limit, ok ? "ok" : "over");
    std::fflush(stdout);
}

std::size_t Allocations() {
    return allocations;
}

double CpuTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

std::size_t Memory() {
    const auto used = mallinfo2();
    // Large blocks that malloc maps directly are not part of uordblks, so hblkhd is added.
    return used.uordblks + used.hblkhd;
}

}  // namespace Bench

void* operator new(std::size_t size) {
    ++Bench::allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

// Runs all cases, or only the case whose name is the first argument.
int main(int count, char** arguments) {
    for (const auto& [name, run] : Bench::Cases()) {
        if (count > 1 && name != arguments[1]) continue;
        try {
            run();
        } catch (const std::exception& error) {
            std::printf("%.*s failed: %s\n", static_cast<int>(name.size()), name.data(), error.what());
            // A case that throws counts as over its limit, and the cases after it still run.
            Bench::over = true;
        }
    }
    return Platform::ExitCode(Bench::over);
}
