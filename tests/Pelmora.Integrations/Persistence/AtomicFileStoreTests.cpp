/*
 * Checks on real files that a save is replaced as a whole and that the text before it stays as a
 * backup. Each commit writes a temporary file first and then puts it in the place of the primary
 * file. Tests provoke leftovers, foreign changes, cancellation and a full disk, and then compare
 * primary and backup as one joined string. A replaced C library function and the process-wide file
 * size limit simulate the system's failures.
 */
#include <atomic>
#include <cerrno>
#include <csignal>

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "Pelmora.Integrations/Persistence/SaveFolder.h"

namespace {
// The first test sets this to false and then to true, so the tests after it use the real system
// call.
std::atomic<bool> filesCanChangePlaces = true;
}

// Replaces the C library's function, which some file systems do not support. A test simulates that.
extern "C" int renameat2(int fromFolder, const char* from, int toFolder, const char* to, unsigned flags) noexcept {
    // Uses the raw system call, because calling renameat2 by name would end up in this function
    // again. On failure, syscall also sets errno and returns -1.
    if (filesCanChangePlaces) return static_cast<int>(::syscall(SYS_renameat2, fromFolder, from, toFolder, to, flags));
    errno = ENOSYS;
    return -1;
}

namespace Pelmora::Integrations {
namespace {

using Platform::MainQueue::Await;

StoredText Text(std::string text) {
    return std::make_shared<const std::string>(std::move(text));
}

TEST(AtomicFileStore, KeepsTheLastTextAsBackup) {
    for (const bool canChangePlaces : {false, true}) {
        filesCanChangePlaces = canChangePlaces;
        const SaveFolder save;
        EXPECT_EQ(Await(save.Store->ReadPrimaryAsync({})), nullptr);

        Await(save.Store->CommitAsync(Text("one"), {}));
        // The first commit finds no older file, so there is nothing to back up yet.
        EXPECT_EQ(save.Primary() + save.Backup(), "one(none)");
        save.Put(save.Store->TempPath(), "left by an interrupted write");
        Await(save.Store->CommitAsync(Text("two"), {}));
        EXPECT_EQ(save.Primary() + save.Backup(), "twoone");
        // A restore replaces the primary file alone. The backup keeps "one" and does not take over
        // "two", which would be the damaged text in a real restore.
        Await(save.Store->RestorePrimaryAsync(Text("three"), {}));
        EXPECT_EQ(save.Primary() + save.Backup(), "threeone");
        EXPECT_FALSE(std::filesystem::exists(save.Store->TempPath()));
        EXPECT_EQ(*Await(save.Store->ReadBackupAsync({})), "one");
    }
}

TEST(AtomicFileStore, NoticesEveryChangeOfTheFile) {
    const SaveFolder save;
    const auto text = Text("mine");
    Await(save.Store->CommitAsync(text, {}));
    EXPECT_EQ(Await(save.Store->ReadPrimaryAsync({})), text) << "unchanged bytes are the same object";
    // The first three bytes are the UTF-8 byte order mark, which the returned text leaves out.
    save.Put(save.Store->PrimaryPath(), "\xEF\xBB\xBFMINE");
    EXPECT_EQ(*Await(save.Store->ReadPrimaryAsync({})), "MINE");
}

TEST(AtomicFileStore, StoresWithTheSamePathShareTheirLocks) {
    // The first two paths differ only in "./" and in upper and lower case, so they must lead to
    // the same lock.
    const AtomicFileSaveStore one("player-v1", "savegame.json"), same("./PLAYER-V1", "SaveGame.json"), other("b", "c");
    EXPECT_EQ(one.Synchronization(), same.Synchronization());
    EXPECT_NE(one.Synchronization(), other.Synchronization());
    EXPECT_THROW(AtomicFileSaveStore(" ", "savegame.json"), Platform::ArgumentException);
    for (const auto name : {"", "sub/savegame.json", ".."})
        EXPECT_THROW(AtomicFileSaveStore("player-v1", name), Platform::ArgumentException) << name;
}

TEST(AtomicFileStore, ACancelledWriteChangesNothing) {
    const SaveFolder save;
    Await(save.Store->CommitAsync(Text("one"), {}));
    const Platform::CancellationSource source;
    source.Cancel();
    EXPECT_THROW(Await(save.Store->CommitAsync(Text("two"), source.Token())), Platform::OperationCanceledException);
    EXPECT_THROW(Await(save.Store->ReadPrimaryAsync(source.Token())), Platform::OperationCanceledException);
    EXPECT_EQ(save.Primary() + save.Backup(), "one(none)");
}

TEST(AtomicFileStore, AFailedWriteLeavesTheOldFile) {
    const SaveFolder save;
    Await(save.Store->CommitAsync(Text("one"), {}));
    // A folder that is not empty cannot be replaced by a rename, so the backup step fails.
    std::filesystem::create_directories(save.Store->BackupPath() / "in the way");
    EXPECT_THROW(Await(save.Store->CommitAsync(Text("two"), {})), Platform::IOException);
    EXPECT_EQ(save.Primary(), "one");
    std::filesystem::remove_all(save.Store->BackupPath());

    Await(save.Store->CommitAsync(Text("two"), {}));
    // The store remembers the content it last saw. It refuses to overwrite a foreign change until
    // a read has made that change known, and the foreign text then becomes the backup.
    save.Put(save.Store->PrimaryPath(), "written by another program");
    EXPECT_THROW(Await(save.Store->CommitAsync(Text("three"), {})), Platform::IOException);
    EXPECT_EQ(save.Primary() + save.Backup(), "written by another programone");
    Await(save.Store->ReadPrimaryAsync({}));
    Await(save.Store->CommitAsync(Text("three"), {}));
    EXPECT_EQ(save.Primary() + save.Backup(), "threewritten by another program");
}

// The test limits the size of files. A large write then fails half-way, as on a full disk.
TEST(AtomicFileStore, AFullDiskIsReportedAndLosesNothing) {
    const SaveFolder save;
    Await(save.Store->CommitAsync(Text("one"), {}));
    Await(save.Store->CommitAsync(Text("two"), {}));

    rlimit old{};
    ASSERT_EQ(getrlimit(RLIMIT_FSIZE, &old), 0);
    // The signal's default action would end the process. When it is ignored, the write fails with
    // an error that the store can report.
    const auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
    // Only the soft limit is lowered. The hard limit stays, so the old value can be set again
    // afterwards.
    const rlimit small{4096, old.rlim_max};
    ASSERT_EQ(setrlimit(RLIMIT_FSIZE, &small), 0);
    std::string message;
    try {
        Await(save.Store->CommitAsync(Text(std::string(100'000, 'x')), {}));
    } catch (const Platform::IOException& error) {
        message = error.what();
    }
    // The limit holds for the whole process, so it is lifted before any check runs.
    setrlimit(RLIMIT_FSIZE, &old);
    std::signal(SIGXFSZ, oldHandler);

    EXPECT_EQ(message, "Could not write \"" + save.Store->TempPath().string() + "\": File too large.");
    EXPECT_EQ(save.Primary() + save.Backup(), "twoone");
    EXPECT_FALSE(std::filesystem::exists(save.Store->TempPath()));
    Await(save.Store->CommitAsync(Text("three"), {}));
    EXPECT_EQ(save.Primary() + save.Backup(), "threetwo");
}

}  // namespace
}  // namespace Pelmora::Integrations
