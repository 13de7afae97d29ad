#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "Pelmora.Core.Domain/Configuration/ConfigurationSnapshotIdentity.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Application {

struct ConfigurationSnapshotSchema {
    static constexpr std::int32_t CurrentVersion = 1;
    static constexpr std::string_view FormatId = "config-snapshot.v1";
};

enum class ConfigurationSnapshotStatus { Candidate = 0, Approved = 1, Historical = 2 };
// The names of the statuses in stored snapshots.
constexpr auto EnumMembers(ConfigurationSnapshotStatus) {
    using enum ConfigurationSnapshotStatus;
    return std::array{Platform::EnumMember{Candidate, "candidate"}, Platform::EnumMember{Approved, "approved"},
        Platform::EnumMember{Historical, "historical"}};
}

// One version of the game's configuration. Only approved ones are used.
struct ConfigurationSnapshot {
    Domain::ConfigurationSnapshotIdentity Identity;
    ConfigurationSnapshotStatus Status;
    std::string ModulesCanonicalJson;
};

enum class ConfigurationSnapshotDecodeStatus { Valid = 0, Corrupt = 1, UnsupportedFutureVersion = 2 };

struct ConfigurationSnapshotDecodeResult {
    ConfigurationSnapshotDecodeStatus Status;
    std::optional<ConfigurationSnapshot> Snapshot;  // none unless the status is Valid
    std::string ErrorCode;

    bool IsUsable() const { return Snapshot.has_value(); }
};

}  // namespace Pelmora::Core::Application
