#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Cloud/CloudProgressDocument.h"
#include "Pelmora.Core.Application/Persistence/SaveDisplayMetadata.h"

namespace Pelmora::Core::Application {

// The device and the cloud save hold different progress. The player must choose which to keep.
struct CloudConflict {
    CloudConflict(CloudDocument local, CloudDocument cloud, std::string remoteVersion,
        std::optional<std::string> adminVersion, std::optional<UtcTime> localSavedAtUtc = {},
        std::optional<UtcTime> cloudSavedAtUtc = {});

    // This device's progress, and the cloud save's. If player support offers the player coins, gems or levels, Cloud
    // already contains them.
    CloudDocument Local, Cloud;
    std::string RemoteVersion;  // the cloud save's version
    std::optional<std::string> AdminVersion;  // version of player support's offer of coins, gems and levels, if any
    std::optional<UtcTime> LocalSavedAtUtc, CloudSavedAtUtc;
    bool IsLocalUnclaimed = false;  // the device's progress was made before the player signed in
    bool IsCloudDamaged = false;  // if true, Cloud contains no progress
    std::string Id;  // identifies this conflict: a hash of Local, Cloud, RemoteVersion and AdminVersion
};

enum class CloudSyncStatus {
    Pending,  // not synchronized yet; Code tells why
    Synchronized,
    ConflictPending,
    RemoteMissing,  // the cloud save has disappeared
    RemoteUnreadable,  // the cloud save is damaged; this device's progress can replace it
    RemoteBeyondRepair,  // the cloud save is damaged, and this device has no progress to replace it
    RemoteOfNewerGame,  // a newer version of the game wrote the cloud save; it stays unchanged
    ForeignSave,  // the device holds another account's progress, which is not completely uploaded
    SignedOut,  // the account was deleted or signed out elsewhere
    ReloadRequired,  // the save now holds another player's progress: the game must load it again
    ConfirmedChoicePending,  // the player has chosen this device's progress, which is not uploaded yet
    Closed,
};

struct CloudSyncResult {
    // Whether the player can replace a missing or damaged cloud save with this device's progress.
    bool OffersUpload() const {
        return Status == CloudSyncStatus::RemoteMissing || Status == CloudSyncStatus::RemoteUnreadable;
    }

    CloudSyncStatus Status = CloudSyncStatus::Pending;
    std::string Code = {};  // the reason for the status; so far only tests use it
    std::shared_ptr<const CloudConflict> Conflict = {};
    // The id (PlatformSubject) of another account that owns this device's progress; empty if there is none.
    std::string Owner = {};
};

}  // namespace Pelmora::Core::Application
