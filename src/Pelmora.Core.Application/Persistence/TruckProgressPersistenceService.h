#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"

namespace Pelmora::Core::Application {

// Stores the progress of one truck. Runs that earn coins are recorded by Pelmora.Ledger instead.
class TruckProgressPersistenceService : public std::enable_shared_from_this<TruckProgressPersistenceService> {
public:
    TruckProgressPersistenceService(
        std::shared_ptr<ISaveRepository> repository, std::string installId, std::string truckId);

    Platform::Task<TruckProgressSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    // Records a finished run of a simulated player who has no wallet.
    Platform::Task<TruckProgressCommitResult> ApplySettlementAsync(std::string settlementOperationId,
        std::int64_t expectedProgressRevision, std::int32_t stars, Platform::CancellationToken token = {}) const;
    // Sets the truck's level, for development tools.
    Platform::Task<TruckProgressCommitResult> SetDebugLevelAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int32_t truckLevel, Platform::CancellationToken token = {}) const;

private:
    using Change = std::function<TruckProgressState(const TruckProgressState&)>;
    Platform::Task<TruckProgressCommitResult> ChangeAsync(std::string operationId,
        std::int64_t expectedProgressRevision, Change change, Platform::CancellationToken token) const;

    const SaveGameAccess access;
    const std::string truckId;
};

}  // namespace Pelmora::Core::Application
