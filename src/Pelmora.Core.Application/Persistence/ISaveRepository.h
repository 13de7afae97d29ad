#pragma once

#include <memory>

#include "Pelmora.Core.Application/Persistence/SaveGameSynchronization.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// The way to the player's save.
class ISaveRepository {
public:
    virtual ~ISaveRepository() = default;

    // Damage is an answer, not a failure; only input and output can fail.
    virtual Platform::Task<SaveGameLoadResult> LoadAsync(Platform::CancellationToken token = {}) = 0;
    // Accepts only a higher revision of the same player; otherwise it fails and writes nothing.
    virtual Platform::Task<> SaveAsync(SaveGame envelope, Platform::CancellationToken token = {}) = 0;
    // The same object for every repository over the same file.
    virtual const std::shared_ptr<SaveGameSynchronization>& Synchronization() const = 0;
};

namespace SaveGameTransactionGate {

// The lock under which every read-modify-write of this repository's file runs. It tells whether there is one; to begin
// one, take a turn, which holds up other programs as well.
inline Platform::AsyncLock For(const ISaveRepository& repository) {
    return repository.Synchronization()->Transactions;
}

}  // namespace SaveGameTransactionGate

}  // namespace Pelmora::Core::Application
