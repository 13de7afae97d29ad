/*
 * Stores travel progress as a journal of receipts and computes the state by replaying them in
 * order. Read, Restore and Append pass each receipt through TravelSaveRecord::Apply, which checks
 * it against the state left by the receipts before it, changes the state and adds the receipt. A
 * receipt that contradicts the replay throws. Write saves the journal and a short header but not
 * the unlocked locations or days, since these follow from the replay.
 */
#include "Pelmora.Core.Application/Travel/TravelSaveCodec.h"

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Application {

using namespace Platform;
using Rules = Domain::TravelTransitionRules;
using Status = Domain::TravelTransitionStatus;
using Outcome = TravelCommitOutcome;

namespace {

constexpr std::string_view Root = "travel";
constexpr std::int64_t SchemaVersion = 3;
// Entry `schemaVersion - 1` belongs to a schema, so schema 2 needs
// "travel.progress.v2-auto-visit". Write uses entry `SchemaVersion - 1`, so a new schema needs a
// new entry at the end.
constexpr std::string_view PolicyVersions[] = {
    "travel.progress.v1", "travel.progress.v2-auto-visit", Domain::TravelProgressState::CurrentPolicyVersion};

// Replays an attempt to unlock a location, whether it succeeded or was refused.
Rules::State ApplyUnlock(Rules::State state, const TravelOperationReceipt& receipt) {
    const bool visits = receipt.Kind == TravelOperationKind::UnlockAndVisit;
    // The kind and the truck must agree: a combined unlock and visit names a valid truck, and a
    // plain unlock names none.
    const bool isTruckRight = visits ? Domain::TruckRegistry::IsValidTruckId(receipt.TruckId) : receipt.TruckId.empty();
    RequireData(receipt.LocationIndex && isTruckRight && receipt.PriorVisitDays == 0 && receipt.ResultVisitDays == 0 &&
            receipt.SourceSequence >= 1,
        "Invalid Travel unlock source.");
    const auto location = *receipt.LocationIndex;
    const bool isUnlocked = state->IsLocationUnlocked(location);
    switch (receipt.Outcome) {
        case Outcome::Applied:
            RequireData(!isUnlocked, "Travel unlock was already recorded.");
            state = Rules::UnlockLocation(std::move(state), location).NextState;
            // The unlock must come first, because the visit has to start from a state in which the
            // location is open.
            return visits ? Rules::Visit(std::move(state), receipt.TruckId, location).NextState : state;
        // The state stays as it is even for UnlockAndVisit: a refused unlock does not move the
        // truck.
        case Outcome::AlreadyUnlocked:
            RequireData(isUnlocked, "Already-unlocked receipt has no prior unlock.");
            return state;
        case Outcome::InsufficientFunds:
        case Outcome::PrerequisiteMissing:
            // Replay can only confirm that the location is still locked. It does not check which
            // of the two reasons applied.
            RequireData(!isUnlocked, "Invalid rejected Travel unlock receipt.");
            return state;
        // AlreadyHere and LocationLocked are answers to a plain visit, so they are refused for an
        // unlock.
        default: throw InvalidDataException("Invalid rejected Travel unlock receipt.");
    }
}

// Repeats the visit and compares its outcome with the stored one. For example, a receipt that says
// Applied is refused if the truck was already at the location, because the replay gives
// AlreadyHere. A visit has no ledger entry, so its source must be 0.
Rules::State ApplyVisit(Rules::State state, const TravelOperationReceipt& receipt) {
    RequireData(receipt.SourceSequence == 0 && receipt.LocationIndex && receipt.PriorVisitDays == 0 &&
            receipt.ResultVisitDays == 0,
        "Invalid Travel visit receipt.");
    auto transition = Rules::Visit(std::move(state), receipt.TruckId, *receipt.LocationIndex);
    const auto outcome = transition.Status == Status::Applied ? Outcome::Applied
        : transition.Status == Status::AlreadyHere            ? Outcome::AlreadyHere
                                                              : Outcome::LocationLocked;
    RequireData(receipt.Outcome == outcome, "Travel visit conflicts with its original state.");
    return std::move(transition.NextState);
}

Rules::State ApplyRound(Rules::State state, const TravelOperationReceipt& receipt) {
    RequireData(
        receipt.SourceSequence >= 1 && receipt.Outcome == Outcome::Applied, "Invalid Travel completed-round source.");
    // The context must be built before the next call, which moves `state` away. It takes the days
    // before the run from the receipt, and the days after it are then compared with the computed
    // ones.
    const Domain::TravelRunContext context(
        *state->Catalog(), receipt.OperationId, receipt.TruckId, receipt.LocationIndex, receipt.PriorVisitDays);
    auto transition = Rules::CompleteRound(std::move(state), context);
    // The status comes first in this condition, so that the transition's receipt is read only
    // after a run that was applied.
    RequireData(transition.Status == Status::Applied && transition.Receipt->ResultVisitDays == receipt.ResultVisitDays,
        "Travel completed-round receipt is stale or inconsistent.");
    return std::move(transition.NextState);
}

// Turns the mask into a list of locations. Mask 5 gives 0 and 2: 5 >> 0 and 5 >> 2 are odd, 5 >> 1
// is 2 and thus even, and 5 >> 3 is 0, which ends the loop. Mask 0 gives an empty list. The
// receipt's constructor guarantees that the mask exists and is not negative.
Rules::State ApplyDebugSnapshot(Rules::State state, const TravelOperationReceipt& receipt) {
    std::vector<std::int32_t> unlocked;
    for (std::int32_t location = 0; *receipt.UnlockedLocationsMask >> location; ++location)
        if (*receipt.UnlockedLocationsMask >> location & 1) unlocked.push_back(location);
    return Rules::SetDebugUnlockedLocations(std::move(state), unlocked).NextState;
}

// The mask must stay last, because FromJson drops the last name for the other kinds.
constexpr std::string_view FieldNames[] = {"kind", "locationIndex", "observedLedgerRevision", "operationId", "outcome",
    "priorVisitDays", "resultVisitDays", "settlementStars", "sourceIdentity", "sourceSequence", "truckId",
    "unlockedLocationsMask"};  // only debug snapshots have the last field

// Must write exactly the fields that FromJson expects. A missing location becomes -1, which
// FromJson turns back into no location.
JsonValue ToJson(const TravelOperationReceipt& receipt) {
    auto object = JsonValue::Object({
        {"kind", static_cast<std::int32_t>(receipt.Kind)},
        {"locationIndex", receipt.LocationIndex.value_or(-1)},
        {"observedLedgerRevision", receipt.ObservedLedgerRevision},
        {"operationId", receipt.OperationId},
        {"outcome", static_cast<std::int32_t>(receipt.Outcome)},
        {"priorVisitDays", receipt.PriorVisitDays},
        {"resultVisitDays", receipt.ResultVisitDays},
        {"settlementStars", receipt.SettlementStars},
        {"sourceIdentity", receipt.SourceIdentity},
        {"sourceSequence", receipt.SourceSequence},
        {"truckId", receipt.TruckId},
    });
    if (receipt.UnlockedLocationsMask) object.Set("unlockedLocationsMask", *receipt.UnlockedLocationsMask);
    return object;
}

TravelOperationReceipt FromJson(const JsonValue& object, std::int64_t schemaVersion) {
    RequireData(object.IsObject(), "A Travel operation must be an object.");
    const StoredFields fields(object, "Travel");
    // The number may not belong to the enum yet. The receipt's constructor refuses unknown kinds,
    // and unknown outcomes too.
    const auto kind = static_cast<TravelOperationKind>(fields.Int32("kind"));
    RequireData(schemaVersion > 1 || kind != TravelOperationKind::UnlockAndVisit,
        "Auto-visit requires the versioned Travel journal.");
    const bool hasMask = kind == TravelOperationKind::DebugOwnershipSnapshot;
    RequireData(fields.AreExactly(hasMask ? FieldNames : WithoutLast(FieldNames)),
        "Travel operation has missing or unknown fields.");
    // Read with 64 bits and checked before the cast. Otherwise 4294967296 would be cut to 32 bits
    // and pass as location 0.
    const auto location = fields.Integer("locationIndex");
    RequireData(location >= -1 && std::in_range<std::int32_t>(location), "Invalid Travel location index.");
    return TravelOperationReceipt({
        .OperationId = fields.SharedText("operationId"),
        .Kind = kind,
        .TruckId = fields.SharedText("truckId"),
        .LocationIndex = location < 0 ? std::nullopt : std::optional(static_cast<std::int32_t>(location)),
        .PriorVisitDays = fields.Integer("priorVisitDays"),
        .ResultVisitDays = fields.Integer("resultVisitDays"),
        .Outcome = static_cast<Outcome>(fields.Int32("outcome")),
        .SourceSequence = fields.Integer("sourceSequence"),
        .SourceIdentity = fields.SharedText("sourceIdentity"),
        .ObservedLedgerRevision = fields.Integer("observedLedgerRevision"),
        .SettlementStars = fields.Int32("settlementStars"),
        .UnlockedLocationsMask = hasMask ? std::optional(fields.Int32("unlockedLocationsMask")) : std::nullopt,
    });
}

}  // namespace

// Start has to be told about a legacy count of 0, because Apply cannot handle that case: it
// compares the count with a revision that is already at least 1.
TravelSaveRecord::TravelSaveRecord(std::shared_ptr<const Domain::TravelCatalog> catalog, std::size_t legacyCount)
    : state(Rules::Start(catalog, legacyCount == 0)), legacyOperationCount(CheckedCast<std::int32_t>(legacyCount)) {}

// Replays one receipt on top of the current state. The state is moved into the replay, so a record
// must not be used again after Apply has thrown. The callers keep to this: each works on a record
// of its own and loses it when the exception leaves.
void TravelSaveRecord::Apply(TravelOperationReceipt receipt) {
    RequireData(!operations.Contains(receipt.OperationId), "Travel operation IDs must be unique.");
    // Revisions may repeat but not fall: after 12, another 12 is accepted and 11 is not.
    const auto lastRevision = operations.Empty() ? 0 : operations.Last().ObservedLedgerRevision;
    const bool isInOrder = receipt.ObservedLedgerRevision >= lastRevision;
    // This is stricter than the receipt's constructor: a receipt with source 12 must have observed
    // revision 12 exactly, not a later one.
    const bool matchesSource = receipt.SourceSequence == 0 || receipt.ObservedLedgerRevision == receipt.SourceSequence;
    RequireData(isInOrder && matchesSource, "Travel sources cannot roll back their observed economy history.");

    switch (receipt.Kind) {
        case TravelOperationKind::UnlockLocation:
        case TravelOperationKind::UnlockAndVisit: state = ApplyUnlock(std::move(state), receipt); break;
        case TravelOperationKind::Visit: state = ApplyVisit(std::move(state), receipt); break;
        case TravelOperationKind::RoundCompleted: state = ApplyRound(std::move(state), receipt); break;
        case TravelOperationKind::DebugOwnershipSnapshot: state = ApplyDebugSnapshot(std::move(state), receipt); break;
    }
    // Added only after the replay has accepted it, and before the check below, which counts it.
    // With a legacy count of 3, the switch to shared days follows the third receipt.
    operations.Add(std::move(receipt));
    // The first `legacyOperationCount` operations are from old versions of the game, which counted the days at a
    // location for each truck. After these operations, all trucks share their days.
    if (Revision() == legacyOperationCount) state = Rules::ShareLocationDays(std::move(state));
}

TravelSaveRecord TravelSaveCodec::Read(
    const SaveGamePayloadDocument& document, const Domain::TablesOf<Domain::TravelCatalog>& tables) {
    const auto* node = document.Find({Root});
    // A save without this node has no travel history, so it starts with an empty journal on the
    // newest table.
    if (!node) return Restore(tables.Newest(), {});

    // Missing numbers become 0, which the checks below refuse.
    const auto schemaVersion = node->ReadInteger("schemaVersion").value_or(0);
    const auto revision = node->ReadInteger("revision").value_or(0);
    const auto operationsJson = node->ReadText("operationsJson");
    const bool isSupported = schemaVersion >= 1 && schemaVersion <= SchemaVersion;
    // If the newest schema lacks this count, the check of legacyCount below refuses the save.
    const bool hasLegacyCount = schemaVersion == SchemaVersion && node->Find("legacyOperationCount");
    // The exact count, together with the check of each expected field, also refuses unknown
    // fields.
    const std::size_t fieldCount = hasLegacyCount ? 6 : 5;
    // `isSupported` must come first, because it keeps the index into PolicyVersions in range:
    // schema 0 would give -1. The revision must be positive, as Write never stores an empty
    // journal.
    RequireData(isSupported && node->Members().size() == fieldCount &&
            node->ReadText("policyVersion") == PolicyVersions[schemaVersion - 1] && revision > 0 &&
            tables.Find(node->ReadText("catalogFingerprint").value_or("")) && operationsJson,
        "Travel requires an exact supported catalog and schema.");
    try {
        const auto operations = CanonicalJson::Parse(*operationsJson);
        RequireData(operations.IsArray(), "Travel operations must be an array.");
        const auto count = static_cast<std::int64_t>(operations.Items().size());
        RequireData(revision == count, "Travel revision must equal its operation count.");
        // Saves with an older schema do not store legacyCount: all their receipts are from old versions of the game.
        const auto legacyCount =
            schemaVersion == SchemaVersion ? node->ReadInteger("legacyOperationCount").value_or(-1) : count;
        // A count missing from the newest schema arrives here as -1 and is refused.
        RequireData(legacyCount >= 0 && legacyCount <= count, "Invalid Travel legacy journal boundary.");

        // The stored fingerprint only has to name a known table. The replay uses the newest one,
        // even for a journal written with an older table.
        TravelSaveRecord record(tables.Newest(), static_cast<std::size_t>(legacyCount));
        for (const auto& operation : operations.Items()) record.Apply(FromJson(operation, schemaVersion));
        return record;
    } catch (const InvalidDataException&) {
        throw;
    } catch (const Exception&) {
        // Callers then see one type of error for a damaged journal, for example when the receipt's
        // constructor refuses a field. The original exception is kept as the cause.
        throw InvalidDataException("Travel operation journal is invalid.", std::current_exception());
    }
}

TravelSaveRecord TravelSaveCodec::Restore(
    const Catalog& catalog, std::vector<TravelOperationReceipt> receipts, std::size_t legacyOperationCount) {
    // With 5 receipts and a boundary of 6, the replay would end before the switch to shared days.
    RequireData(legacyOperationCount <= receipts.size(), "Invalid Travel legacy journal boundary.");
    TravelSaveRecord record(catalog, legacyOperationCount);
    for (auto& receipt : receipts) record.Apply(std::move(receipt));
    return record;
}

// Changes its own copy, so a refused receipt leaves the caller's record as it was, unless the
// caller moved it in.
TravelSaveRecord TravelSaveCodec::Append(TravelSaveRecord previous, TravelOperationReceipt receipt) {
    previous.Apply(std::move(receipt));
    return previous;
}

// Writes the newest schema, even if the record came from an older one. The legacy count is stored
// so that the next Read switches to shared days after the same receipt.
void TravelSaveCodec::Write(SaveGamePayloadDocument& document, const TravelSaveRecord& record) {
    // Read refuses a node with revision 0, so an empty journal must be saved as no node at all.
    if (record.Revision() == 0) throw ArgumentException("An empty old save needs no Travel node.", "record");
    auto operations = JsonValue::Array();
    for (const auto& receipt : record.Operations()) operations.Add(ToJson(*receipt));
    document.Set({}, Root,
        JsonValue::Object({{"catalogFingerprint", record.State()->Catalog()->Fingerprint()},
            {"legacyOperationCount", record.LegacyOperationCount()},
            {"operationsJson", CanonicalJson::Serialize(operations)},
            {"policyVersion", PolicyVersions[SchemaVersion - 1]}, {"revision", record.Revision()},
            {"schemaVersion", SchemaVersion}}));
}

}  // namespace Pelmora::Core::Application
