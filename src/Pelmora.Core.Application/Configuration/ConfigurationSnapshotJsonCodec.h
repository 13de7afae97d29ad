#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshot.h"

namespace Pelmora::Core::Application {

// Seals configuration snapshots with a fingerprint over all their content, and reads them back.
namespace ConfigurationSnapshotJsonCodec {

ConfigurationSnapshot Create(std::string contentVersion, std::string balanceVersion, std::int32_t rngProtocolVersion,
    ConfigurationSnapshotStatus status, std::string_view modulesJson);
// Fails when the snapshot is not what its fingerprint stands for.
std::string Serialize(const ConfigurationSnapshot& snapshot);
// Any text has an answer; damage is reported with the reason's code.
ConfigurationSnapshotDecodeResult Decode(std::string_view serializedSnapshot);

}  // namespace ConfigurationSnapshotJsonCodec

}  // namespace Pelmora::Core::Application
