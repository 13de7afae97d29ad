/*
 * Loads a player's shop ledger by running a transaction that only takes a snapshot.
 */
#include "Pelmora.Truck0.Application/Shop/Truck0ShopLedgerPersistenceService.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Truck0.Application/Shop/LedgerTransaction.h"

namespace Pelmora::Truck0::Application {

using Platform::Task;

Truck0ShopLedgerPersistenceService::Truck0ShopLedgerPersistenceService(
    std::shared_ptr<Core::Application::ISaveRepository> repository, std::string installId, LedgerOptions options)
    : context(std::make_shared<const LedgerContext>(
          LedgerContext{{.Repository = std::move(repository),
                            .InstallId = std::move(installId),
                            .LoadFailure = "Shop ledger cannot load from SaveGame status {0}: {1}"},
              LedgerConfiguration(std::move(options))})) {
    // The check reads the id from the context because the parameter has already been moved from.
    // An invalid id thus stops the construction before anything is loaded.
    Core::Application::Identifiers::RequireInstallId(context->Save.InstallId);
}

Task<Truck0ShopLedgerSnapshot> Truck0ShopLedgerPersistenceService::LoadAsync(Token token) {
    // The transaction receives the shared context rather than a reference to this service.
    return LedgerTransaction::Run(context, [](LedgerTransaction& save) { return save.Snapshot(); }, std::move(token));
}

}  // namespace Pelmora::Truck0::Application
