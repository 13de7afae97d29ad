#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshot.h"

namespace Pelmora::Core::Application {

// Writes and reads configuration snapshots. Their fingerprint is a hash that reveals damage.
namespace ConfigurationSnapshotJsonCodec {

ConfigurationSnapshot Create(std::string contentVersion, std::string balanceVersion, std::int32_t rngProtocolVersion,
    ConfigurationSnapshotStatus status, std::string_view modulesJson);
// Throws if the snapshot does not match its fingerprint.
std::string Serialize(const ConfigurationSnapshot& snapshot);
// If the text is damaged, the result contains an error code.
ConfigurationSnapshotDecodeResult Decode(std::string_view serializedSnapshot);

}  // namespace ConfigurationSnapshotJsonCodec

}  // namespace Pelmora::Core::Application
