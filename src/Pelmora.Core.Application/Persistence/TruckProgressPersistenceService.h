#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/TruckProgressStore.h"

namespace Pelmora::Core::Application {

// The durable progress of one truck.
class TruckProgressPersistenceService {
public:
    TruckProgressPersistenceService(
        std::shared_ptr<ISaveRepository> repository, std::string installId, std::string truckId);

    Platform::Task<TruckProgressSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    // For development tools.
    Platform::Task<TruckProgressCommitResult> SetDebugLevelAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int32_t truckLevel, Platform::CancellationToken token = {}) const;

private:
    TruckProgressStore store;
};

}  // namespace Pelmora::Core::Application
