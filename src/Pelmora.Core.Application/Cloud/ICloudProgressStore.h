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
    NewerGame,     // there is a document that only a newer game can open
    Corrupt,       // there is one that nobody can
    Unavailable,   // for now
    Unauthorized,  // the account is gone, or somebody else is signed in by now
};

// What player support offers the player, with the version of the offer; both are missing when there is none, and the
// adjustment when nobody can read it.
struct CloudAdminOffer {
    std::optional<std::string> Version;
    std::optional<CloudAdminAdjustment> Adjustment;
};

struct CloudReadResult {
    CloudReadStatus Status;
    std::string Version = {};     // these three only when found
    CloudDocument Document = {};  // one that the game can open
    std::optional<UtcTime> SavedAtUtc = {};
    CloudAdminOffer Offer = {};   // also where no progress is stored
};

struct CloudWriteRequest {
    CloudDocument Document;
    // The version that the cloud must still hold; none creates what is not there yet.
    std::optional<std::string> ExpectedVersion;
    std::optional<std::string> ExpectedAdminVersion;
};

enum class CloudWriteStatus { Written, Conflict, Unavailable, Unauthorized };
struct CloudWriteResult {
    CloudWriteStatus Status;
    std::string Version = {};  // only when written
};

// The cloud's side: one progress document for each account.
class ICloudProgressStore {
public:
    virtual ~ICloudProgressStore() = default;

    // Tells these services from others that might know the same account.
    virtual std::string NamespaceId() const = 0;
    // Of these two whatever may happen is an answer; only a cancellation is a failure.
    virtual Platform::Task<CloudReadResult> ReadAsync(PlatformAccount account, Platform::CancellationToken token) = 0;
    virtual Platform::Task<CloudWriteResult> WriteAsync(
        PlatformAccount account, CloudWriteRequest request, Platform::CancellationToken token) = 0;
    // Whose cloud save has this owner key; null when there is no such account any more.
    virtual Platform::Task<PlatformAccount> FindAccountAsync(std::string ownerKey) = 0;
    // Whether any account's document still has this version, or goes back to it, and is undamaged.
    virtual Platform::Task<bool> StillHasAsync(PlatformAccount account, std::string version) = 0;
    // Deletes all that is stored for the player, or fails.
    virtual Platform::Task<> DeletePlayerDataAsync(PlatformAccount account, Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
