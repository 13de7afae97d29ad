/*
 * Implements the save store with two shared text pointers, one for the primary and one for the
 * backup. Reads hand out the stored pointer itself, so an unchanged text keeps its identity, and
 * no call looks at the cancellation token.
 */
#pragma once

#include <utility>

#include "Pelmora.Core.Application/Persistence/IAtomicSaveStore.h"

namespace Pelmora::Core::Application {

// Keeps a save in memory instead of a file, such as a simulated player's save.
class MemorySaveStore final : public IAtomicSaveStore {
public:
    explicit MemorySaveStore(StoredText primary = {}, StoredText backup = {})
        : primary(std::move(primary)), backup(std::move(backup)) {}

    Platform::Task<StoredText> ReadPrimaryAsync(Platform::CancellationToken) override { co_return primary; }
    Platform::Task<StoredText> ReadBackupAsync(Platform::CancellationToken) override { co_return backup; }
    Platform::Task<> CommitAsync(StoredText text, Platform::CancellationToken) override {
        // Without a primary, an existing backup stays instead of being replaced by null. With
        // primary A and backup B, committing C leaves primary C and backup A.
        if (primary) backup = std::exchange(primary, nullptr);
        primary = std::move(text);
        co_return;
    }
    Platform::Task<> RestorePrimaryAsync(StoredText text, Platform::CancellationToken) override {
        primary = std::move(text);
        co_return;
    }
    const std::shared_ptr<SaveGameSynchronization>& Synchronization() const override { return synchronization; }

private:
    StoredText primary;
    StoredText backup;
    std::shared_ptr<SaveGameSynchronization> synchronization = std::make_shared<SaveGameSynchronization>();
};

}  // namespace Pelmora::Core::Application
