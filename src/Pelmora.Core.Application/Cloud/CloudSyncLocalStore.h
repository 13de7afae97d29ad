#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Cloud/CloudProgressDocument.h"
#include "Pelmora.Core.Application/Cloud/CloudSyncRecords.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"

namespace Pelmora::Core::Application {

// This device's side at one moment.
struct CloudLocalSnapshot {
    SaveGame Save;
    CloudDocument Document;  // tells whose progress it is
    CloudBaseline Baseline = {};
    std::vector<CloudUploadAttempt> UploadAttempts = {};
    bool IsClaimed = true;  // by that account; it may be nobody's yet

    bool HasBeenInStep() const { return !Baseline.RemoteVersion.empty(); }
    // Whether the player has come on since device and cloud last agreed.
    bool IsDirty() const { return Document->Hash() != Baseline.BaseHash; }
    // Whether what is here began with that document. The cloud may hold it without having answered.
    bool Follows(const CloudProgressDocument& cloud) const;
};

// The device's side of the cloud save: the player's own save, with a note on what the cloud is known to hold.
//
// Each function is one transaction. Those that answer whether they did it have written nothing when the save is no longer
// what the caller saw: the caller looks again.
class CloudSyncLocalStore : public std::enable_shared_from_this<CloudSyncLocalStore> {
    using Token = Platform::CancellationToken;
    using Done = Platform::Task<bool>;

public:
    struct Binding {
        std::string OwnerKey;
        std::string NamespaceId;
        bool MayJoinNamespace = false;  // the player wants this save to be kept by services that do not know it yet
    };
    CloudSyncLocalStore(std::shared_ptr<SaveGameRepository> repository, std::string installId, Binding binding);

    // Whose cloud save belongs to a save, as far as these services know it; none when it has none.
    static Platform::Task<std::optional<std::string>> ReadOwnerAsync(
        std::shared_ptr<ISaveRepository> repository, std::string namespaceId);

    // Whether what lies here is the account's, and not another one's or nobody's yet.
    Done OwnsSaveAsync() const;
    // What lies here, and whose it is. With `takesOver` it becomes the account's, if it is not; progress that was there
    // before still waits for a choice.
    Platform::Task<CloudLocalSnapshot> CaptureAsync(Token token, bool takesOver = false) const;
    // Another account's progress as if it were this one's. Nothing is written before it is adopted.
    Platform::Task<CloudLocalSnapshot> ClaimAsync(CloudLocalSnapshot foreign) const;

    // Before a document is sent.
    Done RecordUploadAttemptAsync(CloudLocalSnapshot sent, Token token) const;
    // After the cloud has told the document's version.
    Done AcknowledgeAsync(CloudLocalSnapshot sent, std::string version, Token token) const;
    // Puts other progress in place of the player's. `cloud` is what the cloud holds at the version, or null: the chosen
    // progress follows it, whether it equals it or not.
    Done AdoptAsync(
        CloudLocalSnapshot reviewed, CloudDocument chosen, CloudDocument cloud, std::string version, Token token) const;
    // The cloud lost what it held: the next upload is a first one.
    Platform::Task<> ForgetCloudAsync(Token token) const;

private:
    struct Transaction;
    Platform::Task<CloudDocument> ReadDocument(SaveGame save, std::string owner) const;
    Platform::Task<Transaction> OpenAsync(Token token) const;

    std::shared_ptr<SaveGameRepository> repository;
    SaveGameAccess access;
    Binding binding;
};

}  // namespace Pelmora::Core::Application
