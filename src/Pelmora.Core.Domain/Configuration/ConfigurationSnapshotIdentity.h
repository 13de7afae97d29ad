#pragma once

#include <cstdint>
#include <string>

namespace Pelmora::Core::Domain {

// Identifies one version of the game's configuration. The fingerprint is a hash of its complete content.
struct ConfigurationSnapshotIdentity {
    std::int32_t SchemaVersion;
    std::string ContentVersion;
    std::string BalanceVersion;
    std::int32_t RngProtocolVersion;
    std::string Fingerprint;

    ConfigurationSnapshotIdentity(std::int32_t schemaVersion, std::string contentVersion, std::string balanceVersion,
        std::int32_t rngProtocolVersion, std::string fingerprint);
};

}  // namespace Pelmora::Core::Domain
