#include <csignal>
#include <cstdlib>
#include <random>
#include <thread>

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"

namespace Pelmora::Integrations {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;

constexpr auto FolderVariable = "PELMORA_TEST_FOLDER";

// Writes the next revision's number at the beginning and the end of a large save, so that a half-written file is
// noticed.
Platform::Task<std::int64_t> WriteNext(SaveGameAccess access) {
    auto save = co_await SaveGameTransaction::BeginAsync(access);
    const auto next = save.Revision() + 1;
    save.Document.SetInt64({"economy"}, "revision", next);
    save.Document.SetString({"filling"}, "text", std::string(200'000, static_cast<char>('a' + next % 26)));
    save.Document.SetInt64({"travel"}, "revision", next);
    co_return co_await save.CommitAsync();
}

SaveGameAccess Open(const std::string& folder, std::string player = "abc") {
    const auto store = std::make_shared<AtomicFileSaveStore>(folder, "savegame.json");
    return {std::make_shared<SaveGameRepository>(store), std::move(player), "Cannot load from {0}: {1}"};
}

// Starts this program again to save in the folder. It runs only `test`, one of the SaveHelper tests, which are disabled
// otherwise.
pid_t Start(const std::string& test, const std::filesystem::path& folder, const posix_spawn_file_actions_t* actions) {
    ::setenv(FolderVariable, folder.c_str(), 1);
    std::string program = "/proc/self/exe", filter = "--gtest_filter=SaveHelper.DISABLED_" + test,
                disabled = "--gtest_also_run_disabled_tests";
    char* const arguments[] = {program.data(), filter.data(), disabled.data(), nullptr};
    pid_t process = 0;
    EXPECT_EQ(posix_spawn(&process, program.c_str(), actions, nullptr, arguments, environ), 0);
    return process;
}

// WriteAndDie runs this in a second process. Prints the number of each revision that is safely on the disk.
TEST(SaveHelper, DISABLED_SavesUntilItIsKilled) {
    const auto access = Open(std::getenv(FolderVariable));
    for (;;) std::printf("saved %ld\n", static_cast<long>(Await(WriteNext(access)))), std::fflush(stdout);
}

// Starts a process that saves, kills it this long after its first save, and returns the last revision that it printed.
std::int64_t WriteAndDie(const std::filesystem::path& folder, std::chrono::microseconds time) {
    int pipe[2];
    if (::pipe(pipe)) return -1;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, pipe[1], STDOUT_FILENO);
    posix_spawn_file_actions_addclose(&actions, pipe[0]);
    const pid_t writer = Start("SavesUntilItIsKilled", folder, &actions);
    posix_spawn_file_actions_destroy(&actions);
    ::close(pipe[1]);  // so that the output ends when the writer dies

    std::int64_t last = -1;
    std::jthread killer;
    FILE* output = ::fdopen(pipe[0], "r");
    for (char line[256]; std::fgets(line, sizeof line, output);) {
        long revision = 0;
        if (std::sscanf(line, "saved %ld", &revision) != 1) continue;
        last = revision;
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

TEST(SaveProcess, AKilledGameLosesNoFinishedSave) {
    const SaveFolder save;
    const auto folder = save.Store->DirectoryPath();
    std::mt19937 random(std::random_device{}());
    for (int round = 0; round < 20; ++round) {
        const auto time = std::chrono::microseconds(random() % 20'000);
        const auto told = WriteAndDie(folder, time);
        ASSERT_GE(told, 0) << "the writer saved nothing";

        const auto loaded = Await(save.Repository()->LoadAsync());
        ASSERT_EQ(loaded.Status, SaveGameLoadStatus::LoadedPrimary) << loaded.ErrorCode;
        const auto found = loaded.Envelope->Revision();
        EXPECT_TRUE(found == told || found == told + 1) << "told " << told << ", found " << found;
        const auto& payload = loaded.Envelope->Payload();
        EXPECT_EQ(payload.TryGetInt64({"economy"}, "revision"), found);
        EXPECT_EQ(payload.TryGetInt64({"travel"}, "revision"), found);
    }
}

constexpr int Rounds = 50;

TEST(SaveHelper, DISABLED_SavesInASecondProcess) {
    for (int round = 0; round < Rounds; ++round) Await(WriteNext(Open(std::getenv(FolderVariable), "other")));
}

TEST(SaveProcess, TwoGamesOnOneFolderTakeTurns) {
    const SaveFolder save;
    const auto folder = save.Store->DirectoryPath();
    const pid_t other = Start("SavesInASecondProcess", folder, nullptr);
    for (int round = 0; round < Rounds; ++round) Await(WriteNext(Open(folder)));
    ::waitpid(other, nullptr, 0);

    const auto loaded = Await(save.Repository()->LoadAsync());
    ASSERT_EQ(loaded.Status, SaveGameLoadStatus::LoadedPrimary);
    EXPECT_EQ(loaded.Envelope->Revision(), 2 * Rounds - 1) << "every save is one revision";
}

}  // namespace
}  // namespace Pelmora::Integrations
