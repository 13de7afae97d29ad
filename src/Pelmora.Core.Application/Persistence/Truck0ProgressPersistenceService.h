#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/TruckProgressStore.h"

namespace Pelmora::Core::Application {

using Truck0ProgressState = TruckProgressState;
using Truck0ProgressSnapshot = TruckProgressSnapshot;
using Truck0ProgressCommitResult = TruckProgressCommitResult;

// The ramen truck's durable progress. It reads the same data as for every truck, more strictly.
class Truck0ProgressPersistenceService {
public:
    Truck0ProgressPersistenceService(
        std::shared_ptr<ISaveRepository> repository, std::string installId);

    Platform::Task<Truck0ProgressSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    // The progress of a finished run, without its coins.
    Platform::Task<Truck0ProgressCommitResult> ApplySettlementAsync(std::string settlementOperationId,
        std::int64_t expectedProgressRevision, std::int32_t stars, Platform::CancellationToken token = {}) const;
    // For development tools.
    Platform::Task<Truck0ProgressCommitResult> SetDebugLevelAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int32_t truckLevel, Platform::CancellationToken token = {}) const;

    // For the transactions of the ledger.
    static Truck0ProgressSnapshot ReadProgress(
        const SaveGamePayloadDocument& document, std::int64_t saveGameRevision);
    static void WriteProgress(SaveGamePayloadDocument& document, const Truck0ProgressState& state,
        std::int64_t progressRevision, std::string_view settlementOperationId);

private:
    TruckProgressStore store;
};

}  // namespace Pelmora::Core::Application
