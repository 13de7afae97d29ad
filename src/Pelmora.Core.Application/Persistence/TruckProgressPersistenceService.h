#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"

namespace Pelmora::Core::Application {

// The durable progress of one truck. Finished runs are settled by the ledger, together with their coins.
class TruckProgressPersistenceService : public std::enable_shared_from_this<TruckProgressPersistenceService> {
public:
    TruckProgressPersistenceService(
        std::shared_ptr<ISaveRepository> repository, std::string installId, std::string truckId);

    Platform::Task<TruckProgressSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    // Puts the truck at a level, as development tools do.
    Platform::Task<TruckProgressCommitResult> SetDebugLevelAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int32_t truckLevel, Platform::CancellationToken token = {}) const;

private:
    const SaveGameAccess access;
    const std::string truckId;
};

}  // namespace Pelmora::Core::Application
