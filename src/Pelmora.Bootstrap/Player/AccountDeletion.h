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
    std::string OwnerKey;  // owner key of the account's save on this device; empty if it has none here

    // Returns the request in a save; none if there is none.
    static std::optional<AccountDeletion> Find(const Core::Application::SaveGame& save);
    // Stores a request in the save. If `request` is none, removes the stored one, because its result is known.
    static Platform::Task<> NoteAsync(std::shared_ptr<Core::Application::ISaveRepository> save, std::string installId,
        std::optional<AccountDeletion> request);
};

// Marks the save for deletion, because its account is deleted. Even if the game ends now, the next start will delete
// the save.
Platform::Task<> MarkAccountDeletionConfirmed(std::filesystem::path dataFolder);
// Replaces a save that is marked for deletion with a new player's. Must be called before anything reads the save.
Platform::Task<> FinishConfirmedAccountDeletion(
    std::filesystem::path dataFolder, std::shared_ptr<Integrations::AtomicFileSaveStore> store);

}  // namespace Pelmora::Bootstrap
