#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"

namespace Pelmora::Bootstrap {

// The player's request to delete an account. It stays in the save until its result is known.
struct AccountDeletion {
    std::string PlayerId;  // the account's id in the online services
    std::string OwnerKey;  // key of the account's cloud save; empty if this device has another player's progress

    // Returns the deletion request in a save, if there is one.
    static std::optional<AccountDeletion> Find(const Core::Application::SaveGame& save);
    // Stores the player's deletion request in the save. If `request` is none, removes the stored request.
    static Platform::Task<> NoteAsync(std::shared_ptr<Core::Application::ISaveRepository> save, std::string installId,
        std::optional<AccountDeletion> request);
};

// Marks the save for deletion, because its account is deleted. The game deletes the save when it next loads the player,
// even after a restart.
Platform::Task<> MarkAccountDeletionConfirmed(std::filesystem::path dataFolder);
// Replaces a save that is marked for deletion with a new player's. Must be called before anything reads the save.
Platform::Task<> FinishConfirmedAccountDeletion(
    std::filesystem::path dataFolder, std::shared_ptr<Integrations::AtomicFileSaveStore> store);

}  // namespace Pelmora::Bootstrap
