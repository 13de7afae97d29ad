/*
 * Gives a transaction its exclusive turn by taking the lock within this program first and then the
 * folder lock, on a worker thread so that the main thread is not blocked.
 */
#include "Pelmora.Core.Application/Persistence/SaveGameSynchronization.h"

#include "Platform.Base/Tasks/Worker.h"

namespace Pelmora::Core::Application {

Platform::Task<SaveGameTurn> SaveGameSynchronization::TakeTurnAsync(Platform::CancellationToken token) const {
    auto lock = co_await Transactions.Enter(std::move(token));
    if (lockFolder.empty()) co_return SaveGameTurn{std::move(lock), nullptr};
    auto folderLock = co_await Platform::RunOnWorker([folder = lockFolder] {
        try {
            Platform::Files::CreateFolder(folder);
        } catch (const Platform::IOException&) {  // without the folder, there is no save, and FolderLock locks nothing
        }
        return std::make_shared<const Platform::Files::FolderLock>(folder);
    });
    // Members are destroyed in reverse order, so the turn gives up Folder before Transaction.
    co_return SaveGameTurn{std::move(lock), std::move(folderLock)};
}

}  // namespace Pelmora::Core::Application
