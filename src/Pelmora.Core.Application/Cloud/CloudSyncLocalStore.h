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
    bool IsClaimed = true;  // false if the progress may still be another player's

    bool HasBaseline() const { return !Baseline.RemoteVersion.empty(); }
    // Whether the progress has changed since the last synchronization.
    bool IsDirty() const { return Document->Hash() != Baseline.BaseHash; }
    // Whether the given cloud save is the baseline of this progress, or an earlier upload that got no answer.
    bool Follows(const CloudProgressDocument& cloud) const;
};

// The device's side of the synchronization: reads and replaces the progress in the player's save and keeps the
// CloudSyncRecords there.
//
// Each function is one transaction. If a function that takes a snapshot returns false, the save no longer fits that
// snapshot and nothing was written: the caller must capture a new one.
class CloudSyncLocalStore : public std::enable_shared_from_this<CloudSyncLocalStore> {
    using Token = Platform::CancellationToken;
    using Done = Platform::Task<bool>;

public:
    struct Binding {
        std::string OwnerKey;
        std::string NamespaceId;
        // Whether the save may be linked to services that it has not used before. True only if the player has just
        // chosen to sign in, not if the game restores an earlier sign-in.
        bool MayJoinNamespace = false;
    };
    CloudSyncLocalStore(std::shared_ptr<SaveGameRepository> repository, std::string installId, Binding binding);

    // Returns the owner key of the account that the save is linked to; none if the save has never used these services.
    static Platform::Task<std::optional<std::string>> ReadOwnerAsync(
        std::shared_ptr<ISaveRepository> repository, std::string namespaceId);

    // Whether the progress on this device belongs to this account, not to another one or to none yet.
    Done OwnsSaveAsync() const;
    // Reads the device's progress and its owner. With `takesOver`, the save is first linked to this account; progress
    // from before the sign-in stays unclaimed until its first upload.
    Platform::Task<CloudLocalSnapshot> CaptureAsync(Token token, bool takesOver = false) const;
    // Returns the snapshot of another account's progress as if this account owned it, because AdoptAsync replaces only
    // the account's own progress. Writes nothing.
    Platform::Task<CloudLocalSnapshot> ClaimAsync(CloudLocalSnapshot foreign) const;

    // The caller must record each upload before it begins. If the cloud's answer is lost, the document is then still
    // recognised in the cloud save.
    Done RecordUploadAttemptAsync(CloudLocalSnapshot sent, Token token) const;
    // Makes an uploaded document the new baseline, with the version that the cloud has returned for it.
    Done AcknowledgeAsync(CloudLocalSnapshot sent, std::string version, Token token) const;
    // Replaces the player's progress with `chosen`. The baseline becomes `cloud`, the cloud save at this version, which
    // may differ from `chosen`; null if there is no cloud save.
    Done AdoptAsync(
        CloudLocalSnapshot reviewed, CloudDocument chosen, CloudDocument cloud, std::string version, Token token) const;
    // Deletes the baseline after the cloud save was lost, so that the next upload creates a new one.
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
