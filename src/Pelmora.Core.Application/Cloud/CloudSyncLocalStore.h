#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Cloud/CloudProgressDocument.h"
#include "Pelmora.Core.Application/Cloud/CloudSyncRecords.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"

namespace Pelmora::Core::Application {

// The device's progress and its synchronization state at one moment.
struct CloudLocalSnapshot {
    SaveGame Save;
    CloudDocument Document;  // its OwnerKey tells whose progress it is
    CloudBaseline Baseline = {};
    std::vector<CloudUploadAttempt> UploadAttempts = {};
    bool IsClaimed = true;  // false if the progress may be another player's

    bool HasBaseline() const { return !Baseline.RemoteVersion.empty(); }
    // Whether the progress has changed since the last synchronization.
    bool IsDirty() const { return Document->Hash() != Baseline.BaseHash; }
    // Whether this progress is based on the given cloud save.
    bool Follows(const CloudProgressDocument& cloud) const;
};

// Reads and replaces the progress in the player's save, and stores the CloudSyncRecords there.
//
// RecordUploadAttemptAsync, AcknowledgeAsync and AdoptAsync return false and write nothing if their snapshot is
// outdated. The caller must then call CaptureAsync again.
class CloudSyncLocalStore : public std::enable_shared_from_this<CloudSyncLocalStore> {
    using Token = Platform::CancellationToken;
    using Done = Platform::Task<bool>;

public:
    struct Binding {
        std::string OwnerKey;
        std::string NamespaceId;
        // Whether a save that is linked to other online services may be linked to the services NamespaceId for the
        // first time. Set this only if the player has just signed in.
        bool MayJoinNamespace = false;
    };
    CloudSyncLocalStore(std::shared_ptr<SaveGameRepository> repository, std::string installId, Binding binding);

    // Returns the key of the account that the save is linked to; none if the save was never linked to an account of the
    // online services with the id `namespaceId`.
    static Platform::Task<std::optional<std::string>> ReadOwnerAsync(
        std::shared_ptr<ISaveRepository> repository, std::string namespaceId);

    // Whether the progress on this device belongs to this account.
    Done OwnsSaveAsync() const;
    // Reads the device's progress. With `takesOver`, links the save to the signed-in account first.
    Platform::Task<CloudLocalSnapshot> CaptureAsync(Token token, bool takesOver = false) const;
    // Returns a copy of another account's snapshot with this account as the owner, as AdoptAsync requires. Does not
    // change the save.
    Platform::Task<CloudLocalSnapshot> ClaimAsync(CloudLocalSnapshot foreign) const;

    // Must be called before each upload. If the answer to the upload is lost, the next synchronization can then tell
    // that the cloud save comes from this device.
    Done RecordUploadAttemptAsync(CloudLocalSnapshot sent, Token token) const;
    // Records that the cloud save now contains the progress in `sent`, and that its version is `version`.
    Done AcknowledgeAsync(CloudLocalSnapshot sent, std::string version, Token token) const;
    // Replaces the device's progress with `chosen`, and records that the progress is based on `cloud`, the current
    // cloud save; null if there is none.
    Done AdoptAsync(
        CloudLocalSnapshot reviewed, CloudDocument chosen, CloudDocument cloud, std::string version, Token token) const;
    // Deletes the record of the last synchronization. The next upload then creates a new cloud save.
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
