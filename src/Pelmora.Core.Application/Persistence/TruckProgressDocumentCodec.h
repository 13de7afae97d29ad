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

using TruckProgressCommitStatus = SaveCommitStatus;
using TruckProgressCommitResult = SaveCommitResult<TruckProgressSnapshot>;

// The words with which a reader refuses a stored progress.
struct TruckProgressMessages {
    std::string Shape;       // no object, or one with other members
    std::string Schema;
    std::string Fields;      // a member of another kind
    std::string Operation;   // the operation id does not fit the revision
    std::string Invariants;  // the values contradict each other
    bool AcceptsAnyOperationId = false;
    bool RangesAreFields = false;  // a value out of its range counts as a bad field
};

// Reads and writes "trucks" / truck id / "progress" inside its caller's transaction.
class TruckProgressDocumentCodec {
public:
    static TruckProgressSnapshot Read(
        const SaveGamePayloadDocument& document, std::string_view truckId, std::int64_t saveGameRevision);
    // The same with other words and rules. Breaches are InvalidDataExceptions.
    static TruckProgressSnapshot Read(const SaveGamePayloadDocument& document, std::string_view truckId,
        std::int64_t saveGameRevision, const TruckProgressMessages& messages);

    // Writes the revision that follows `current` and gives it; `current` is what the document holds. The operation id
    // must have the form that all readers ask for.
    static void Write(SaveGamePayloadDocument& document, const TruckProgressSnapshot& current,
        const TruckProgressState& next, std::int64_t nextRevision, std::string_view operationId);
    // Writes the node as it is told.
    static void WriteNode(SaveGamePayloadDocument& document, std::string_view truckId, const TruckProgressState& state,
        std::int64_t revision, std::string_view operationId);
};

}  // namespace Pelmora::Core::Application
