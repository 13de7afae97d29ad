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
    // Throws and writes nothing unless the envelope is a higher revision of the same player's save.
    virtual Platform::Task<> SaveAsync(SaveGame envelope, Platform::CancellationToken token = {}) = 0;
    // Returns the same object for all repositories of the same file.
    virtual const std::shared_ptr<SaveGameSynchronization>& Synchronization() const = 0;
};

namespace SaveGameTransactionGate {

// Returns the lock that every transaction on the save holds. Use it only to see whether a transaction is running: to
// change the save, call TakeTurnAsync, which also keeps other programs out.
inline Platform::AsyncLock For(const ISaveRepository& repository) {
    return repository.Synchronization()->Transactions;
}

}  // namespace SaveGameTransactionGate

}  // namespace Pelmora::Core::Application
