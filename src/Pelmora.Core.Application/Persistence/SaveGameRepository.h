#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Persistence/IAtomicSaveStore.h"
#include "Pelmora.Core.Application/Persistence/ISaveRepository.h"
#include "Pelmora.Core.Application/Persistence/SaveCommitResult.h"
#include "Pelmora.Core.Application/Persistence/SaveDisplayMetadata.h"
#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"

namespace Pelmora::Core::Application {

// Loads and writes the player's save. If the file is missing or damaged, loads the backup instead. Create it with
// std::make_shared.
class SaveGameRepository final : public ISaveRepository, public std::enable_shared_from_this<SaveGameRepository> {
public:
    // With a clock, each save contains the time at which the progress last changed.
    explicit SaveGameRepository(std::shared_ptr<IAtomicSaveStore> store, UtcClock displayUtcNow = {});

    Platform::Task<SaveGameLoadResult> LoadAsync(Platform::CancellationToken token = {}) override;
    Platform::Task<> SaveAsync(SaveGame envelope, Platform::CancellationToken token = {}) override;
    // Replaces the save with progress from the cloud save, which may be another player's. Throws an
    // InvalidDataException if the save has changed since `expected` was loaded.
    Platform::Task<> ReplaceCloudPlayerAsync(
        SaveGame expected, SaveGame replacement, Platform::CancellationToken token = {});
    // Replaces the save and its backup with a new player's, for development tools. If the program ends meanwhile, the
    // next load completes the replacement. That takes two revisions, so `freshEnvelope` must have the revision
    // `expectedRevision` + 2. `expectedRevision` is -1 if there is no save.
    Platform::Task<SaveCommitStatus> StartNewLocalPlayerAsync(std::string operationId, std::int64_t expectedRevision,
        std::string expectedInstallId, SaveGame freshEnvelope, Platform::CancellationToken token = {});

    const std::shared_ptr<SaveGameSynchronization>& Synchronization() const override {
        return store->Synchronization();
    }

    using CommittedHandler = std::function<void(const SaveGame&)>;
    // Calls the handler after each successful save or replacement until the returned object is destroyed.
    // So far only tests use it.
    [[nodiscard]] std::shared_ptr<void> OnCommitted(CommittedHandler handler);

private:
    void RaiseCommitted(const SaveGame& envelope);
    // The caller of the following functions must hold the lock Synchronization()->Operations.
    Platform::Task<SaveGameDecodeResult> DecodePrimary(StoredText text);
    Platform::Task<SaveGameLoadResult> Recover(
        StoredText backup, std::string primaryError, Platform::CancellationToken token);
    Platform::Task<SaveGame> ResolveReset(SaveGame envelope);
    // Increments Replacements if `found` contains other progress than the last save that was read or written.
    Platform::Task<> NoteReplacement(SaveGame found);
    // Writes the save. The caller must have called envelope->FileText() on a worker thread, because its first call is
    // slow.
    Platform::Task<> Commit(SaveGame envelope, Platform::CancellationToken token);
    // Returns the candidate with its time stamp and its file text, both made on a worker thread.
    Platform::Task<SaveGame> Stamp(SaveGame previous, SaveGame candidate);

    std::shared_ptr<IAtomicSaveStore> store;
    UtcClock displayUtcNow;
    std::vector<std::weak_ptr<CommittedHandler>> committed;
};

}  // namespace Pelmora::Core::Application
