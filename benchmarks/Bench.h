#pragma once

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <functional>
#include <limits>
#include <string_view>

// Measures the game's speed and memory against limits. Each file in benchmarks/<Module>/ adds its own cases:
//     static const Bench::Case travel("travel", [] { Bench::Report("travel-replay-growth", ratio, "x", 20); });
namespace Bench {

class Case {
public:
    Case(std::string_view name, std::function<void()> run);
};

// Prints the value and its limit on one line. If a value is over its limit, the program returns 1 at the end.
void Report(std::string_view name, double value, std::string_view unit, double limit);

// Number of memory allocations by this thread so far.
std::size_t Allocations();

// Bytes that the whole process has allocated and not freed yet.
std::size_t Memory();

// CPU time of this thread so far, in seconds.
double CpuTime();

// Runs the function several times and returns the shortest time, in seconds.
template <class Function>
double Seconds(Function&& function, int runs = 5) {
    double best = std::numeric_limits<double>::infinity();
    for (int i = 0; i < runs; ++i) {
        const auto start = std::chrono::steady_clock::now();
        function();
        best = std::min(best, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    return best;
}

}  // namespace Bench
