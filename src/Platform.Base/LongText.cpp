/*
 * Reserves a string's memory and advises the system to back it with large pages.
 */
#include "Platform.Base/LongText.h"

#include <cstdint>

#include <sys/mman.h>

namespace Platform {

std::string MakeRoom(std::size_t size) {
    constexpr std::uintptr_t largePage = 1 << 21;
    std::string text;
    text.reserve(size);
    const auto start = reinterpret_cast<std::uintptr_t>(text.data());
    // Rounds inwards to whole pages of 2 MiB: 4 MiB starting at 3 MiB give the range from 4 to 6
    // MiB.
    const auto first = (start + largePage - 1) / largePage * largePage, last = (start + size) / largePage * largePage;
    // Only advice: without large pages all works as before.
    if (first < last) ::madvise(text.data() + (first - start), last - first, MADV_HUGEPAGE);
    return text;
}

}  // namespace Platform
