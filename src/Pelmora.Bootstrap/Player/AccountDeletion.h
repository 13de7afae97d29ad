#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"

namespace Pelmora::Bootstrap {

// An account that the player wants to delete. The save notes it until it is known what came of that.
struct AccountDeletion {
    std::string PlayerId;  // for the services
    std::string OwnerKey;  // of the progress that goes with it; empty when the account has none on this device

    static std::optional<AccountDeletion> Find(const Core::Application::SaveGame& save);
    // None: nothing is open any more.
    static Platform::Task<> NoteAsync(std::shared_ptr<Core::Application::ISaveRepository> save, std::string installId,
        std::optional<AccountDeletion> wanted);
};

// Once the account is deleted, the save goes, too. From the mark on nothing prevents that: if the game ends before it is
// done, the next start goes on with it.
Platform::Task<> MarkAccountDeletionConfirmed(std::filesystem::path dataFolder);
// Puts a new player's save in place of the old one if that was confirmed. Call it before anybody reads the save.
Platform::Task<> FinishConfirmedAccountDeletion(
    std::filesystem::path dataFolder, std::shared_ptr<Integrations::AtomicFileSaveStore> store);

}  // namespace Pelmora::Bootstrap
