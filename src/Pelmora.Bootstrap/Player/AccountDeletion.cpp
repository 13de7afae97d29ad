#include "Pelmora.Bootstrap/Player/AccountDeletion.h"

#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Base/Text.h"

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
    std::filesystem::path dataFolder, std::shared_ptr<Integrations::AtomicFileSaveStore> store) {
    if (!std::filesystem::exists(dataFolder / Marker)) co_return;
    const auto& save = store->Synchronization();
    const auto turn = co_await save->TakeTurnAsync();
    const auto operations = co_await save->Operations.Enter();
    if (!std::filesystem::exists(dataFolder / Marker)) co_return;  // another computer has done it meanwhile
    co_await Platform::RunOnWorker([dataFolder, store] {
        Files::DeleteFolder(store->DirectoryPath());
        Files::FlushFolder(dataFolder);
    });
    // Somebody new begins at once: a save that is merely gone looks like a lost disk.
    co_await store->ReadPrimaryAsync({});
    const auto first = Core::Application::SaveGameJsonCodec::Create(0, "local-" + Platform::NewGuid(), "{}");
    co_await store->CommitAsync(first->FileText(), {});
    co_await Platform::RunOnWorker([dataFolder] { Files::Delete(dataFolder / Marker); });
}

}  // namespace Pelmora::Bootstrap
