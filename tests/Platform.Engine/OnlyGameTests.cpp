/*
 * Checks what happens when a game is started again on a save that is already in use: one start
 * gets the game, and the others call it to the front, wait until it closes, or kill it if it stays
 * silent. Threads play the starts, and a forked child plays the game that hangs.
 */
#include <atomic>
#include <csignal>
#include <future>
#include <vector>

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Platform.Base/TemporaryPath.h"
#include "Platform.Engine/OnlyGame.h"

namespace Platform {
namespace {

using namespace std::chrono_literals;

TEST(OnlyGameTest, FourStartsOpenOneGameAndBringItToTheFront) {
    const TemporaryPath folder, link;
    // Both paths lead to one folder, so a start through the link must find the game that was
    // opened through the folder.
    std::filesystem::create_directory(folder);
    std::filesystem::create_directory_symlink(folder, link);
    std::atomic<int> opened = 0, sentAway = 0, calls = 0;
    std::vector<std::future<void>> starts;
    for (const auto& way : {folder / "save", link / "save", folder / "save", link / "save"})
        starts.push_back(std::async(std::launch::async, [&, way] {
            const auto game = OnlyGame::Open(way);
            ++(game ? opened : sentAway);
            // Only one start opens the game. The other three wait in Open until that game calls IsCalled.
            while (game && opened + sentAway < 4) calls += game->IsCalled();
        }));
    // The future of std::async waits for its thread when it is destroyed, so the counts are final
    // after this.
    starts.clear();
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(calls, 3);
}

TEST(OnlyGameTest, ANewStartWaitsForAGameThatIsClosing) {
    const TemporaryPath folder, other;
    auto closing = OnlyGame::Open(folder);
    EXPECT_TRUE(OnlyGame::Open(other)) << "another save has a game of its own";
    auto next = std::async(std::launch::async, [&] { return OnlyGame::Open(folder).has_value(); });
    EXPECT_EQ(next.wait_for(100ms), std::future_status::timeout);
    closing.reset();
    EXPECT_TRUE(next.get());
}

TEST(OnlyGameTest, AGameThatDoesNotAnswerIsKilled) {
    const TemporaryPath folder;
    int ready[2];
    ASSERT_EQ(::pipe(ready), 0);
    const auto child = ::fork();
    if (child == 0) {
        const auto game = OnlyGame::Open(folder);
        // The byte is sent once the child holds the game, and SIGSTOP then keeps it from
        // answering.
        if (::write(ready[1], "", 1) == 1) ::raise(SIGSTOP);
        ::_exit(0);
    }
    char byte;
    ASSERT_EQ(::read(ready[0], &byte, 1), 1);
    EXPECT_TRUE(OnlyGame::Open(folder, 100ms));
    int end = 0;
    ::waitpid(child, &end, 0);
    EXPECT_TRUE(WIFSIGNALED(end) && WTERMSIG(end) == SIGKILL);
}

}  // namespace
}  // namespace Platform
