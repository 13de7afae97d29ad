/*
 * Converts the save's cloud synchronization records to and from three top-level members of the
 * save. Read starts with cloudSync and looks at the other two members only if that one exists;
 * data that breaks a rule makes it throw instead of being skipped. Write builds all three members
 * anew from the fields and does not check them, so a value beyond the limits is noticed only by
 * the next Read. BaselineIn and PendingUploads work on the fields alone and do not touch the save.
 */
#include "Pelmora.Core.Application/Cloud/CloudSyncRecords.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

using Platform::IsSha256Hex;
using Platform::RequireData;

namespace {

constexpr std::string_view Sync = "cloudSync", Attempts = "cloudUploadAttempts", Unclaimed = "cloudUnclaimed";
// The two records have separate schema versions. Only cloudSync has an older version that can
// still be read.
constexpr std::int64_t SyncVersion = 2, AttemptsVersion = 1;
constexpr std::size_t MaximumNamespaceLength = 256;

// The length is counted in UTF-16 units, so a character outside the Basic Multilingual Plane
// counts as two: 128 of them reach the limit of 256.
bool IsNamespace(std::string_view id) {
    return !id.empty() && Platform::Utf16Length(id) <= MaximumNamespaceLength && !Platform::HasWhiteSpace(id) &&
        !Platform::HasControl(id);
}

// Converts records of version 1 to version 2. Version 1 names no online services, so a fixed id is added.
JsonValue Upgrade(JsonValue node) {
    constexpr std::string_view unnamed = "legacy-unscoped";
    // A version 1 record with any additional member is not converted. It is returned as it is, and
    // Read then rejects it because its schemaVersion is not 2.
    const bool isVersion1 = node.ReadInteger("schemaVersion") == 1 &&
        CanonicalJson::HasOnlyProperties(
            node, {"schemaVersion", "ownerKey", "remoteVersion", "baseHash", "acknowledgedLocalRevision"});
    if (!isVersion1) return node;
    node.Set("schemaVersion", SyncVersion);
    node.Set("namespaceId", unnamed);
    // Read requires this object even if there is nothing in it.
    node.Set("previousBaselines", JsonValue::Object());
    return node;
}

// Whether a version of the cloud save comes with a SHA-256. Before the first synchronization, both must be empty.
bool HasValidHash(std::string_view version, std::string_view hash) {
    return version.empty() ? hash.empty() : IsSha256Hex(hash);
}

// Returns none for an invalid baseline instead of throwing. Read then throws with a message that
// tells whether the active or a retained baseline is affected.
std::optional<CloudBaseline> ReadBaseline(const JsonValue& node, std::int64_t saveRevision) {
    const auto version = node.ReadText("remoteVersion"), hash = node.ReadText("baseHash");
    const auto revision = node.ReadInteger("acknowledgedLocalRevision");
    if (!version || !hash || !revision || !HasValidHash(*version, *hash)) return std::nullopt;
    // With a saveRevision of 12, the values -1 to 12 pass. 13 is rejected, since the save cannot
    // have been synchronized at a revision that it has not reached.
    if (*revision < -1 || *revision > saveRevision) return std::nullopt;
    if (version->empty() && *revision != -1) return std::nullopt;  // always -1 before the first synchronization
    return CloudBaseline{std::string(*version), std::string(*hash), *revision};
}

// Writes exactly the three members that ReadBaseline expects. A fourth one added here would make
// Read reject every retained baseline, because it counts their members.
void WriteBaseline(JsonValue& node, const CloudBaseline& baseline) {
    node.Set("remoteVersion", baseline.RemoteVersion);
    node.Set("baseHash", baseline.BaseHash);
    node.Set("acknowledgedLocalRevision", baseline.AcknowledgedLocalRevision);
}

// Reads the upload attempts for one of the services and throws if anything is invalid. An empty
// list of attempts is invalid too, so when the last attempt is removed, the whole entry must leave
// UploadsByNamespace.
CloudSyncRecords::Uploads ReadUploads(const JsonValue& node, std::int64_t saveRevision) {
    constexpr auto InvalidUploads = "Invalid upload recovery binding.",
                   InvalidAttempt = "Invalid dispatched upload snapshot.";
    const auto owner = node.ReadText("ownerKey"), version = node.ReadText("baseVersion"),
               hash = node.ReadText("baseHash");
    const auto* attempts = node.FindArray("attempts");
    RequireData(CanonicalJson::HasOnlyProperties(node, {"ownerKey", "baseVersion", "baseHash", "attempts"}) && owner &&
            IsSha256Hex(*owner) && version && hash && HasValidHash(*version, *hash) && attempts &&
            !attempts->Items().empty() && attempts->Items().size() <= CloudSyncRecords::MaximumAttempts,
        InvalidUploads);
    CloudSyncRecords::Uploads uploads{std::string(*owner), {std::string(*version), std::string(*hash)}, {}};
    for (const auto& item : attempts->Items()) {
        const auto sent = item.ReadText("hash");
        const auto revision = item.ReadInteger("localRevision");
        // A hash may occur only once in the list. The revision must be at least 0: the -1 that a
        // baseline may have is not allowed here, as an upload is always made from an existing
        // revision.
        RequireData(CanonicalJson::HasOnlyProperties(item, {"hash", "localRevision"}) && sent && IsSha256Hex(*sent) &&
                revision && *revision >= 0 && *revision <= saveRevision &&
                std::ranges::find(uploads.Attempts, *sent, &CloudUploadAttempt::Hash) == uploads.Attempts.end(),
            InvalidAttempt);
        uploads.Attempts.push_back({std::string(*sent), *revision});
    }
    return uploads;
}

}  // namespace

std::optional<CloudSyncRecords> CloudSyncRecords::Read(const SaveGamePayloadDocument& save, std::int64_t saveRevision) {
    const auto* stored = save.Root().Find(Sync);
    if (!stored) return std::nullopt;
    // The conversion comes before the checks, so these need to know only version 2.
    const auto node = Upgrade(*stored);
    const auto owner = node.ReadText("ownerKey"), active = node.ReadText("namespaceId");
    const auto baseline = ReadBaseline(node, saveRevision);
    const auto* previous = node.FindObject("previousBaselines");
    RequireData(CanonicalJson::HasOnlyProperties(node,
                    {"schemaVersion", "ownerKey", "namespaceId", "remoteVersion", "baseHash",
                        "acknowledgedLocalRevision", "previousBaselines"}) &&
            node.ReadInteger("schemaVersion") == SyncVersion && owner && IsSha256Hex(*owner) && baseline,
        "Cloud binding/metadata invalid or owned by a different account.");
    RequireData(active && IsNamespace(*active) && previous && previous->Members().size() <= MaximumNamespaces,
        "Invalid cloud namespace binding.");

    CloudSyncRecords records{std::string(*owner), std::string(*active), *baseline};
    // The active id must not occur among the retained ones. Otherwise the same services would have
    // two baselines, and BaselineIn would never return the retained one.
    for (const auto& [id, value] : previous->Members()) {
        const auto kept = ReadBaseline(value, saveRevision);
        // ReadBaseline() reads three members. A baseline with more members contains something unknown.
        RequireData(IsNamespace(id) && id != *active && value.Members().size() == 3 && kept,
            "Invalid retained cloud baseline.");
        records.PreviousBaselines.emplace(id.View(), *kept);
    }
    // Only the presence of the member counts; its content is not examined.
    records.IsUnclaimed = save.Root().Find(Unclaimed);
    if (const auto* journal = save.Root().Find(Attempts)) {
        // The limit below is 17: the 16 retained ids and the active one.
        const auto* uploads = journal->FindObject("namespaces");
        RequireData(CanonicalJson::HasOnlyProperties(*journal, {"schemaVersion", "namespaces"}) &&
                journal->ReadInteger("schemaVersion") == AttemptsVersion && uploads &&
                uploads->Members().size() <= MaximumNamespaces + 1,
            "Invalid upload recovery metadata.");
        for (const auto& [id, value] : uploads->Members()) {
            RequireData(IsNamespace(id), "Invalid upload recovery binding.");
            records.UploadsByNamespace.emplace(id.View(), ReadUploads(value, saveRevision));
        }
    }
    return records;
}

void CloudSyncRecords::Write(SaveGamePayloadDocument& save) const {
    auto previous = JsonValue::Object();
    for (const auto& [id, baseline] : PreviousBaselines) {
        auto kept = JsonValue::Object();
        WriteBaseline(kept, baseline);
        previous.Set(id, std::move(kept));
    }
    auto node = JsonValue::Object({{"schemaVersion", SyncVersion}, {"ownerKey", OwnerKey}, {"namespaceId", NamespaceId},
        {"previousBaselines", previous}});
    WriteBaseline(node, Baseline);
    CanonicalJson::Canonicalize(node);
    save.Set({}, Sync, std::move(node));

    // Both members are removed before they are set again. Without this, a cleared IsUnclaimed or
    // an emptied UploadsByNamespace would leave the old member in the save, and the next Read
    // would bring it back.
    save.RemoveRoot(Unclaimed);
    if (IsUnclaimed) save.Set({}, Unclaimed, JsonValue::Object({{"schemaVersion", 1}}));
    save.RemoveRoot(Attempts);
    if (UploadsByNamespace.empty()) return;
    auto journal = JsonValue::Object();
    for (const auto& [id, uploads] : UploadsByNamespace) {
        auto attempts = JsonValue::Array();
        for (const auto& [hash, revision] : uploads.Attempts)
            attempts.Add(JsonValue::Object({{"hash", hash}, {"localRevision", revision}}));
        journal.Set(id,
            JsonValue::Object({{"attempts", attempts}, {"baseHash", uploads.Base.BaseHash},
                {"baseVersion", uploads.Base.RemoteVersion}, {"ownerKey", uploads.OwnerKey}}));
    }
    save.Set({}, Attempts, JsonValue::Object({{"namespaces", journal}, {"schemaVersion", AttemptsVersion}}));
}

// Active services are looked up in Baseline, since PreviousBaselines never holds their id after
// Read. For an unknown id, the result also has the revision -1.
CloudBaseline CloudSyncRecords::BaselineIn(const std::string& id) const {
    if (id == NamespaceId) return Baseline;
    const auto kept = PreviousBaselines.find(id);
    return kept == PreviousBaselines.end() ? CloudBaseline() : kept->second;
}

std::vector<CloudUploadAttempt> CloudSyncRecords::PendingUploads() const {
    const auto found = UploadsByNamespace.find(NamespaceId);
    if (found == UploadsByNamespace.end()) return {};
    const auto& uploads = found->second;
    // Attempts count only for the same owner and the same base. If they were recorded on version
    // "v3" and Baseline is now at "v4", the result is empty although the entry is still in the
    // map. The revision is left out of the comparison because Base has -1 there after Read, while
    // Baseline may have 7, for example.
    const bool isCurrent = uploads.OwnerKey == OwnerKey && uploads.Base.RemoteVersion == Baseline.RemoteVersion &&
        uploads.Base.BaseHash == Baseline.BaseHash;
    return isCurrent ? uploads.Attempts : std::vector<CloudUploadAttempt>();
}

}  // namespace Pelmora::Core::Application
