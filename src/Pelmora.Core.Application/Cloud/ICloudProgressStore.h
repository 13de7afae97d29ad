#pragma once

#include <optional>
#include <string>

#include "Pelmora.Core.Application/Cloud/CloudProgressDocument.h"
#include "Pelmora.Core.Application/Persistence/SaveDisplayMetadata.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

enum class CloudReadStatus {
    Found,
    NotFound,
    NewerGame,     // only a newer version of the game can read the cloud save
    Corrupt,
    Unavailable,   // no answer from the services; may work later
    Unauthorized,  // the account was deleted, or another one is signed in now
};

// Player support's offer to change the player's coins, gems or levels. Version is none if there is no offer. Adjustment
// is also none if the offer is invalid.
struct CloudAdminOffer {
    std::optional<std::string> Version;
    std::optional<CloudAdminAdjustment> Adjustment;
};

struct CloudReadResult {
    CloudReadStatus Status;
    // Version, Document and SavedAtUtc are set only if the status is Found.
    std::string Version = {};
    CloudDocument Document = {};
    std::optional<UtcTime> SavedAtUtc = {};
    CloudAdminOffer Offer = {};  // player support's offer, possible even without a cloud save; empty after an error
};

struct CloudWriteRequest {
    CloudDocument Document;
    // The version that the caller has read; none if there was no cloud save. If it has changed, nothing is written.
    std::optional<std::string> ExpectedVersion;
    std::optional<std::string> ExpectedAdminVersion;
};

enum class CloudWriteStatus { Written, Conflict, Unavailable, Unauthorized };
struct CloudWriteResult {
    CloudWriteStatus Status;
    std::string Version = {};  // only when written
};

// Stores the cloud saves: one progress document for each account.
class ICloudProgressStore {
public:
    virtual ~ICloudProgressStore() = default;

    // The id of these services. A test environment has an id of its own.
    virtual std::string NamespaceId() const = 0;
    // ReadAsync and WriteAsync report every failure as a status. They throw only if they are cancelled.
    virtual Platform::Task<CloudReadResult> ReadAsync(PlatformAccount account, Platform::CancellationToken token) = 0;
    virtual Platform::Task<CloudWriteResult> WriteAsync(
        PlatformAccount account, CloudWriteRequest request, Platform::CancellationToken token) = 0;
    // Returns the account whose cloud save has this key; null if the account no longer exists. Real services must allow
    // this request and StillHasAsync for accounts that are not signed in.
    virtual Platform::Task<PlatformAccount> FindAccountAsync(std::string ownerKey) = 0;
    // Whether the cloud save is undamaged and has this version, or a later one that was based on it.
    virtual Platform::Task<bool> StillHasAsync(PlatformAccount account, std::string version) = 0;
    // Deletes everything that the cloud stores for the player. Throws if that fails.
    virtual Platform::Task<> DeletePlayerDataAsync(PlatformAccount account, Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
