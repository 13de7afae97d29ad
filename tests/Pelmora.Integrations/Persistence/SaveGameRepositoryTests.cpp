/*
 * Drives the save repository against real files in temporary folders, from loading and saving to
 * transactions and the reset to a new player. A test plants the primary and backup files or saves
 * through a repository, awaits the task, and compares status, error text and the raw contents of
 * the files. MessageOf turns a task's failure into text, and an empty text means success. The log
 * sinks capture locals by reference, so they are taken out before their test ends.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/MemorySave.h"
#include "Pelmora.Core.Application/Persistence/NewPlayerReset.h"
#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Integrations {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;

// Gives the exact text of the file for such a save, so that a test can compare whole files.
std::string File(std::int64_t revision, std::string_view payload = "{}", std::string_view install = "abc") {
    return *SaveGameJsonCodec::Create(revision, install, payload)->FileText();
}

TEST(SaveGameRepository, LoadsTheSaveOrElseItsBackup) {
    using enum SaveGameLoadStatus;
    // Cutting three characters off the front takes the opening brace away, so `broken` is no JSON.
    // `legacy` holds the same player, revision and payload as `good`, so its migrated form must be
    // the text of `good`.
    const std::string good = File(5), older = File(4), broken = good.substr(3), empty = " ",
                      legacy = R"({"schemaVersion":0,"installId":"abc","revision":5,"payload":{}})",
                      future = R"({"schemaVersion":2})";
    // An empty string stands for an absent file: the loop doesn't write it and expects "(none)"
    // afterwards. `empty`, in contrast, is a file that exists and holds one space.
    const std::string none;
    // A row gives both files before the load and both after it. For example, {broken, legacy} ends
    // as {good, legacy}: the backup is migrated into the primary, but the backup file keeps its
    // old text.
    struct {
        const std::string &primary, &backup;
        SaveGameLoadStatus status;
        std::string_view error;
        const std::string &primaryAfter, &backupAfter;
    } const cases[] = {
        {good, broken, LoadedPrimary, "", good, broken},
        {legacy, none, MigratedPrimary, "", good, legacy},
        {future, good, UnsupportedFutureVersion, "future-schema-version", future, good},
        {broken, none, Corrupt, "primary-invalid-json;backup-missing", broken, none},
        {broken, older, RecoveredBackup, "", older, older},
        {broken, legacy, RecoveredBackup, "", good, legacy},
        {broken, future, UnsupportedFutureVersion, "future-schema-version", broken, future},
        {broken, empty, Corrupt, "primary-invalid-json;backup-empty-envelope", broken, empty},
        {none, none, Missing, "save-not-found", none, none},
        {none, older, RecoveredBackup, "", older, older},
        {none, future, UnsupportedFutureVersion, "future-schema-version", none, future},
        {none, broken, Corrupt, "primary-missing;backup-invalid-json", none, broken},
    };
    for (const auto& [primary, backup, status, error, primaryAfter, backupAfter] : cases) {
        const SaveFolder save;
        if (!primary.empty()) save.Put(save.Store->PrimaryPath(), primary.c_str());
        if (!backup.empty()) save.Put(save.Store->BackupPath(), backup.c_str());
        const auto result = Await(save.Repository()->LoadAsync());
        EXPECT_EQ(result.Status, status) << primary << " and " << backup;
        EXPECT_EQ(result.ErrorCode, error);
        EXPECT_EQ(save.Primary(), primaryAfter.empty() ? "(none)" : primaryAfter);
        EXPECT_EQ(save.Backup(), backupAfter.empty() ? "(none)" : backupAfter);
        // The result must match the primary file as it is now, so a recovery or migration has to
        // reach the disk and not just the returned envelope.
        if (result.IsUsable()) {
            EXPECT_EQ(*result.Envelope->FileText(), save.Primary());
        }
    }
}

// One repository object is kept throughout, because it has to remember its own save: an empty
// folder is Missing to it at first, but Corrupt after it has saved there.
TEST(SaveGameRepository, ReportsAVanishedSaveAsDamaged) {
    const SaveFolder save;
    const auto repository = save.Repository();
    EXPECT_EQ(Await(repository->LoadAsync()).Status, SaveGameLoadStatus::Missing);
    Await(repository->SaveAsync(SaveGameJsonCodec::Create(0, "abc", "{}")));
    std::filesystem::remove_all(save.Store->DirectoryPath());
    const auto vanished = Await(repository->LoadAsync());
    EXPECT_EQ(vanished.Status, SaveGameLoadStatus::Corrupt);
    EXPECT_EQ(vanished.ErrorCode, "save-vanished");
}

TEST(SaveGameRepository, LogsWhenTheBackupReplacesTheSave) {
    const SaveFolder save;
    save.Put(save.Store->PrimaryPath(), "{");
    save.Put(save.Store->BackupPath(), File(4).c_str());
    std::vector<std::string> log;
    Platform::SetLogSink([&](Platform::LogLevel, auto, std::string_view message) { log.emplace_back(message); });
    // Each round opens a new repository. The first load has already written the backup's text to
    // the primary, which leaves the second nothing to log.
    for (int i = 0; i < 2; ++i) Await(save.Repository()->LoadAsync());
    Platform::SetLogSink({});
    EXPECT_EQ(log, std::vector<std::string>{"The backup took the place of the save: primary-invalid-json."});
}

TEST(SaveGameRepository, SavesOnlyNewerRevisionsOfTheSamePlayer) {
    const SaveFolder save;
    const auto repository = save.Repository();
    std::vector<std::int64_t> heard;
    int failures = 0;
    Platform::SetLogSink([&](auto...) { ++failures; });
    // This listener is registered before the one that records, so the recorded revisions show that
    // its exception doesn't keep a later listener from being called.
    const auto broken = repository->OnCommitted([](const SaveGame&) { throw std::runtime_error("a listener failed"); });
    auto listener = repository->OnCommitted([&](const SaveGame& saved) { heard.push_back(saved->Revision()); });

    const auto saving = [&](std::int64_t revision, std::string_view install = "abc") {
        return MessageOf(repository->SaveAsync(SaveGameJsonCodec::Create(revision, install, "{}")));
    };
    EXPECT_EQ(saving(0), "");
    EXPECT_EQ(saving(0), "SaveGame revision must increase monotonically.");
    EXPECT_EQ(saving(5), "");
    listener.reset();
    EXPECT_EQ(saving(6, "other"), "SaveGame install ID cannot change within one repository.");
    EXPECT_EQ(saving(6), "");
    EXPECT_EQ(heard, (std::vector<std::int64_t>{0, 5}));
    // The three messages come from the accepted saves 0, 5 and 6; the refused ones reach no
    // listener. `heard` lacks 6 because its handle was reset before.
    EXPECT_EQ(failures, 3) << "a listener that fails is logged and stops nobody";
    Platform::SetLogSink({});

    std::filesystem::remove(save.Store->PrimaryPath());
    EXPECT_EQ(saving(7), "A backup exists without a primary SaveGame. Load and recover it first.");
    for (const auto text : {"{", R"({"schemaVersion":2})"}) {
        save.Put(save.Store->PrimaryPath(), text);
        EXPECT_EQ(saving(7), "Cannot overwrite an unreadable or future SaveGame. Load and recover it first.");
        EXPECT_EQ(save.Primary(), text);
    }
}

TEST(SaveGameRepository, StoresTheTimeOfTheLastProgress) {
    const SaveFolder save;
    // One unit of UtcTime::duration is 100 ns, so 42 units are 4.2 µs, which the stored text shows
    // as .0000042. The clock below reads `now` by reference and therefore follows its later
    // change.
    UtcTime now = std::chrono::sys_days(std::chrono::year(2025) / 3 / 14) + std::chrono::hours(9) +
        std::chrono::minutes(26) + std::chrono::seconds(53) + UtcTime::duration(42);
    const auto repository = save.Repository([&] { return now; });
    const auto savedAt = [&](std::int64_t revision, std::string_view payload) {
        Await(repository->SaveAsync(SaveGameJsonCodec::Create(revision, "abc", payload)));
        return SaveDisplayMetadata::ReadUtc(Await(repository->LoadAsync()).Envelope);
    };
    const auto first = now;
    EXPECT_EQ(savedAt(0, "{}"), first);
    EXPECT_EQ(save.Primary(),
        File(0, R"({"saveDisplay":{"lastSavedAtUtc":"2025-03-14T09:26:53.0000042+00:00","schemaVersion":1}})"));
    now += std::chrono::hours(1);
    // The payload brings its own saveDisplay value 7, which gives way to the first time. The next
    // save changes the economy and so gets the new time, 10:26:53.
    EXPECT_EQ(savedAt(1, R"({"settings":{"x":1},"saveDisplay":7})"), first) << "settings are no progress";
    EXPECT_EQ(savedAt(2, R"({"economy":{"x":1}})"), now);

    // A clock that throws doesn't stop the save. The file then has no saveDisplay at all, not even
    // the earlier time.
    const auto failing = save.Repository([]() -> UtcTime { throw std::runtime_error("no clock"); });
    Await(failing->SaveAsync(SaveGameJsonCodec::Create(3, "abc", R"({"economy":{"x":2}})")));
    EXPECT_EQ(save.Primary(), File(3, R"({"economy":{"x":2}})"));

    // Each node breaks one rule and so counts as no time: an offset other than zero, an unknown
    // version, a 30th of February, a number instead of text, and a value that is no object.
    for (const auto node : {R"({"lastSavedAtUtc":"2025-03-14T09:00:00.0000000+02:00","schemaVersion":1})",
             R"({"lastSavedAtUtc":"2025-03-14T09:00:00.0000000+00:00","schemaVersion":2})",
             R"({"lastSavedAtUtc":"2025-02-30T09:00:00.0000000+00:00","schemaVersion":1})",
             R"({"lastSavedAtUtc":5,"schemaVersion":1})", "1"})
        EXPECT_EQ(SaveDisplayMetadata::ReadUtc(
                      SaveGameJsonCodec::Create(0, "abc", std::string("{\"saveDisplay\":") + node + "}")),
            std::nullopt);
}

TEST(SaveGameRepository, ReplacesThePlayerOnlyIfTheSaveIsUnchanged) {
    const SaveFolder save;
    const auto repository = save.Repository();
    const auto create = [](std::int64_t revision, std::string_view install) {
        return SaveGameJsonCodec::Create(revision, install, R"({"editorPlayerResetBoundary":{}})");
    };
    const auto local = SaveGameJsonCodec::Create(4, "abc", "{}");
    Await(repository->SaveAsync(local));
    const std::string changed = "Local SaveGame changed during cloud replacement.";
    // The new revision must follow the local one directly: after 4, 6 is refused and 5 accepted.
    // The next call has the right revisions and install ID but another payload, so the comparison
    // covers the contents too.
    EXPECT_EQ(MessageOf(repository->ReplaceCloudPlayerAsync(local, create(6, "cloud"))), changed);
    EXPECT_EQ(MessageOf(repository->ReplaceCloudPlayerAsync(create(4, "abc"), create(5, "cloud"))), changed);
    Await(repository->ReplaceCloudPlayerAsync(local, create(5, "cloud")));
    EXPECT_EQ(save.Primary(), File(5, "{}", "cloud")) << "without the old player's proof of a reset";
    EXPECT_TRUE(Await(repository->LoadAsync()).IsUsable());
}

// Reads and raises the counter within one transaction. If two transactions could overlap, both
// would read the same count and return the same number.
Platform::Task<std::int64_t> CountUp(SaveGameAccess access) {
    auto save = co_await SaveGameTransaction::BeginAsync(access);
    const auto count = save.Document.TryGetInt64({"counter"}, "count").value_or(0) + 1;
    save.Document.SetInt64({"counter"}, "count", count);
    co_await save.CommitAsync();
    co_return count;
}

TEST(SaveGameTransaction, SimultaneousTransactionsTakeTurns) {
    const SaveFolder save;
    std::vector<Platform::Task<std::int64_t>> tasks;
    // All eight tasks are created before the first is awaited, each with its own repository. Eight
    // commits to an empty folder take the revisions 0 to 7, hence revision 7 with count 8.
    for (int i = 0; i < 8; ++i) tasks.push_back(CountUp({save.Repository(), "abc", "Cannot load from {0}: {1}"}));
    for (int i = 0; i < 8; ++i) EXPECT_EQ(Await(tasks[i]), i + 1);
    EXPECT_EQ(save.Primary(), File(7, R"({"counter":{"count":8}})"));

    EXPECT_EQ(Await(CountUp({save.Repository(), "other", ""})), 9) << "whoever opened another player's save plays on";
    EXPECT_EQ(save.Primary(), File(8, R"({"counter":{"count":9}})"));
    save.Put(save.Store->PrimaryPath(), "{");
    save.Put(save.Store->BackupPath(), nullptr);
    EXPECT_EQ(MessageOf(CountUp({save.Repository(), "abc", "Cannot load from {0}: {1}"})),
        "Cannot load from Corrupt: primary-invalid-json;backup-missing");
}

TEST(NewPlayerReset, LeavesNothingOfTheOldPlayer) {
    using enum SaveCommitStatus;
    const SaveFolder save;
    const auto repository = save.Repository();
    Await(repository->SaveAsync(SaveGameJsonCodec::Create(9, "old", R"({"economy":{"secret":1}})")));
    // The target's revision is two above the expected one: 9 leads to 11, 8 to 10, and -1, which
    // matches a folder without a save, to 1.
    const auto fresh = SaveGameJsonCodec::Create(11, "new", "{}");
    EXPECT_EQ(
        Await(repository->StartNewLocalPlayerAsync("reset", 8, "old", SaveGameJsonCodec::Create(10, "new", "{}"))),
        StaleExpectedRevision);
    EXPECT_EQ(Await(repository->StartNewLocalPlayerAsync("reset", 9, "old", fresh)), Applied);
    // The backup must match too, or the old player's payload would survive there.
    EXPECT_EQ(save.Primary(), save.Backup());
    EXPECT_EQ(save.Primary().find("secret"), std::string::npos);
    // A repeat of the same reset is reported as already done, while another reset ID with the same
    // target is an error.
    EXPECT_EQ(Await(repository->StartNewLocalPlayerAsync("reset", 9, "old", fresh)), AlreadyApplied);
    EXPECT_EQ(MessageOf(repository->StartNewLocalPlayerAsync("another", 9, "old", fresh)),
        "New-player reset retry conflicts with its durable boundary.");
    EXPECT_EQ(MessageOf(repository->StartNewLocalPlayerAsync("reset", 9, "new", fresh)),
        "A new player requires a distinct identity and the reset's result revision.");

    const SaveFolder empty;
    EXPECT_EQ(
        Await(empty.Repository()->StartNewLocalPlayerAsync("r", 3, "old", SaveGameJsonCodec::Create(5, "new", "{}"))),
        StaleExpectedRevision);
    EXPECT_EQ(
        Await(empty.Repository()->StartNewLocalPlayerAsync("r", -1, "old", SaveGameJsonCodec::Create(1, "new", "{}"))),
        Applied);
}

TEST(NewPlayerReset, TheNextStartCompletesAnInterruptedReset) {
    const NewPlayerReset reset{"reset", 9, "old"};
    const auto old = SaveGameJsonCodec::Create(9, "old", R"({"economy":{"secret":1}})");
    const auto target = reset.MakeTarget(SaveGameJsonCodec::Create(11, "new", "{}"));
    const auto pending = reset.MakePending(old, target);
    // The files that an interrupted reset can leave: the save and its backup.
    const std::pair<SaveGame, SaveGame> interruptions[] = {{pending, old}, {target, pending}, {nullptr, pending}};
    // Whichever of the two files still holds the pending step, a single load must end with the
    // target in both. In the last row there is no primary, so the reset has to be completed from
    // the backup alone.
    for (const auto& [primary, backup] : interruptions) {
        const SaveFolder save;
        if (primary) save.Put(save.Store->PrimaryPath(), primary->FileText()->c_str());
        save.Put(save.Store->BackupPath(), backup->FileText()->c_str());
        const auto loaded = Await(save.Repository()->LoadAsync());
        ASSERT_TRUE(loaded.IsUsable());
        EXPECT_EQ(loaded.Envelope->InstallId(), "new");
        EXPECT_EQ(save.Primary(), *target->FileText());
        EXPECT_EQ(save.Backup(), *target->FileText());
    }

    const SaveFolder save;
    save.Put(save.Store->PrimaryPath(), pending->FileText()->c_str());
    EXPECT_EQ(MessageOf(save.Repository()->SaveAsync(SaveGameJsonCodec::Create(12, "old", "{}"))),
        "SaveGame install ID cannot change within one repository.");
    // A marker that isn't an object makes the load itself fail with a message, whereas invalid
    // JSON is returned as a status.
    for (const auto& [payload, message] :
        {std::pair(R"({"editorPlayerResetPending":1})", "New-player prepare proof is invalid."),
            std::pair(R"({"editorPlayerResetBoundary":1})", "New-player reset boundary is invalid.")}) {
        save.Put(save.Store->PrimaryPath(), File(3, payload).c_str());
        EXPECT_EQ(MessageOf(save.Repository()->LoadAsync()), message);
    }
}

}  // namespace
}  // namespace Pelmora::Integrations
