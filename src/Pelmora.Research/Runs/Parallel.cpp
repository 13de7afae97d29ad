/*
 * Runs `work` for the indexes below `count` on several threads and returns when all threads have
 * ended; the first exception stops new work and is thrown again to the caller.
 */
#include "Pelmora.Research/Runs/Parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace Pelmora::Research {

void ForEachInParallel(std::size_t count, const std::function<void(std::size_t)>& work, const Progress& progress) {
    std::atomic<std::size_t> next = 0;
    std::mutex mutex;
    std::size_t done = 0;
    std::exception_ptr failure;
    const auto serve = [&] {
        for (auto piece = next++; piece < count; piece = next++) {
            try {
                work(piece);
                const std::scoped_lock lock(mutex);
                // Under the lock, calls of `progress` never overlap and the share only grows.
                ++done;
                if (progress) progress(static_cast<double>(done) / static_cast<double>(count));
            } catch (...) {
                const std::scoped_lock lock(mutex);
                if (!failure) failure = std::current_exception();
                next = count;  // no further call starts
            }
        }
    };
    {
        // hardware_concurrency may return 0, so the lower bound keeps at least one thread.
        std::vector<std::jthread> threads(std::clamp<std::size_t>(std::thread::hardware_concurrency(), 1, 64));
        for (auto& thread : threads) thread = std::jthread(serve);
    }
    // The threads were joined at the end of the block above, so `failure` needs no lock here.
    if (failure) std::rethrow_exception(failure);
}

}  // namespace Pelmora::Research
