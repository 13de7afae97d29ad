#pragma once

#include <filesystem>
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Core::Application {

// While this object exists, no other code and no other program can change the save.
struct SaveGameTurn {
    Platform::AsyncLock::Lease Transaction;
    std::shared_ptr<const Platform::Files::FolderLock> Folder;
};

// The state that all stores and repositories of one save file share. Use it only on the main thread.
//
// To avoid deadlocks, call TakeTurnAsync first, then lock Operations, and only then the file.
class SaveGameSynchronization : public std::enable_shared_from_this<SaveGameSynchronization> {
public:
    // Each program locks `lockFolder` while it changes the save. Empty if no other program can change it.
    explicit SaveGameSynchronization(std::filesystem::path lockFolder = {}) : lockFolder(std::move(lockFolder)) {}

    // Waits for other transactions on the save, also in other programs. Later ones wait until the returned object is
    // destroyed.
    Platform::Task<SaveGameTurn> TakeTurnAsync(Platform::CancellationToken token = {}) const;

    Platform::AsyncLock Transactions;  // held during a SaveGameTransaction
    Platform::AsyncLock Operations;  // held while a repository reads or writes the save

    // The save that was last read or written; null at first. Each load returns this object if the file is unchanged.
    SaveGame Image;
    // Whether a load has found no save. If a later load finds one, another program has written it.
    bool WasMissing = false;

    // How often the progress in the save was replaced: by the cloud save, or by another program that uses the save.
    int Replacements = 0;

    // Returns the object of type T that belongs to this save file. The first call creates it. A feature can use it as a
    // cache for the save.
    template <class T>
    T& Companion() {
        auto& companion = companions[typeid(T)];
        if (!companion) companion = std::make_shared<T>();
        return *static_cast<T*>(companion.get());
    }

private:
    const std::filesystem::path lockFolder;
    std::unordered_map<std::type_index, std::shared_ptr<void>> companions;
};

}  // namespace Pelmora::Core::Application
