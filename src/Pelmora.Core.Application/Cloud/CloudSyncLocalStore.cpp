#include "Pelmora.Core.Application/Cloud/CloudSyncLocalStore.h"

#include <algorithm>

#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::InvalidDataException;
using Platform::Task;

namespace {

// Caches the document that the game uploads for a save, until the save changes.
struct KnownDocument {
    std::weak_ptr<const SaveGameEnvelope> Of;
    CloudDocument Document;
};

Task<std::optional<CloudSyncRecords>> ReadRecords(std::shared_ptr<ISaveRepository> repository) {
    const auto save = (co_await repository->LoadAsync()).Envelope;
    co_return save ? CloudSyncRecords::Read(save->Payload(), save->Revision()) : std::nullopt;
}

// Links the save to an account and to the online services that keep its cloud save. Returns false if the save already
// has both links.
bool Bind(std::optional<CloudSyncRecords>& records, const CloudSyncLocalStore::Binding& binding) {
    if (!records || records->OwnerKey != binding.OwnerKey) {
        records = {binding.OwnerKey, binding.NamespaceId, {}};
        return true;
    }
    if (records->NamespaceId == binding.NamespaceId) return false;

    auto& previous = records->PreviousBaselines;
    // The last synchronization with these services; empty if the save was never linked to them before.
    const auto earlier = previous.extract(binding.NamespaceId);
    if (!earlier && !binding.MayJoinNamespace)
        throw InvalidDataException("Explicit cloud opt-in is required for the new service namespace.");
    previous[records->NamespaceId] = records->Baseline;
    Platform::RequireData(
        previous.size() <= CloudSyncRecords::MaximumNamespaces, "Cloud namespace history limit reached.");
    records->NamespaceId = binding.NamespaceId;
    records->Baseline = earlier ? earlier.mapped() : CloudBaseline();
    return true;
}

}  // namespace

// A transaction that changes the synchronization records in the save.
struct CloudSyncLocalStore::Transaction {
    SaveGameTransaction Save;
    CloudSyncRecords Records;
    bool IsOwn;  // whether the save was linked to this account before the transaction

    // Returns false if another program has synchronized the save or changed its account since `seen` was read.
    bool Matches(const CloudLocalSnapshot& seen) const {
        return IsOwn && Records.Baseline.RemoteVersion == seen.Baseline.RemoteVersion &&
            Records.Baseline.BaseHash == seen.Baseline.BaseHash;
    }
    Task<std::int64_t> CommitAsync(CancellationToken token) {
        Records.IsUnclaimed = false;  // from now on, the progress belongs to the account
        Records.Write(Save.Document);
        return Save.CommitAsync(std::move(token));
    }
};

bool CloudLocalSnapshot::Follows(const CloudProgressDocument& cloud) const {
    return Baseline.BaseHash == cloud.Hash() ||
        std::ranges::find(UploadAttempts, cloud.Hash(), &CloudUploadAttempt::Hash) != UploadAttempts.end();
}

CloudSyncLocalStore::CloudSyncLocalStore(
    std::shared_ptr<SaveGameRepository> repository, std::string installId, Binding binding)
    : repository(repository),
      access{std::move(repository), std::move(installId), "Cloud sync requires a usable local SaveGame: {0}"},
      binding(std::move(binding)) {}

Task<std::optional<std::string>> CloudSyncLocalStore::ReadOwnerAsync(
    std::shared_ptr<ISaveRepository> repository, std::string namespaceId) {
    const auto records = co_await ReadRecords(std::move(repository));
    const bool isKnown =
        records && (records->NamespaceId == namespaceId || records->PreviousBaselines.contains(namespaceId));
    co_return isKnown ? std::optional(records->OwnerKey) : std::nullopt;
}

Task<bool> CloudSyncLocalStore::OwnsSaveAsync() const {
    const auto records = co_await ReadRecords(repository);
    const bool isOwn = records && records->OwnerKey == binding.OwnerKey && !records->IsUnclaimed;
    co_return isOwn;
}

Task<CloudDocument> CloudSyncLocalStore::ReadDocument(SaveGame save, std::string owner) const {
    if (!save) co_return CloudProgressDocument::Begin(owner);
    // The cache belongs to the save file, because each sign-in creates a new CloudSyncLocalStore.
    auto& known = repository->Synchronization()->Companion<KnownDocument>();
    const bool isKnown = known.Of.lock() == save && known.Document->OwnerKey() == owner;
    if (!isKnown) {
        auto document = co_await Platform::RunOnWorker(
            [save, owner, last = known.Document] { return CloudProgressDocument::Capture(save, owner, last); });
        known = {save, std::move(document)};
    }
    co_return known.Document;
}

Task<CloudSyncLocalStore::Transaction> CloudSyncLocalStore::OpenAsync(CancellationToken token) const {
    auto save = co_await SaveGameTransaction::BeginAsync(access, std::move(token));
    auto records = CloudSyncRecords::Read(save.Document, save.Revision());
    const bool isOwn = records && records->OwnerKey == binding.OwnerKey;
    Bind(records, binding);
    co_return Transaction{std::move(save), std::move(*records), isOwn};
}

Task<CloudLocalSnapshot> CloudSyncLocalStore::CaptureAsync(CancellationToken token, bool takesOver) const {
    SaveGame envelope;
    std::optional<CloudSyncRecords> records;
    {  // the transaction ends with this block
        auto save = co_await SaveGameTransaction::BeginAsync(access, token);
        envelope = save.Envelope();
        records = CloudSyncRecords::Read(save.Document, save.Revision());
        // Ours: linked to the signed-in account. Unclaimed: progress from before the sign-in, not uploaded yet.
        const bool isOurs = records && records->OwnerKey == binding.OwnerKey;
        const bool hasProgress = CloudProgressDocument::HasProgress(save.Document);
        // Ignores a link to another account if the progress is unclaimed, or if the save has no progress.
        if (!isOurs && records && (records->IsUnclaimed || !hasProgress)) records.reset();
        bool isNewlyBound = false;
        if (isOurs || takesOver) isNewlyBound = Bind(records, binding);  // changes `records`
        if (isNewlyBound) {
            records->IsUnclaimed |= !isOurs && hasProgress;
            // Throws if the progress is damaged, so that such a save is never linked to the account.
            co_await ReadDocument(envelope, binding.OwnerKey);
            records->Write(save.Document);
            co_await save.CommitAsync(token);
            envelope = (co_await repository->LoadAsync(token)).Envelope;
        }
    }
    if (!records)
        co_return CloudLocalSnapshot{
            .Save = envelope, .Document = co_await ReadDocument(envelope, binding.OwnerKey), .IsClaimed = false};
    auto document = co_await ReadDocument(envelope, records->OwnerKey);
    co_return CloudLocalSnapshot{envelope, std::move(document), records->BaselineIn(binding.NamespaceId),
        records->PendingUploads(), !records->IsUnclaimed};
}

Task<CloudLocalSnapshot> CloudSyncLocalStore::ClaimAsync(CloudLocalSnapshot foreign) const {
    auto document = co_await ReadDocument(foreign.Save, binding.OwnerKey);
    co_return CloudLocalSnapshot{.Save = std::move(foreign.Save), .Document = std::move(document), .IsClaimed = false};
}

Task<bool> CloudSyncLocalStore::RecordUploadAttemptAsync(CloudLocalSnapshot sent, CancellationToken token) const {
    auto opened = co_await OpenAsync(token);
    auto& records = opened.Records;
    if (!opened.Matches(sent)) co_return false;
    auto attempts = records.PendingUploads();
    const bool isRecorded =
        std::ranges::find(attempts, sent.Document->Hash(), &CloudUploadAttempt::Hash) != attempts.end();
    if (isRecorded) co_return true;
    attempts.push_back({sent.Document->Hash(), sent.Save->Revision()});
    if (attempts.size() > CloudSyncRecords::MaximumAttempts) attempts.erase(attempts.begin());
    records.UploadsByNamespace[records.NamespaceId] = {records.OwnerKey, records.Baseline, std::move(attempts)};
    co_await opened.CommitAsync(token);
    co_return true;
}

Task<bool> CloudSyncLocalStore::AcknowledgeAsync(
    CloudLocalSnapshot sent, std::string version, CancellationToken token) const {
    auto opened = co_await OpenAsync(token);
    if (!opened.Matches(sent)) co_return false;
    opened.Records.Baseline = {std::move(version), sent.Document->Hash(), sent.Save->Revision()};
    opened.Records.UploadsByNamespace.erase(opened.Records.NamespaceId);
    co_await opened.CommitAsync(token);
    co_return true;
}

Task<bool> CloudSyncLocalStore::AdoptAsync(CloudLocalSnapshot reviewed, CloudDocument chosen, CloudDocument cloud,
    std::string version, CancellationToken token) const {
    auto opened = co_await OpenAsync(token);
    const auto& present = opened.Save.Envelope();
    const auto document = co_await ReadDocument(present, binding.OwnerKey);
    const bool isOutdated = !document->HasSamePlayerState(*reviewed.Document) ||
        opened.Records.Baseline.RemoteVersion != reviewed.Baseline.RemoteVersion;
    if (isOutdated) co_return false;
    const auto revision = Platform::CheckedAdd(present->Revision(), 1);
    auto payload = chosen->ReplacePlayerDomain(opened.Save.Document);
    opened.Records.Baseline = cloud ? CloudBaseline{std::move(version), cloud->Hash(), revision} : CloudBaseline();
    opened.Records.UploadsByNamespace.clear();
    opened.Records.IsUnclaimed = false;
    opened.Records.Write(payload);
    token.ThrowIfCancellationRequested();
    // No cancellation token, because the replacement must not stop halfway.
    co_await repository->ReplaceCloudPlayerAsync(
        present, SaveGameJsonCodec::Create(revision, chosen->PlayerIdentity(), std::move(payload)));
    co_return true;
}

Task<> CloudSyncLocalStore::ForgetCloudAsync(CancellationToken token) const {
    auto opened = co_await OpenAsync(token);
    if (!opened.IsOwn) co_return;
    opened.Records.Baseline = {};
    opened.Records.UploadsByNamespace.erase(opened.Records.NamespaceId);
    co_await opened.CommitAsync(token);
}

}  // namespace Pelmora::Core::Application
