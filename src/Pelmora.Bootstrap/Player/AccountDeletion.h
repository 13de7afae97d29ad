#pragma once

#include <filesystem>
#include <memory>

#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"

namespace Pelmora::Bootstrap {

// A player who deletes the account loses the save, too. From the mark on nothing prevents that: if the game ends before
// it is done, the next start goes on with it.
Platform::Task<> MarkAccountDeletionConfirmed(std::filesystem::path dataFolder);
// Puts a new player's save in place of the old one if that was confirmed. Call it before anybody reads the save.
Platform::Task<> FinishConfirmedAccountDeletion(
    std::filesystem::path dataFolder, std::shared_ptr<Integrations::AtomicFileSaveStore> store);

}  // namespace Pelmora::Bootstrap
