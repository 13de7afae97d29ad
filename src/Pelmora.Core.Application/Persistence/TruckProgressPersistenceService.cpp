#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::CancellationToken;
using Platform::Task;

namespace {

Task<TruckProgressCommitResult> SetLevel(TruckProgressStore store, std::string operationId,
    std::int64_t expectedRevision, std::int32_t truckLevel, CancellationToken token) {
    if (Platform::IsBlank(operationId)) throw ArgumentException("Operation ID is required.", "operationId");
    Identifiers::RequireOperationId(operationId, "operationId");
    store.Save.LoadFailure = "Truck progress cannot update from {0}.";
    co_return co_await TruckProgressStore::SetLevelAsync(
        std::move(store), std::move(operationId), expectedRevision, truckLevel, std::move(token));
}

}  // namespace

TruckProgressPersistenceService::TruckProgressPersistenceService(
    std::shared_ptr<ISaveRepository> repository, std::string installId, std::string truckId)
    : store{{std::move(repository), std::move(installId), "Truck progress cannot load from {0}.",
                "SaveGame install ID mismatch."},
          [truckId](const SaveGamePayloadDocument& document, std::int64_t saveGameRevision) {
              return TruckProgressDocumentCodec::Read(document, truckId, saveGameRevision);
          }} {
    if (Platform::IsBlank(store.Save.InstallId)) throw ArgumentException("Install ID is required.", "installId");
    if (!Domain::TruckRegistry::IsValidTruckId(truckId)) throw ArgumentException("Invalid truck ID.", "truckId");
}

Task<TruckProgressSnapshot> TruckProgressPersistenceService::LoadAsync(CancellationToken token) const {
    return TruckProgressStore::LoadAsync(store, std::move(token));
}

Task<TruckProgressCommitResult> TruckProgressPersistenceService::SetDebugLevelAsync(std::string operationId,
    std::int64_t expectedProgressRevision, std::int32_t truckLevel, CancellationToken token) const {
    return SetLevel(store, std::move(operationId), expectedProgressRevision, truckLevel, std::move(token));
}

}  // namespace Pelmora::Core::Application
