#pragma once

#include <filesystem>
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Core::Application {

// Keeps all other code, programs and computers from changing the save until this object is destroyed.
struct SaveGameTurn {
    Platform::AsyncLock::Lease Transaction;
    std::shared_ptr<const Platform::Files::FolderLock> Folder;
};

// The state that all stores, repositories and services of one save file share. It exists until the program ends. Only
// the main thread may use it.
//
// Take the locks in this order: Transactions and the folder's lock (TakeTurnAsync), Operations,
// the store's own lock of the file.
class SaveGameSynchronization : public std::enable_shared_from_this<SaveGameSynchronization> {
public:
    // Every program locks `lockFolder` while it changes the save. The path is empty if no other program can do that.
    explicit SaveGameSynchronization(std::filesystem::path lockFolder = {}) : lockFolder(std::move(lockFolder)) {}

    // Waits for other transactions on the save, also in other programs. New ones wait until the result is destroyed.
    Platform::Task<SaveGameTurn> TakeTurnAsync(Platform::CancellationToken token = {}) const;

    Platform::AsyncLock Transactions;  // allows only one read-modify-write of the save at a time
    Platform::AsyncLock Operations;  // allows only one operation of a repository at a time

    // The save that was last read or written; null at first. Each load returns this object if the file is unchanged.
    SaveGame Image;
    // Whether a load has found no save. If one is found while `Image` is still null, another program wrote it.
    bool WasMissing = false;

    // How often the progress in the save was replaced, by another program or from the cloud save.
    int Replacements = 0;

    // Returns the only T that belongs to this save file, created on first use. A feature keeps its own data there, for
    // example what it has already checked.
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
