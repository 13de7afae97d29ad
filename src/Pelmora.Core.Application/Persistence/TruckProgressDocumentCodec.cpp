#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::InvalidDataException;

namespace {

constexpr std::int64_t Version = 1;
constexpr std::string_view Schema = "schemaVersion", Revision = "revision", Level = "truckLevel",
                           Endless = "endlessRunIndex", Attempt = "attemptIndex",
                           Operation = "lastSettlementOperationId";

void RequireTruckId(std::string_view truckId) {
    if (!Domain::TruckRegistry::IsValidTruckId(truckId)) throw ArgumentException("Invalid truck ID.", "truckId");
}

}  // namespace

TruckProgressSnapshot TruckProgressDocumentCodec::Read(
    const SaveGamePayloadDocument& document, std::string_view truckId, std::int64_t saveGameRevision) {
    const std::string id(truckId), fields = "Truck progress fields are missing or invalid: " + id;
    return Read(document, truckId, saveGameRevision,
        {.Shape = fields, .Schema = fields, .Fields = fields,
            .Operation = "Truck progress operation metadata is invalid: " + id,
            .Invariants = "Truck progress invariants are invalid: " + id, .AcceptsAnyOperationId = true,
            .RangesAreFields = true});
}

TruckProgressSnapshot TruckProgressDocumentCodec::Read(const SaveGamePayloadDocument& document,
    std::string_view truckId, std::int64_t saveGameRevision, const TruckProgressMessages& messages) {
    RequireTruckId(truckId);
    TruckProgressSnapshot progress{.TruckId = std::string(truckId), .SaveGameRevision = saveGameRevision};
    const auto* node = document.Find({"trucks", truckId, "progress"});
    if (!node) return progress;

    if (!CanonicalJson::HasOnlyProperties(*node, {Schema, Revision, Level, Endless, Attempt, Operation}))
        throw InvalidDataException(messages.Shape);
    if (node->ReadInteger(Schema) != Version) throw InvalidDataException(messages.Schema);
    const auto revision = node->ReadInteger(Revision), level = node->ReadInteger(Level),
               endless = node->ReadInteger(Endless), attempt = node->ReadInteger(Attempt);
    const auto operation = node->ReadText(Operation);
    if (!revision || *revision < 0 || !level || !std::in_range<std::int32_t>(*level) || !endless || !attempt ||
        !operation)
        throw InvalidDataException(messages.Fields);
    if (messages.RangesAreFields &&
        (*level < 1 || *level > TruckProgressState::MaximumLevel || *endless < 0 || *attempt < 0))
        throw InvalidDataException(messages.Fields);
    const bool isOperation =
        messages.AcceptsAnyOperationId ? !Platform::IsBlank(*operation) : Identifiers::IsOperationId(*operation);
    if (*revision == 0 ? !operation->empty() : !isOperation) throw InvalidDataException(messages.Operation);
    try {
        progress.State = {static_cast<std::int32_t>(*level), *endless, *attempt};
    } catch (const ArgumentException&) {
        throw InvalidDataException(messages.Invariants, std::current_exception());
    }
    progress.ProgressRevision = *revision;
    progress.LastSettlementOperationId = *operation;
    return progress;
}

void TruckProgressDocumentCodec::Write(SaveGamePayloadDocument& document, const TruckProgressSnapshot& current,
    const TruckProgressState& next, std::int64_t nextRevision, std::string_view operationId) {
    if (nextRevision != Platform::CheckedAdd(current.ProgressRevision, 1))
        throw Platform::ArgumentOutOfRangeException("nextRevision");
    if (Platform::IsBlank(operationId)) throw ArgumentException("Operation ID is required.", "operationId");
    Identifiers::RequireOperationId(operationId, "operationId");
    WriteNode(document, current.TruckId, next, nextRevision, operationId);
}

void TruckProgressDocumentCodec::WriteNode(SaveGamePayloadDocument& document, std::string_view truckId,
    const TruckProgressState& state, std::int64_t revision, std::string_view operationId) {
    document.Set({"trucks", truckId}, "progress",
        JsonValue::Object({{Schema, Version}, {Revision, revision}, {Level, state.TruckLevel},
            {Endless, state.EndlessRunIndex}, {Attempt, state.AttemptIndex}, {Operation, operationId}}));
}

}  // namespace Pelmora::Core::Application
