/*
 * Carries an account deletion through two stages that both outlast a restart. While the request is
 * open, it is a node in the save itself. Once it is confirmed, a marker file in the data folder
 * takes over, and the next PlayerServices::CreateAsync swaps the save for a new player's before
 * its repository reads anything. The marker is removed last, so an interrupted swap starts over.
 */
#include "Pelmora.Bootstrap/Player/AccountDeletion.h"

#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
namespace Files = Platform::Files;

namespace {

constexpr std::string_view Node = "accountDeletion", Player = "playerId", Owner = "ownerKey";
// Lies directly in the data folder, not in the save's own folder, so that deleting the save leaves
// it in place.
constexpr std::string_view Marker = ".pelmora-account-deletion-confirmed";

}  // namespace

// A null save, a missing node and a node without a player id all give none. A missing owner key
// becomes an empty text.
std::optional<AccountDeletion> AccountDeletion::Find(const SaveGame& save) {
    const auto* node = save ? save->Payload().Find({Node}) : nullptr;
    const auto player = node ? node->ReadText(Player) : std::nullopt;
    if (!player) return std::nullopt;
    return AccountDeletion{std::string(*player), std::string(node->ReadText(Owner).value_or(""))};
}

Platform::Task<> AccountDeletion::NoteAsync(
    std::shared_ptr<ISaveRepository> save, std::string installId, std::optional<AccountDeletion> request) {
    auto transaction = co_await SaveGameTransaction::BeginAsync(
        {std::move(save), std::move(installId), "The save cannot note that an account is to go: {0}"});
    if (request)
        transaction.Document.Set(
            {}, Node, JsonValue::Object({{Player, request->PlayerId}, {Owner, request->OwnerKey}}));
    else transaction.Document.RemoveRoot(Node);
    co_await transaction.CommitAsync();
}

Platform::Task<> MarkAccountDeletionConfirmed(std::filesystem::path dataFolder) {
    return Platform::RunOnWorker([dataFolder = std::move(dataFolder)] {
        // Removes the marker of an earlier call first, so that confirming twice ends with one
        // fresh marker.
        Files::Delete(dataFolder / Marker);
        Files::WriteNew(dataFolder / Marker, "confirmed");
        Files::FlushFolder(dataFolder);
    });
}

Platform::Task<> FinishConfirmedAccountDeletion(
    std::filesystem::path dataFolder, std::shared_ptr<Integrations::AtomicFileSaveStore> store) {
    if (!std::filesystem::exists(dataFolder / Marker)) co_return;
    const auto& save = store->Synchronization();
    // Example: computers A and B both see the marker. A finishes and removes it. B, which waited
    // here, must look again, or it would delete the save that A has just created.
    const auto turn = co_await save->TakeTurnAsync();
    const auto operations = co_await save->Operations.Enter();
    // Several computers can share the data folder. Another computer may have deleted the save meanwhile.
    if (!std::filesystem::exists(dataFolder / Marker)) co_return;
    co_await Platform::RunOnWorker([dataFolder, store] {
        Files::DeleteFolder(store->DirectoryPath());
        Files::FlushFolder(dataFolder);
    });
    // CommitAsync refuses to write if the file has changed since it was last read.
    co_await store->ReadPrimaryAsync({});
    // Writes a new player's save at once, because games on other computers would treat a missing save as damaged.
    const auto first = SaveGameJsonCodec::Create(0, "local-" + Platform::NewGuid(), "{}");
    co_await store->CommitAsync(first->FileText(), {});
    co_await Platform::RunOnWorker([dataFolder] { Files::Delete(dataFolder / Marker); });
}

}  // namespace Pelmora::Bootstrap
