#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshot.h"

namespace Pelmora::Core::Application {

// Writes configuration snapshots with a fingerprint of their whole content, and reads them.
namespace ConfigurationSnapshotJsonCodec {

ConfigurationSnapshot Create(std::string contentVersion, std::string balanceVersion, std::int32_t rngProtocolVersion,
    ConfigurationSnapshotStatus status, std::string_view modulesJson);
// Throws if the snapshot does not match its fingerprint.
std::string Serialize(const ConfigurationSnapshot& snapshot);
// Never throws because of the text: the result tells whether it is damaged, with a code for the reason.
ConfigurationSnapshotDecodeResult Decode(std::string_view serializedSnapshot);

}  // namespace ConfigurationSnapshotJsonCodec

}  // namespace Pelmora::Core::Application
