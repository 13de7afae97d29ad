#pragma once

#include <memory>

#include "Pelmora.Core.Application/Persistence/SaveGameSynchronization.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// Where the text of a save and its backup are kept. A write happens whole or not at all.
class IAtomicSaveStore {
public:
    virtual ~IAtomicSaveStore() = default;

    // The whole text, or none when there is no file. While the bytes are unchanged it is the same object.
    virtual Platform::Task<StoredText> ReadPrimaryAsync(Platform::CancellationToken token) = 0;
    virtual Platform::Task<StoredText> ReadBackupAsync(Platform::CancellationToken token) = 0;
    // The old primary becomes the backup.
    virtual Platform::Task<> CommitAsync(StoredText serializedEnvelope, Platform::CancellationToken token) = 0;
    // The backup stays as it is.
    virtual Platform::Task<> RestorePrimaryAsync(StoredText serializedEnvelope, Platform::CancellationToken token) = 0;

    // The same object for every store over the same file.
    virtual const std::shared_ptr<SaveGameSynchronization>& Synchronization() const = 0;
};

}  // namespace Pelmora::Core::Application
