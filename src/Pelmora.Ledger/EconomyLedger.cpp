/*
 * Builds the context that the ledger's operations share, and loads a snapshot of the save. Loading
 * runs as a transaction like the other operations, but records nothing.
 */
#include "Pelmora.Ledger/EconomyLedger.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

using Platform::Task;

EconomyLedger::EconomyLedger(
    std::shared_ptr<Core::Application::ISaveRepository> repository, std::string installId, LedgerOptions options)
    : context(std::make_shared<const LedgerContext>(
          Core::Application::SaveGameAccess{.Repository = std::move(repository),
              .InstallId = std::move(installId),
              .LoadFailure = "Shop ledger cannot load from SaveGame status {0}: {1}"},
          LedgerConfiguration(std::move(options)))) {
    // Checks the copy in the context, because installId has been moved from by now.
    Core::Application::Identifiers::RequireInstallId(context->Save.InstallId);
}

Task<LedgerSnapshot> EconomyLedger::LoadAsync(ReadMore readMore, Token token) {
    return context->Run(
        [readMore = std::move(readMore)](LedgerTransaction& save) {
            // Runs in the same transaction as the snapshot, so both describe the same revision of
            // the save.
            readMore(save.Document(), save.SaveGameRevision());
            return save.Snapshot();
        },
        std::move(token));
}

}  // namespace Pelmora::Ledger
