#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::CancellationToken;
using Platform::Task;

namespace {

SaveGameAccess AccessOf(std::shared_ptr<ISaveRepository> repository, std::string installId, std::string_view truckId) {
    if (truckId == "truck0")
        return {
            std::move(repository), std::move(installId), "Truck 0 progress cannot load from SaveGame status {0}: {1}"};
    return {std::move(repository), std::move(installId), "Truck progress cannot load from {0}."};
}

}  // namespace

TruckProgressPersistenceService::TruckProgressPersistenceService(
    std::shared_ptr<ISaveRepository> repository, std::string installId, std::string truckId)
    : access(AccessOf(std::move(repository), std::move(installId), truckId)), truckId(std::move(truckId)) {
    Identifiers::RequireInstallId(access.InstallId);
    if (!Domain::TruckRegistry::IsValidTruckId(this->truckId)) throw ArgumentException("Invalid truck ID.", "truckId");
}

Task<TruckProgressSnapshot> TruckProgressPersistenceService::LoadAsync(CancellationToken token) const {
    const auto save = co_await SaveGameTransaction::BeginAsync(access, std::move(token));
    co_return TruckProgressDocumentCodec::Read(save.Document, truckId, save.Revision());
}

Task<TruckProgressCommitResult> TruckProgressPersistenceService::SetDebugLevelAsync(std::string operationId,
    std::int64_t expectedProgressRevision, std::int32_t truckLevel, CancellationToken token) const {
    if (Platform::IsBlank(operationId)) throw ArgumentException("Operation ID is required.", "operationId");
    Identifiers::RequireOperationId(operationId, "operationId");
    Platform::RequireAtLeast(expectedProgressRevision, 0, "expectedProgressRevision");
    const TruckProgressState level(truckLevel, 0, 0);

    auto save = co_await SaveGameTransaction::BeginAsync(access, token);
    auto progress = TruckProgressDocumentCodec::Read(save.Document, truckId, save.Revision());
    if (progress.LastSettlementOperationId == operationId) {
        if (progress.State != level)
            throw Platform::InvalidDataException("Debug level replay does not match the durable progress state.");
        co_return TruckProgressCommitResult{SaveCommitStatus::AlreadyApplied, progress};
    }
    if (progress.ProgressRevision != expectedProgressRevision)
        co_return TruckProgressCommitResult{SaveCommitStatus::StaleExpectedRevision, progress};

    progress = TruckProgressDocumentCodec::Write(save.Document, progress, level, operationId);
    progress.SaveGameRevision = co_await save.CommitAsync(std::move(token));
    co_return TruckProgressCommitResult{SaveCommitStatus::Applied, progress};
}

}  // namespace Pelmora::Core::Application
