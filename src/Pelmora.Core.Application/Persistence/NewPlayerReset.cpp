/*
 * Builds and checks the two saves of a player reset, which carry their data as nodes in the
 * payload root. MakeTarget puts a record into the new player's save, and MakePending then embeds
 * the file text of that save in the old player's save. ReadTarget goes the other way: it decodes
 * the embedded text and requires its record to agree with the pending node. With previous revision
 * 7, the pending save has revision 8 and the target revision 9.
 */
#include "Pelmora.Core.Application/Persistence/NewPlayerReset.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::CheckedAdd;
using Platform::InvalidDataException;

namespace {

constexpr std::int64_t Version = 1;
// Writers and readers share these names, and the readers refuse nodes with other properties.
// Changing a name makes nodes that are already stored unreadable.
constexpr std::string_view Schema = "schemaVersion", Operation = "operationId", OldRevision = "previousRevision",
                           OldInstall = "previousInstallId", Target = "targetEnvelope", NewRevision = "resultRevision",
                           NewInstall = "newInstallId";

}  // namespace

SaveGame NewPlayerReset::MakeTarget(const SaveGame& fresh) const {
    // A reset writes the save twice, so the revision grows by 2.
    if (fresh->Revision() != CheckedAdd(PreviousRevision, 2) || fresh->InstallId() == PreviousInstallId)
        throw ArgumentException(
            "A new player requires a distinct identity and the reset's result revision.", "freshEnvelope");
    // ReadTarget refuses such a target too, so it must not get into a pending save.
    if (IsPending(*fresh))
        throw ArgumentException("A new-player target cannot contain another pending reset.", "fresh");
    // Works on a copy of the payload, so `fresh` itself stays unchanged.
    auto payload = fresh->Payload();
    payload.Set({}, RecordNode,
        JsonValue::Object({{Schema, Version}, {Operation, OperationId}, {OldRevision, PreviousRevision},
            {OldInstall, PreviousInstallId}, {NewRevision, fresh->Revision()}, {NewInstall, fresh->InstallId()}}));
    auto target = SaveGameJsonCodec::Create(fresh->Revision(), fresh->InstallId(), std::move(payload));
    // A blank operation id or a previous revision below -1 fails here, before MakePending can
    // embed the target.
    ReadRecord(*target);  // checks that the next load can read the reset
    return target;
}

// `current` may be null if there was no save. The pending save then starts from an empty payload
// and gets revision 0, because PreviousRevision is -1.
SaveGame NewPlayerReset::MakePending(const SaveGame& current, const SaveGame& target) const {
    auto payload = current ? current->Payload() : SaveGamePayloadDocument::Empty();
    // Embeds the target as one string, not as nested JSON, so that ReadTarget can decode it like a
    // file, with its own checksum.
    payload.Set({}, PendingNode,
        JsonValue::Object({{Schema, Version}, {Operation, OperationId}, {OldRevision, PreviousRevision},
            {OldInstall, PreviousInstallId}, {Target, *target->FileText()}}));
    // The pending save still belongs to the old player. ReadTarget requires this install id and
    // this revision.
    return SaveGameJsonCodec::Create(CheckedAdd(PreviousRevision, 1), PreviousInstallId, std::move(payload));
}

SaveGame NewPlayerReset::ReadTarget(const SaveGameEnvelope& pending) {
    // Call this only if IsPending is true, because the node is dereferenced without a test.
    const auto& node = *pending.Payload().Root().Find(PendingNode);
    const auto operation = node.ReadText(Operation), install = node.ReadText(OldInstall), text = node.ReadText(Target);
    const auto revision = node.ReadInteger(OldRevision);
    const bool isCurrentFormat = node.ReadInteger(Schema) == Version &&
        CanonicalJson::HasOnlyProperties(node, {Schema, Operation, OldRevision, OldInstall, Target});
    const bool hasOperation = operation && !Platform::IsBlank(*operation);
    const bool hasOldRevision = revision && *revision >= -1;
    if (!isCurrentFormat || !hasOperation || !hasOldRevision || pending.Revision() != CheckedAdd(*revision, 1) ||
        install != pending.InstallId() || !text)
        throw InvalidDataException("New-player prepare proof is invalid.");

    const auto target = SaveGameJsonCodec::Decode(*text);
    // The status comes first because a refused text has no envelope. A Migrated result is refused
    // as well, since a legacy text has no checksum to prove it intact.
    if (target.Status != SaveGameDecodeStatus::Valid || target.Envelope->Revision() != CheckedAdd(*revision, 2) ||
        target.Envelope->InstallId() == pending.InstallId() || IsPending(*target.Envelope))
        throw InvalidDataException("New-player prepare target is not an exact valid new epoch.");
    // Compares operation, old revision and old install id, so a target from a different reset is
    // refused.
    NewPlayerReset{std::string(*operation), *revision, std::string(*install)}.RequireRecordIn(*target.Envelope);
    return target.Envelope;
}

NewPlayerReset NewPlayerReset::ReadRecord(const SaveGameEnvelope& envelope) {
    // Stands in for a missing node, so that a missing record fails the same checks as a damaged
    // one.
    const JsonValue none;
    const auto* found = envelope.Payload().Root().Find(RecordNode);
    const auto& node = found ? *found : none;
    const auto operation = node.ReadText(Operation), install = node.ReadText(OldInstall);
    // The resulting revision is a lower limit for the save, not an exact match, because the player
    // goes on saving after the reset. A record with result 9 is still valid in revision 40.
    const auto revision = node.ReadInteger(OldRevision), result = node.ReadInteger(NewRevision);
    const bool isCurrentFormat = node.ReadInteger(Schema) == Version &&
        CanonicalJson::HasOnlyProperties(node, {Schema, Operation, OldRevision, OldInstall, NewRevision, NewInstall});
    const bool hasOperation =
        operation && !Platform::IsBlank(*operation) && Platform::Utf16Length(*operation) <= Identifiers::MaximumLength;
    // The old player's revision is -1 if there was no save.
    const bool hasOldPlayer =
        revision && *revision >= -1 && install && !Platform::IsBlank(*install) && *install != envelope.InstallId();
    // A reset writes two revisions: first the old player's save with the new save inside, then the new save.
    if (!isCurrentFormat || !hasOperation || !hasOldPlayer || result != CheckedAdd(*revision, 2) ||
        envelope.Revision() < *result || node.ReadText(NewInstall) != envelope.InstallId())
        throw InvalidDataException("New-player reset boundary is invalid.");
    return {std::string(*operation), *revision, std::string(*install)};
}

void NewPlayerReset::RequireRecordIn(const SaveGameEnvelope& envelope) const {
    if (ReadRecord(envelope) != *this)
        throw InvalidDataException("New-player reset retry conflicts with its durable boundary.");
}

SaveGame NewPlayerReset::Forget(const SaveGame& envelope) {
    // Without reset data, the caller gets the same object back and keeps its computed file text.
    if (!IsPending(*envelope) && !HasRecord(*envelope)) return envelope;
    auto payload = envelope->Payload();
    payload.RemoveRoot(PendingNode);
    payload.RemoveRoot(RecordNode);
    // Revision and install id stay the same although the payload changed, so two saves with equal
    // revisions can differ in text and checksum.
    return SaveGameJsonCodec::Create(envelope->Revision(), envelope->InstallId(), std::move(payload));
}

}  // namespace Pelmora::Core::Application
