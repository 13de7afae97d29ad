/*
 * Builds a conflict and derives its Id from what is in conflict.
 */
#include "Pelmora.Core.Application/Cloud/CloudSyncResult.h"

#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

// Id is computed from the members, since the parameters are already moved from; it must stay
// declared after them. The saving times do not affect it.
CloudConflict::CloudConflict(CloudDocument local, CloudDocument cloud, std::string remoteVersion,
    std::optional<std::string> adminVersion, std::optional<UtcTime> localSavedAtUtc,
    std::optional<UtcTime> cloudSavedAtUtc)
    : Local(std::move(local)), Cloud(std::move(cloud)), RemoteVersion(std::move(remoteVersion)),
      AdminVersion(std::move(adminVersion)), LocalSavedAtUtc(localSavedAtUtc), CloudSavedAtUtc(cloudSavedAtUtc),
      Id(Platform::Sha256Hex(
          Local->Hash() + "\n" + Cloud->Hash() + "\n" + RemoteVersion + (AdminVersion ? "\n" + *AdminVersion : ""))) {}

}  // namespace Pelmora::Core::Application
