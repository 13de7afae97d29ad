/*
 * Kills a saving process at random moments and checks that the next load finds a complete save.
 * The test program starts itself again as the writer, which reports each finished revision through
 * a pipe. The parent remembers the last report, loads the save after the kill and compares the
 * two. Both sides must use the same folder, which travels in an environment variable.
 */
#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <random>
#include <thread>

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"

namespace Pelmora::Integrations {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;

constexpr auto FolderVariable = "PELMORA_CRASH_FOLDER";

// Writes the next revision's number into two features and fills the save up, so that a mixture would show.
Platform::Task<std::int64_t> WriteNext(SaveGameAccess access) {
    auto save = co_await SaveGameTransaction::BeginAsync(access);
    const auto next = save.Revision() + 1;
    save.Document.SetInt64({"economy"}, "revision", next);
    // The letter changes with each revision, so two neighbouring saves differ in all 200,000
    // characters.
    save.Document.SetString({"filling"}, "text", std::string(200'000, static_cast<char>('a' + next % 26)));
    save.Document.SetInt64({"travel"}, "revision", next);
    co_return co_await save.CommitAsync();
}

// The process that gets killed: it saves without end and tells each revision that is safe.
TEST(SaveCrash, DISABLED_Writer) {
    const auto store = std::make_shared<AtomicFileSaveStore>(std::getenv(FolderVariable), "savegame.json");
    const SaveGameAccess access{std::make_shared<SaveGameRepository>(store), "abc", "Cannot load from {0}: {1}"};
    // Prints only after the commit has finished. Output to a pipe is buffered, so without the
    // flush the parent would learn of a revision much later.
    for (;;) std::printf("saved %ld\n", static_cast<long>(Await(WriteNext(access)))), std::fflush(stdout);
}

// Runs the writer, kills it after some time from its first save on, and gives the last revision it told.
std::int64_t WriteAndDie(const std::filesystem::path& folder, std::chrono::microseconds time) {
    int pipe[2];
    if (::pipe(pipe)) return -1;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, pipe[1], STDOUT_FILENO);
    posix_spawn_file_actions_addclose(&actions, pipe[0]);
    ::setenv(FolderVariable, folder.c_str(), 1);
    std::string program = "/proc/self/exe", filter = "--gtest_filter=SaveCrash.DISABLED_Writer",
                disabled = "--gtest_also_run_disabled_tests";
    char* const arguments[] = {program.data(), filter.data(), disabled.data(), nullptr};
    pid_t writer = 0;
    const int failure = posix_spawn(&writer, program.c_str(), &actions, nullptr, arguments, environ);
    // The parent also closes its own writing end next. If that stayed open, the reading loop would
    // not end after the writer's death.
    posix_spawn_file_actions_destroy(&actions);
    ::close(pipe[1]);
    EXPECT_EQ(failure, 0);

    std::int64_t last = -1;
    std::jthread killer;
    FILE* output = ::fdopen(pipe[0], "r");
    for (char line[256]; std::fgets(line, sizeof line, output);) {
        long revision = 0;
        // Skips the lines that the test framework prints itself.
        if (std::sscanf(line, "saved %ld", &revision) != 1) continue;
        last = revision;
        // The clock starts at the first save, so that slow start-up does not use up the time.
        // Reading goes on meanwhile and still catches the reports made before the kill.
        if (!killer.joinable())
            killer = std::jthread([=] {
                std::this_thread::sleep_for(time);
                ::kill(writer, SIGKILL);
            });
    }
    std::fclose(output);
    ::waitpid(writer, nullptr, 0);
    return last;
}

TEST(SaveCrash, AKilledGameFindsItsLastSave) {
    const SaveFolder save;
    const auto folder = save.Store->DirectoryPath();
    std::mt19937 random(std::random_device{}());
    // The rounds share one folder, so each writer continues from the save that the last kill left
    // behind.
    for (int round = 0; round < 20; ++round) {
        const auto time = std::chrono::microseconds(random() % 20'000);
        const auto told = WriteAndDie(folder, time);
        ASSERT_GE(told, 0) << "the writer saved nothing";

        const auto loaded = Await(save.Repository()->LoadAsync());
        // A fallback to the backup would not be enough: the primary file itself must be whole
        // after each kill.
        ASSERT_EQ(loaded.Status, SaveGameLoadStatus::LoadedPrimary) << loaded.ErrorCode;
        const auto found = loaded.Envelope->Revision();
        // The writer can die after a commit but before its report, so after "saved 7" revision 8
        // is right as well.
        EXPECT_TRUE(found == told || found == told + 1) << "told " << told << ", found " << found;
        const auto& payload = loaded.Envelope->Payload();
        EXPECT_EQ(payload.TryGetInt64({"economy"}, "revision"), found);
        EXPECT_EQ(payload.TryGetInt64({"travel"}, "revision"), found);
    }
}

}  // namespace
}  // namespace Pelmora::Integrations
