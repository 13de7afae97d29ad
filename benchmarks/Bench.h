#pragma once

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <functional>
#include <limits>
#include <string_view>

// Figures that the game is held to. A file of benchmarks/<Module>/ adds its own:
//     static const Bench::Case travel("travel", [] { Bench::Report("travel-replay-growth", ratio, "x", 20); });
namespace Bench {

class Case {
public:
    Case(std::string_view name, std::function<void()> run);
};

// Prints one line: name, value, unit, limit, and "ok" or "over".
void Report(std::string_view name, double value, std::string_view unit, double limit);

// How often this thread has asked for memory so far.
std::size_t Allocations();

// What the whole process holds at the moment, in bytes: all that was asked for and not given back.
std::size_t Memory();

// This thread's own work so far, in seconds: other programs do not count.
double Work();

// The shortest time of several runs, in seconds.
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
