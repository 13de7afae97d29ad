/*
 * Checks that vectors made inside an arena outlive the arena object, and that its memory is
 * returned once the last of them is gone.
 */
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "Platform.Base/Arena.h"

namespace Platform {
namespace {

TEST(Arena, IsGivenBackWithTheLastThingInIt) {
    using Numbers = std::vector<int, ArenaAllocator<int>>;
    const auto held = Arena::Held();
    std::vector<Numbers> kept, brief;
    {
        const Arena arena;
        // Every thousandth vector is kept, 10 in all, scattered among 9,990 brief ones.
        for (int i = 0; i < 10'000; ++i) (i % 1'000 ? brief : kept).emplace_back(100, i);
        kept.emplace_back(1'000'000, 7);  // larger than any page
    }
    // The brief ones are freed on another thread than the one that made them.
    std::thread([&] { brief.clear(); }).join();
    for (int i = 0; i < 10; ++i) EXPECT_EQ(kept[static_cast<std::size_t>(i)], Numbers(100, i * 1'000));
    EXPECT_EQ(kept.back(), Numbers(1'000'000, 7));
    kept.clear();
    EXPECT_EQ(Arena::Held(), held);
}

}  // namespace
}  // namespace Platform
