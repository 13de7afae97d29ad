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

// The save over a store with its backup: loads with recovery, saves only newer revisions of the same player. Reading,
// checking, hashing and writing happen on worker threads. Make it with std::make_shared.
class SaveGameRepository final : public ISaveRepository, public std::enable_shared_from_this<SaveGameRepository> {
public:
    // With a clock every save carries the time of the last progress.
    explicit SaveGameRepository(std::shared_ptr<IAtomicSaveStore> store, UtcClock displayUtcNow = {});

    Platform::Task<SaveGameLoadResult> LoadAsync(Platform::CancellationToken token = {}) override;
    Platform::Task<> SaveAsync(SaveGame envelope, Platform::CancellationToken token = {}) override;
    // Puts another player's save in place of the expected one; fails with an InvalidDataException when the file holds
    // something else by now.
    Platform::Task<> ReplaceCloudPlayerAsync(
        SaveGame expected, SaveGame replacement, Platform::CancellationToken token = {});
    // Begins anew as another player, leaving nothing of the old one in the file or its backup. The fresh save has the
    // expected revision plus 2; an expected revision of -1 means that there is no save yet. For development tools.
    Platform::Task<SaveCommitStatus> StartNewLocalPlayerAsync(std::string operationId, std::int64_t expectedRevision,
        std::string expectedInstallId, SaveGame freshEnvelope, Platform::CancellationToken token = {});

    const std::shared_ptr<SaveGameSynchronization>& Synchronization() const override {
        return store->Synchronization();
    }

    // Calls the handler after every successful save or replacement, for as long as the returned object lives.
    // So far only tests use it.
    using CommittedHandler = std::function<void(const SaveGame&)>;
    [[nodiscard]] std::shared_ptr<void> OnCommitted(CommittedHandler handler);

private:
    // Each runs inside an operation that holds the lock.
    Platform::Task<SaveGameDecodeResult> DecodePrimary(StoredText text);
    Platform::Task<SaveGameLoadResult> Recover(
        StoredText backup, std::string primaryError, Platform::CancellationToken token);
    Platform::Task<SaveGame> ResolveReset(SaveGame envelope);
    // What takes the place of the last image was not made from it.
    Platform::Task<> NoteReplacement(SaveGame found);
    // The envelope's text is made already, or short.
    Platform::Task<> Commit(SaveGame envelope, Platform::CancellationToken token);
    // The candidate as it is to be written, with its text made.
    Platform::Task<SaveGame> Stamp(SaveGame previous, SaveGame candidate);
    void RaiseCommitted(const SaveGame& envelope);

    std::shared_ptr<IAtomicSaveStore> store;
    UtcClock displayUtcNow;
    std::vector<std::weak_ptr<CommittedHandler>> committed;
};

}  // namespace Pelmora::Core::Application
