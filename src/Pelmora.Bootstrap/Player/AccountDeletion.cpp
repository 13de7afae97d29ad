#include "Pelmora.Bootstrap/Player/AccountDeletion.h"

#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Pelmora::Bootstrap {

namespace Files = Platform::Files;

namespace {

constexpr std::string_view Marker = ".pelmora-account-deletion-confirmed";

}  // namespace

Platform::Task<> MarkAccountDeletionConfirmed(std::filesystem::path dataFolder) {
    return Platform::RunOnWorker([dataFolder = std::move(dataFolder)] {
        Files::Delete(dataFolder / Marker);
        Files::WriteNew(dataFolder / Marker, "confirmed");
        Files::FlushFolder(dataFolder);
    });
}

Platform::Task<> FinishConfirmedAccountDeletion(
    std::filesystem::path dataFolder, std::shared_ptr<const Integrations::AtomicFileSaveStore> store) {
    if (!std::filesystem::exists(dataFolder / Marker)) co_return;
    const auto& save = store->Synchronization();
    const auto transactions = co_await save->Transactions.Enter();
    const auto operations = co_await save->Operations.Enter();
    co_await Platform::RunOnWorker([dataFolder, store] {
        Files::DeleteFolder(store->DirectoryPath());
        Files::FlushFolder(dataFolder);
        Files::Delete(dataFolder / Marker);
    });
    save->ForgetPlayer();
}

}  // namespace Pelmora::Bootstrap
