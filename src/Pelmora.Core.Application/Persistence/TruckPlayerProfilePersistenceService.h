#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Persistence/SaveCommitResult.h"
#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

struct TruckPlayerProfileSnapshot {
    std::int64_t ProfileRevision = 0;  // how often the player has selected a truck
    std::string CurrentTruckId;
    // The progress of every registered truck, by truck id.
    std::map<std::string, TruckProgressSnapshot, Platform::OrdinalLess> ProgressByTruck;
    std::int64_t SaveGameRevision = -1;  // -1 when there is no save
};

using TruckSelectionCommitResult = SaveCommitResult<TruckPlayerProfileSnapshot>;

// Stores which truck the player has selected, and all earlier selections.
class TruckPlayerProfilePersistenceService : public std::enable_shared_from_this<TruckPlayerProfilePersistenceService> {
public:
    TruckPlayerProfilePersistenceService(std::shared_ptr<ISaveRepository> repository, std::string installId,
        std::shared_ptr<const Domain::TruckRegistry> registry);

    Platform::Task<TruckPlayerProfileSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    // Selects a truck. Throws an InvalidOperationException if the player does not own it.
    Platform::Task<TruckSelectionCommitResult> SelectAsync(std::string operationId,
        std::int64_t expectedProfileRevision, std::string truckId, std::vector<std::string> ownedTruckIds,
        Platform::CancellationToken token = {}) const;

    // Returns the selected truck and the progress of all trucks in a save. `saveGameRevision` is the save's revision.
    TruckPlayerProfileSnapshot Read(const SaveGamePayloadDocument& document, std::int64_t saveGameRevision) const;
    // Adds progress at level 1 to the document if the truck has none yet.
    static void EnsureInitialProgress(SaveGamePayloadDocument& document, std::string_view truckId);

private:
    SaveGameAccess access;
    std::shared_ptr<const Domain::TruckRegistry> registry;
};

}  // namespace Pelmora::Core::Application
