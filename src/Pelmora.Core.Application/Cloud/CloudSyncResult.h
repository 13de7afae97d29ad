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

    // This device's progress, and the cloud save's. If player support has made an offer that the player has not
    // answered yet, Cloud is the progress after accepting it.
    CloudDocument Local, Cloud;
    std::string RemoteVersion;  // the cloud save's version
    std::optional<std::string> AdminVersion;  // version of player support's offer; none if there is none
    std::optional<UtcTime> LocalSavedAtUtc, CloudSavedAtUtc;
    bool IsLocalUnclaimed = false;  // the device's progress was made before the player signed in
    bool IsCloudDamaged = false;    // the cloud save cannot be read; Cloud has no progress then
    std::string Id;  // hash of both documents and versions: the same conflict keeps its id
};

enum class CloudSyncStatus {
    Pending,                // not synchronized yet; Code tells why
    Synchronized,
    ConflictPending,
    RemoteMissing,          // the cloud save has disappeared
    RemoteUnreadable,       // the cloud save is damaged; this device's progress can replace it
    RemoteBeyondRepair,     // the cloud save is damaged, and this device has no progress to replace it
    RemoteOfNewerGame,      // a newer version of the game wrote the cloud save; it stays unchanged
    ForeignSave,            // the device holds another account's progress, which is not completely uploaded
    SignedOut,              // the account was deleted or signed out elsewhere
    ReloadRequired,         // the save now holds another player's progress: the game must load it again
    ConfirmedChoicePending, // the player has chosen this device's progress, which is not uploaded yet
    Closed,
};

// The result of one synchronization pass.
struct CloudSyncResult {
    // Whether the cloud save is missing or damaged and the player may upload this device's progress instead.
    bool OffersUpload() const {
        return Status == CloudSyncStatus::RemoteMissing || Status == CloudSyncStatus::RemoteUnreadable;
    }

    CloudSyncStatus Status = CloudSyncStatus::Pending;
    std::string Code = {};  // for logs and tests
    std::shared_ptr<const CloudConflict> Conflict = {};
    // The PlatformSubject of the other account that owns this device's progress; empty if there is none. If it is set,
    // a conflict asks whether the signed-in player starts with a copy of that progress or without any.
    std::string Owner = {};
};

}  // namespace Pelmora::Core::Application
