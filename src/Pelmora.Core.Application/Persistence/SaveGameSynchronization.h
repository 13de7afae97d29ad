#pragma once

#include <filesystem>
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Core::Application {

// Holds up everybody else who wants to change the save, also other computers and the tools, until it goes.
struct SaveGameTurn {
    Platform::AsyncLock::Lease Transaction;
    std::shared_ptr<const Platform::Files::FolderLock> Folder;
};

// What everybody who works on one save file shares, whichever store, repository or service they hold. It lives as long
// as the process and belongs to the main thread.
//
// Take the locks in this order: Transactions and the folder's lock (TakeTurnAsync), Operations, the store's own lock of the file.
class SaveGameSynchronization : public std::enable_shared_from_this<SaveGameSynchronization> {
public:
    // Whoever shares the save meets in a folder. Nobody else has a save that is in no file.
    explicit SaveGameSynchronization(std::filesystem::path meetingFolder = {})
        : meetingFolder(std::move(meetingFolder)) {}

    // Enters Transactions, here and in all other programs.
    Platform::Task<SaveGameTurn> TakeTurnAsync(Platform::CancellationToken token = {}) const;

    Platform::AsyncLock Transactions;  // one read-modify-write of the save after the other
    Platform::AsyncLock Operations;  // one operation of a repository after the other

    // The last save that was read or written. While the file holds its text, every load answers with this object.
    SaveGame Image;
    // Whether a player has begun without one. Then the first that is found is another program's.
    bool BeganWithout = false;

    // How often other progress than was last read or written has taken its place: another program's, or the cloud's.
    int Replacements = 0;

    // One object of each type that a feature keeps with the file, for example what it has already checked. Made on
    // first use.
    template <class T>
    T& Companion() {
        auto& companion = companions[typeid(T)];
        if (!companion) companion = std::make_shared<T>();
        return *static_cast<T*>(companion.get());
    }

private:
    const std::filesystem::path meetingFolder;
    std::unordered_map<std::type_index, std::shared_ptr<void>> companions;
};

}  // namespace Pelmora::Core::Application
