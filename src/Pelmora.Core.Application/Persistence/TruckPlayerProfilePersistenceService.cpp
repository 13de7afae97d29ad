/*
 * Keeps the selected truck in one node of the save, together with a log of the selections that led
 * to it. Read checks the node against its own log and adds the progress of the registered trucks.
 * SelectAsync works inside one transaction: it reads, looks for a replay, compares revisions,
 * appends a log entry, reads the changed document again and commits. The profile revision, the
 * number of entries and the latest sequence must stay equal, so a change to one needs a change to
 * the others.
 */
#include "Pelmora.Core.Application/Persistence/TruckPlayerProfilePersistenceService.h"

#include <algorithm>

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::CancellationToken;
using Platform::InvalidDataException;
using Platform::Task;

namespace {

// Read refuses a node with another version, so a new number here needs a way to read the old
// nodes.
constexpr std::int64_t Version = 1;
constexpr std::string_view Node = "truckProfile";
constexpr std::string_view Schema = "schemaVersion", Revision = "revision", Current = "currentTruckId",
                           Entries = "selectionEntries", Sequence = "sequence", TruckId = "truckId";

}  // namespace

TruckPlayerProfilePersistenceService::TruckPlayerProfilePersistenceService(std::shared_ptr<ISaveRepository> repository,
    std::string installId, std::shared_ptr<const Domain::TruckRegistry> registry)
    : access{std::move(repository), std::move(installId), "Truck profile cannot load from SaveGame status {0}: {1}"},
      registry(std::move(registry)) {
    Identifiers::RequireInstallId(access.InstallId);
}

// Writes a node only if there is none, so existing progress is never reset. The contents of an
// existing object are not checked here; that is left to TruckProgressDocumentCodec::Read.
void TruckPlayerProfilePersistenceService::EnsureInitialProgress(
    SaveGamePayloadDocument& document, std::string_view truckId) {
    if (!Domain::TruckRegistry::IsValidTruckId(truckId))
        throw ArgumentException("A valid truck ID is required.", "truckId");
    document.RequireObjectOrNone({"trucks"});
    document.RequireObjectOrNone({"trucks", truckId});
    const auto kind = document.GetNodeKind({"trucks", truckId, "progress"});
    if (kind == SaveGamePayloadNodeKind::Other) throw InvalidDataException("Truck progress must be an object.");
    // Revision 0 must go with an empty operation id, or the codec refuses the progress when it is
    // next read.
    constexpr std::int64_t FirstRevision = 0;
    constexpr std::string_view NoOperation = "";
    if (kind == SaveGamePayloadNodeKind::Missing)
        TruckProgressDocumentCodec::WriteNode(document, truckId, {}, FirstRevision, NoOperation);
}

TruckPlayerProfileSnapshot TruckPlayerProfilePersistenceService::Read(
    const SaveGamePayloadDocument& document, std::int64_t saveGameRevision) const {
    TruckPlayerProfileSnapshot profile{.SaveGameRevision = saveGameRevision};
    if (const auto* node = document.Find({Node})) {
        // A value that cannot be read leaves its variable empty or null. The condition below tests
        // them together, before the first one is used.
        const auto revision = node->ReadInteger(Revision);
        const auto current = node->ReadText(Current);
        const auto* entries = node->FindObject(Entries);
        if (!CanonicalJson::HasOnlyProperties(*node, {Schema, Revision, Current, Entries}) ||
            node->ReadInteger(Schema) != Version || !revision || *revision < 0 || !current || !entries)
            throw InvalidDataException("Truck profile must be an exact versioned object.");
        registry->RequireStored(*current, "Truck profile selects an unknown truck.");

        std::vector<std::pair<std::int64_t, std::string_view>> selections;
        for (const auto& [operationId, entry] : entries->Members()) {
            if (!Identifiers::IsOperationId(operationId))
                throw InvalidDataException("Truck profile contains an invalid operation ID.");
            const auto sequence = entry.ReadInteger(Sequence);
            const auto truckId = entry.ReadText(TruckId);
            if (!CanonicalJson::HasOnlyProperties(entry, {Sequence, TruckId}) || !sequence || !truckId)
                throw InvalidDataException("Truck selection entry is missing fields: " + std::string(operationId));
            registry->RequireStored(*truckId, "Truck selection references an unknown truck.");
            selections.emplace_back(*sequence, *truckId);
        }
        // The entries are keyed by operation id, so they must be put in order of their sequence
        // before the checks below.
        std::ranges::sort(selections);
        if (std::cmp_not_equal(selections.size(), *revision))
            throw InvalidDataException("Truck profile revision must equal its entry count.");
        // Sequences start at 1. For example, 1, 2, 3 passes, while 1, 1, 3 has the right count for
        // revision 3 but fails at the second entry, where 2 is expected.
        for (std::size_t i = 0; i < selections.size(); ++i)
            if (std::cmp_not_equal(selections[i].first, i + 1))
                throw InvalidDataException("Truck selection sequences must be contiguous.");
        // A node with revision 0 and no entries is valid. It has no latest entry to compare, and
        // back() must not be called on an empty list.
        if (!selections.empty() && selections.back().second != *current)
            throw InvalidDataException("Current truck must match the latest selection entry.");
        profile.ProfileRevision = *revision;
        profile.CurrentTruckId = *current;
    } else {
        // Without a profile the revision stays 0, so the first selection must expect revision 0.
        // The registry's list of initially owned trucks must not be empty.
        profile.CurrentTruckId = registry->InitiallyOwnedTruckIds().front();
    }
    // Damaged progress of one registered truck makes the whole read fail, and with it a selection
    // of another truck.
    for (const auto& truck : registry->Trucks())
        profile.ProgressByTruck.emplace(truck.TruckId,
            TruckProgressDocumentCodec::Read(document, truck.TruckId, saveGameRevision, TruckProgressReader::Profile));
    return profile;
}

Task<TruckPlayerProfileSnapshot> TruckPlayerProfilePersistenceService::LoadAsync(CancellationToken token) const {
    const auto save = co_await SaveGameTransaction::BeginAsync(access, token);
    co_return Read(save.Document, save.Revision());
}

// Selecting the current truck again under a new operation id still adds an entry and raises the
// revision.
Task<TruckSelectionCommitResult> TruckPlayerProfilePersistenceService::SelectAsync(std::string operationId,
    std::int64_t expectedProfileRevision, std::string truckId, std::vector<std::string> ownedTruckIds,
    CancellationToken token) const {
    Identifiers::RequireOperationId(operationId);
    if (expectedProfileRevision < 0) throw Platform::ArgumentOutOfRangeException("expectedProfileRevision");
    registry->Require(truckId);
    // Ownership is judged by the caller's list alone; the save is not consulted for it.
    if (std::ranges::find(ownedTruckIds, truckId) == ownedTruckIds.end())
        throw Platform::InvalidOperationException("An unowned truck cannot become the current truck.");

    auto save = co_await SaveGameTransaction::BeginAsync(access, token);
    const auto stored = Read(save.Document, save.Revision());
    // The replay check must come before the revision check. If an operation expected revision 4
    // and wrote 5, its retry still expects 4 and would otherwise be reported as stale. The
    // returned profile is the present one, so its current truck may come from a later selection.
    if (const auto* recorded = save.Document.Find({Node, Entries, operationId})) {
        if (recorded->ReadText(TruckId) != truckId)
            throw InvalidDataException("Truck selection replay does not match its durable entry.");
        co_return TruckSelectionCommitResult{SaveCommitStatus::AlreadyApplied, stored};
    }
    if (stored.ProfileRevision != expectedProfileRevision)
        co_return TruckSelectionCommitResult{SaveCommitStatus::StaleExpectedRevision, stored};

    // The new revision is also the sequence of the new entry: after revision 4, both are 5.
    const auto revision = Platform::CheckedAdd(stored.ProfileRevision, 1);
    save.Document.SetInt64({Node}, Schema, Version);
    save.Document.SetInt64({Node}, Revision, revision);
    save.Document.SetString({Node}, Current, truckId);
    save.Document.Set({Node, Entries}, operationId, JsonValue::Object({{Sequence, revision}, {TruckId, truckId}}));
    EnsureInitialProgress(save.Document, truckId);
    // Reading the changed document builds the result and also checks it, so a broken rule throws
    // before anything is committed. The save's revision is known only after the commit and is
    // filled in then.
    auto next = Read(save.Document, save.Revision());
    next.SaveGameRevision = co_await save.CommitAsync(token);
    co_return TruckSelectionCommitResult{SaveCommitStatus::Applied, std::move(next)};
}

}  // namespace Pelmora::Core::Application
