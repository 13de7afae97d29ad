#pragma once

#include <memory>

#include "Pelmora.Core.Application/Persistence/SaveGameSynchronization.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// Stores the text of a save and its backup. A write either succeeds completely or changes nothing.
class IAtomicSaveStore {
public:
    virtual ~IAtomicSaveStore() = default;

    // Returns the whole text; null if there is no file. An unchanged primary always gives the same object.
    virtual Platform::Task<StoredText> ReadPrimaryAsync(Platform::CancellationToken token) = 0;
    virtual Platform::Task<StoredText> ReadBackupAsync(Platform::CancellationToken token) = 0;
    // Writes the save. The previous save becomes the backup.
    virtual Platform::Task<> CommitAsync(StoredText serializedEnvelope, Platform::CancellationToken token) = 0;
    // Writes the save and leaves the backup as it is.
    virtual Platform::Task<> RestorePrimaryAsync(StoredText serializedEnvelope, Platform::CancellationToken token) = 0;

    // Returns the same object for all stores of the same file.
    virtual const std::shared_ptr<SaveGameSynchronization>& Synchronization() const = 0;
};

}  // namespace Pelmora::Core::Application
