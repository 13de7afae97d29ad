#pragma once

#include <cstddef>
#include <functional>

namespace Pelmora::Research {

// Receives the share of the work that is done, from 0 to 1. Never called on two threads at once.
using Progress = std::function<void(double)>;

// Calls work(0) to work(count - 1) on all cores, in any order. After an exception no further call starts, and the
// exception is rethrown here.
void ForEachInParallel(std::size_t count, const std::function<void(std::size_t)>& work, const Progress& progress = {});

}  // namespace Pelmora::Research
