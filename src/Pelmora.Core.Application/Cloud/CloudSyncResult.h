#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Cloud/CloudProgressDocument.h"
#include "Pelmora.Core.Application/Persistence/SaveDisplayMetadata.h"

namespace Pelmora::Core::Application {

// Device and cloud hold different progress, and only the player can choose.
struct CloudConflict {
    CloudConflict(CloudDocument local, CloudDocument cloud, std::string remoteVersion,
        std::optional<std::string> adminVersion, std::optional<UtcTime> localSavedAtUtc = {},
        std::optional<UtcTime> cloudSavedAtUtc = {});

    CloudDocument Local, Cloud;
    std::string RemoteVersion;  // of what the cloud holds
    std::optional<std::string> AdminVersion;  // of support's offer that the cloud's side includes
    std::optional<UtcTime> LocalSavedAtUtc, CloudSavedAtUtc;
    bool IsLocalUnclaimed = false;  // what is on this device was there before the account came
    bool IsCloudDamaged = false;    // so its side is empty
    std::string Id;  // the same for the same two at the same versions
};

enum class CloudSyncStatus {
    Pending,                // not in step; the code tells why
    Synchronized,
    ConflictPending,
    RemoteMissing,          // the cloud has lost what it held
    RemoteUnreadable,       // or nobody can read it
    RemoteBeyondRepair,     // the same, and this device has nothing to put in its place
    RemoteOfNewerGame,      // it is left alone
    ForeignSave,            // another account's progress is on this device, and the cloud does not have all of it
    SignedOut,              // the account is gone, or was left elsewhere
    ReloadRequired,         // the save holds another player now, who has to be opened anew
    ConfirmedChoicePending, // the player has chosen this device; the upload is still to come
    Closed,
};

// What a pass came to.
struct CloudSyncResult {
    // Whether the cloud is without the player's save, and may have this device's.
    bool OffersUpload() const {
        return Status == CloudSyncStatus::RemoteMissing || Status == CloudSyncStatus::RemoteUnreadable;
    }

    CloudSyncStatus Status = CloudSyncStatus::Pending;
    std::string Code = {};  // for logs and tests
    std::shared_ptr<const CloudConflict> Conflict = {};
    // The platform subject of the other account whose progress is on this device. A conflict is then the question how
    // somebody new begins: with a copy of that, or with what the cloud holds, which is next to nothing.
    std::string Owner = {};
};

}  // namespace Pelmora::Core::Application
