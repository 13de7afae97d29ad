#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"

namespace Pelmora::Core::Application {

// Loads and changes one truck's progress in a transaction of its own. The trucks' services differ only in the arguments
// they accept and in their words.
struct TruckProgressStore {
    using Reader = std::function<TruckProgressSnapshot(const SaveGamePayloadDocument&, std::int64_t saveGameRevision)>;
    using Advance = std::function<TruckProgressState(const TruckProgressState&)>;

    SaveGameAccess Save;
    Reader Read;

    static Platform::Task<TruckProgressSnapshot> LoadAsync(TruckProgressStore store, Platform::CancellationToken token);
    // A repeated operation id changes nothing; where `replayed` is given, the stored progress must then be that.
    static Platform::Task<TruckProgressCommitResult> ChangeAsync(TruckProgressStore store, std::string operationId,
        std::int64_t expectedRevision, Advance advance, std::optional<TruckProgressState> replayed,
        Platform::CancellationToken token);
    // Puts the truck at a level, as development tools do.
    static Platform::Task<TruckProgressCommitResult> SetLevelAsync(TruckProgressStore store, std::string operationId,
        std::int64_t expectedRevision, std::int32_t truckLevel, Platform::CancellationToken token);
};

}  // namespace Pelmora::Core::Application
