#pragma once

#include <cstddef>
#include <functional>

namespace Pelmora::Research {

// Hears how much of some work is done, from 0 to 1, and never on two threads at once.
using Progress = std::function<void(double)>;

// Does so many pieces of work on all cores, each once and in any order. When one fails, no other begins, and the whole
// fails like it.
void ForEachInParallel(std::size_t count, const std::function<void(std::size_t)>& work, const Progress& progress = {});

}  // namespace Pelmora::Research
