/*
 * Checks that equal texts share one stored copy, also when several threads create and drop them at
 * once and while the program ends.
 */
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "Platform.Base/SharedText.h"

namespace Platform {
namespace {

TEST(SharedText, IsStoredOnceAndComparesLikeAString) {
    // The second text is put together at run time, so it comes from a different buffer than the
    // first.
    const SharedText id("truck0.settlement.1"), same(std::string("truck0.settlement.") + "1"), other("truck0");
    EXPECT_EQ(id, same);
    // Equal addresses show that the characters are stored once.
    EXPECT_EQ(id.View().data(), same.View().data());
    EXPECT_NE(id, other);
    EXPECT_LT(other, id);
    EXPECT_EQ(id, "truck0.settlement.1");
    EXPECT_EQ("for " + other, "for truck0");
    EXPECT_TRUE(SharedText("").empty());
    EXPECT_EQ(SharedText(""), SharedText());
    // The length counts, not the first zero character.
    EXPECT_EQ(SharedText(std::string_view("a\0b", 3)).View().size(), 3u);
}

TEST(SharedText, ThreadsCanCreateAndDestroyTheSameTexts) {
    std::vector<std::thread> threads;
    std::atomic<int> wrong = 0;
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([&] {
            for (int i = 0; i < 20'000; ++i) {
                // Just seven texts are used in turn, so the threads keep creating and destroying
                // the same ones at the same time.
                const auto expected = "id." + std::to_string(i % 7);
                const SharedText text(expected), again(expected);
                const std::vector copies(3, text);
                wrong += text != expected || !(copies.back() == again);
            }
        });
    for (auto& thread : threads) thread.join();
    EXPECT_EQ(wrong, 0);
}

TEST(SharedText, CanBeCreatedWhileTheProgramEnds) {
    static const struct Late {
        ~Late() {
            // No test can report a failure this late, so the program aborts instead.
            if (SharedText("late") != "late") std::abort();
        }
    } late;
    EXPECT_EQ(SharedText("late"), "late");
}

}  // namespace
}  // namespace Platform
