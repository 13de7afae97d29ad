#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveCommitResult.h"
#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressState.h"

namespace Pelmora::Core::Application {

// A truck's progress as it was read from the save or written to it.
struct TruckProgressSnapshot {
    std::string TruckId;
    std::int64_t ProgressRevision = 0;
    TruckProgressState State;
    std::string LastSettlementOperationId;  // operation that wrote this revision; empty at revision 0
    std::int64_t SaveGameRevision = -1;     // -1 when there is no save
};

using TruckProgressCommitResult = SaveCommitResult<TruckProgressSnapshot>;

// The part of the game that reads a truck's progress. Each part has its own error messages for damaged data.
enum class TruckProgressReader {
    Truck,    // reads one truck's progress, for its screen, shop and runs
    Profile,  // reads the progress of all trucks, for the player's profile and the cloud save
};

// Reads and writes a truck's progress, which the save stores at "trucks" / truck id / "progress".
namespace TruckProgressDocumentCodec {

// Returns the progress of a new truck if the save has none. Throws an InvalidDataException if the progress is damaged.
TruckProgressSnapshot Read(const SaveGamePayloadDocument& document, std::string_view truckId,
    std::int64_t saveGameRevision, TruckProgressReader reader = TruckProgressReader::Truck);

// Writes `next` as a new revision and returns it. `current` is the progress that the document contains now. Throws an
// ArgumentException if the operation id is invalid.
TruckProgressSnapshot Write(SaveGamePayloadDocument& document, TruckProgressSnapshot current,
    const TruckProgressState& next, std::string operationId);
// Writes the given values without checking them.
void WriteNode(SaveGamePayloadDocument& document, std::string_view truckId, const TruckProgressState& state,
    std::int64_t revision, std::string_view operationId);

}  // namespace TruckProgressDocumentCodec

}  // namespace Pelmora::Core::Application
