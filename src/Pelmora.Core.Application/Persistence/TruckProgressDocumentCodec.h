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
    std::string LastSettlementOperationId;  // what wrote this revision; empty at revision 0
    std::int64_t SaveGameRevision = -1;     // -1 when there is no save
};

using TruckProgressCommitResult = SaveCommitResult<TruckProgressSnapshot>;

// Who asks for a truck's progress. A damaged one is refused by both, each in its own words.
enum class TruckProgressReader {
    Truck,    // the truck's screen, its shop and its settlements
    Profile,  // the list of all trucks
};

// Reads and writes "trucks" / truck id / "progress" inside its caller's transaction.
namespace TruckProgressDocumentCodec {

// Where there is no progress yet, it is that of a new truck. A damaged one is an InvalidDataException.
TruckProgressSnapshot Read(const SaveGamePayloadDocument& document, std::string_view truckId,
    std::int64_t saveGameRevision, TruckProgressReader reader = TruckProgressReader::Truck);

// Writes the revision that follows `current`, which is what the document holds, and gives it. The operation id must
// have the form that all readers ask for.
TruckProgressSnapshot Write(SaveGamePayloadDocument& document, TruckProgressSnapshot current,
    const TruckProgressState& next, std::string operationId);
// Writes the node as it is told.
void WriteNode(SaveGamePayloadDocument& document, std::string_view truckId, const TruckProgressState& state,
    std::int64_t revision, std::string_view operationId);

}  // namespace TruckProgressDocumentCodec

}  // namespace Pelmora::Core::Application
