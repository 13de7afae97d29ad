#pragma once

#include <memory>

#include "Pelmora.Core.Application/Persistence/SaveGameSynchronization.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// Loads and writes the player's save.
class ISaveRepository {
public:
    virtual ~ISaveRepository() = default;

    // A damaged save is reported in the result. Throws only if a file cannot be read or written.
    virtual Platform::Task<SaveGameLoadResult> LoadAsync(Platform::CancellationToken token = {}) = 0;
    // Writes a newer revision of the same player's save. Throws if `envelope` is anything else.
    virtual Platform::Task<> SaveAsync(SaveGame envelope, Platform::CancellationToken token = {}) = 0;
    // Returns the same object for all repositories of the same file.
    virtual const std::shared_ptr<SaveGameSynchronization>& Synchronization() const = 0;
};

namespace SaveGameTransactionGate {

// Returns the lock that tells whether the save is being changed. To change the save, use a SaveGameTransaction, because
// this lock does not stop other programs.
inline Platform::AsyncLock For(const ISaveRepository& repository) {
    return repository.Synchronization()->Transactions;
}

}  // namespace SaveGameTransactionGate

}  // namespace Pelmora::Core::Application
