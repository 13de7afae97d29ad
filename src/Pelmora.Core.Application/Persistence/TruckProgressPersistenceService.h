#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"

namespace Pelmora::Core::Application {

// The durable progress of one truck. Runs that earn coins are settled by the ledger, which writes it too.
class TruckProgressPersistenceService : public std::enable_shared_from_this<TruckProgressPersistenceService> {
public:
    TruckProgressPersistenceService(
        std::shared_ptr<ISaveRepository> repository, std::string installId, std::string truckId);

    Platform::Task<TruckProgressSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    // The progress of a finished run, without its coins.
    Platform::Task<TruckProgressCommitResult> ApplySettlementAsync(std::string settlementOperationId,
        std::int64_t expectedProgressRevision, std::int32_t stars, Platform::CancellationToken token = {}) const;
    // Puts the truck at a level, as development tools do.
    Platform::Task<TruckProgressCommitResult> SetDebugLevelAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int32_t truckLevel, Platform::CancellationToken token = {}) const;

private:
    struct Change {
        std::string OperationId;
        std::int64_t ExpectedRevision;
        std::function<TruckProgressState(const TruckProgressState&)> Advance;
        // What a repeated operation must find, if that is certain.
        std::optional<TruckProgressState> Replayed = {};
    };
    Platform::Task<TruckProgressCommitResult> ApplyAsync(Change change, Platform::CancellationToken token) const;

    const SaveGameAccess access;
    const std::string truckId;
};

}  // namespace Pelmora::Core::Application
