/*
 * Converts a truck's progress between its node in the save document and a TruckProgressSnapshot.
 * Read checks the node step by step and takes its messages, and some of its strictness, from
 * RulesOf. Write raises the revision and passes the result to WriteNode, which builds the node.
 * Both directions work on the document in memory, so the caller must commit a change. Read and
 * WriteNode must agree on the set of members, because Read refuses a node with a missing or
 * unknown one.
 */
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::InvalidDataException;
using Platform::RequireData;

namespace {

constexpr std::int64_t Version = 1;
constexpr std::string_view Schema = "schemaVersion", Revision = "revision", Level = "truckLevel",
                           Endless = "endlessRunIndex", Attempt = "attemptIndex",
                           Operation = "lastSettlementOperationId";

// The readers differ mainly in which message a damaged value gets. AcceptsAnyOperationId also
// changes which values are accepted.
struct ReaderRules {
    // The error messages with which a reader refuses damaged progress.
    std::string Shape;  // not an object, or a member is missing or unknown
    std::string Schema;
    std::string Fields;  // a member has the wrong type
    std::string Operation;  // the operation id is missing or invalid
    std::string Invariants;  // the values contradict each other
    // Whether a level outside 1 to 99, or a negative run index, gets the message `Fields` instead of `Invariants`.
    bool ChecksLevelFirst = true;
    bool ChecksIndicesFirst = false;
    // If true, an operation id only has to be non-blank; otherwise it must pass
    // Identifiers::IsOperationId.
    bool AcceptsAnyOperationId = false;
};

// The reader is tested before the truck id, so "truck0" gets the general messages when it is read
// for the profile. For example, level 0 gives `Fields` there, but `Invariants` when "truck0" is
// read for itself.
ReaderRules RulesOf(TruckProgressReader reader, std::string_view truckId) {
    const std::string id(truckId), fields = "Truck progress fields are missing or invalid: " + id,
                                   operation = "Truck progress operation metadata is invalid: " + id;
    if (reader == TruckProgressReader::Profile)
        return {.Shape = "Truck progress must be an exact versioned object: " + id,
            .Schema = fields,
            .Fields = fields,
            .Operation = operation,
            .Invariants = "Truck progress violates its invariants: " + id};
    // Truck0ProgressPersistenceService::ReadProgress holds the same five texts, so a change to one
    // set makes the two differ.
    if (truckId == "truck0")
        return {.Shape = "Truck 0 progress must be an exact versioned object.",
            .Schema = "Truck 0 progress schema version is unsupported.",
            .Fields = "Truck 0 progress fields are missing or invalid.",
            .Operation = "Truck 0 progress operation metadata is inconsistent.",
            .Invariants = "Truck 0 progress values violate their invariants.",
            .ChecksLevelFirst = false};
    return {.Shape = fields,
        .Schema = fields,
        .Fields = fields,
        .Operation = operation,
        .Invariants = "Truck progress invariants are invalid: " + id,
        .ChecksIndicesFirst = true,
        .AcceptsAnyOperationId = true};
}

}  // namespace

TruckProgressSnapshot TruckProgressDocumentCodec::Read(const SaveGamePayloadDocument& document,
    std::string_view truckId, std::int64_t saveGameRevision, TruckProgressReader reader) {
    if (!Domain::TruckRegistry::IsValidTruckId(truckId)) throw ArgumentException("Invalid truck ID.", "truckId");
    document.RequireObjectOrNone({"trucks"});
    document.RequireObjectOrNone({"trucks", truckId});
    // This is already the complete answer for a truck without progress: revision 0, the default
    // state and no operation.
    TruckProgressSnapshot progress{.TruckId = std::string(truckId), .SaveGameRevision = saveGameRevision};
    const auto* node = document.Find({"trucks", truckId, "progress"});
    if (!node) return progress;

    const auto rules = RulesOf(reader, truckId);
    // The order of the checks decides which message is given when several things are wrong.
    RequireData(
        CanonicalJson::HasOnlyProperties(*node, {Schema, Revision, Level, Endless, Attempt, Operation}), rules.Shape);
    RequireData(node->ReadInteger(Schema) == Version, rules.Schema);
    const auto revision = node->ReadInteger(Revision), level = node->ReadInteger(Level),
               endless = node->ReadInteger(Endless), attempt = node->ReadInteger(Attempt);
    const auto operation = node->ReadText(Operation);
    // The level must fit into 32 bits before the cast below. Otherwise 4294967297 would turn into
    // 1 and pass as a valid level.
    RequireData(
        revision && *revision >= 0 && level && std::in_range<std::int32_t>(*level) && endless && attempt && operation,
        rules.Fields);
    // TruckProgressState refuses these values, too, but some readers must then give the message `Fields`.
    if (rules.ChecksLevelFirst) RequireData(*level >= 1 && *level <= TruckProgressState::MaximumLevel, rules.Fields);
    if (rules.ChecksIndicesFirst) RequireData(*endless >= 0 && *attempt >= 0, rules.Fields);
    // Both variants refuse an empty id, so a revision above 0 must name its operation, while
    // revision 0 must not name one.
    const bool isOperation =
        rules.AcceptsAnyOperationId ? !Platform::IsBlank(*operation) : Identifiers::IsOperationId(*operation);
    // Revision 0 is the progress of a new truck, which no operation has changed yet.
    RequireData(*revision == 0 ? operation->empty() : isOperation, rules.Operation);
    // An ArgumentException would blame the caller, but here the values come from the save. It is
    // therefore replaced by an InvalidDataException that keeps the first one as its cause.
    try {
        progress.State = {static_cast<std::int32_t>(*level), *endless, *attempt};
    } catch (const ArgumentException&) {
        throw InvalidDataException(rules.Invariants, std::current_exception());
    }
    progress.ProgressRevision = *revision;
    progress.LastSettlementOperationId = *operation;
    return progress;
}

// The id is checked before the document is touched. `current` is a copy that becomes the result;
// its SaveGameRevision is still that of the loaded save, so the caller must set it after the
// commit.
TruckProgressSnapshot TruckProgressDocumentCodec::Write(SaveGamePayloadDocument& document,
    TruckProgressSnapshot current, const TruckProgressState& next, std::string operationId) {
    // RequireOperationId() would refuse a blank id, too, but with another message.
    if (Platform::IsBlank(operationId)) throw ArgumentException("Operation ID is required.", "operationId");
    Identifiers::RequireOperationId(operationId, "operationId");
    // A revision that wrapped around to a negative number would be refused by the next Read.
    current.ProgressRevision = Platform::CheckedAdd(current.ProgressRevision, 1);
    current.State = next;
    current.LastSettlementOperationId = std::move(operationId);
    // The id must be taken from `current`, since the parameter has been moved from.
    WriteNode(document, current.TruckId, next, current.ProgressRevision, current.LastSettlementOperationId);
    return current;
}

// Sets all six members at once. A new member must also be added to the list in Read, or the node
// that is written here could not be read again.
void TruckProgressDocumentCodec::WriteNode(SaveGamePayloadDocument& document, std::string_view truckId,
    const TruckProgressState& state, std::int64_t revision, std::string_view operationId) {
    document.Set({"trucks", truckId}, "progress",
        JsonValue::Object({{Schema, Version}, {Revision, revision}, {Level, state.TruckLevel},
            {Endless, state.EndlessRunIndex}, {Attempt, state.AttemptIndex}, {Operation, operationId}}));
}

}  // namespace Pelmora::Core::Application
