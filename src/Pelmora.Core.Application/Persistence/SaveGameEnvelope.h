#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Core.Application/Persistence/StoredText.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Application {

struct SaveGameSchema {
    static constexpr std::int64_t LegacyVersion = 0;
    static constexpr std::int64_t CurrentVersion = 1;
    static constexpr std::string_view FormatId = "save-game.v1";
};

// One revision of the player's save. It never changes, and any thread may read it.
//
// Computes the file text and the checksum only when they are needed, because many revisions are never written.
class SaveGameEnvelope {
public:
    std::int64_t Revision() const { return revision; }
    const std::string& InstallId() const { return installId; }
    const SaveGamePayloadDocument& Payload() const { return payload; }

    // Returns the player's data without the revision and the checksum. So far only tests use it.
    std::string_view PayloadCanonicalJson() const;
    const std::string& Checksum() const;
    const StoredText& FileText() const;

    ~SaveGameEnvelope();

private:
    friend class SaveGameJsonCodec;
    struct Sealed;

    SaveGameEnvelope(std::int64_t revision, std::string installId, SaveGamePayloadDocument payload);
    // The first call computes the file text and the checksum. `source` is the text from which this save was
    // loaded; null for a new revision.
    const Sealed& Seal(const StoredText& source = nullptr) const;

    std::int64_t revision;
    std::string installId;
    SaveGamePayloadDocument payload;
    mutable std::once_flag once;
    mutable std::unique_ptr<Sealed> sealed;
};

using SaveGame = std::shared_ptr<const SaveGameEnvelope>;

enum class SaveGameLoadStatus {
    Missing = 0,                   // neither the file nor its backup exists
    LoadedPrimary = 1,
    MigratedPrimary = 2,           // was in an old format and has been converted
    RecoveredBackup = 3,           // the file was missing or damaged and has been replaced by its backup
    Corrupt = 4,
    UnsupportedFutureVersion = 5,  // written by a newer version of the game; the files stay unchanged
};
constexpr auto EnumMembers(SaveGameLoadStatus) {
    using enum SaveGameLoadStatus;
    return std::array{Platform::EnumMember{Missing, "Missing"}, Platform::EnumMember{LoadedPrimary, "LoadedPrimary"},
        Platform::EnumMember{MigratedPrimary, "MigratedPrimary"},
        Platform::EnumMember{RecoveredBackup, "RecoveredBackup"}, Platform::EnumMember{Corrupt, "Corrupt"},
        Platform::EnumMember{UnsupportedFutureVersion, "UnsupportedFutureVersion"}};
}

struct SaveGameLoadResult {
    SaveGameLoadStatus Status;
    SaveGame Envelope;      // null if Missing, Corrupt or UnsupportedFutureVersion
    std::string ErrorCode;  // why there is no envelope; empty if there is one

    bool IsUsable() const { return Envelope != nullptr; }
};

}  // namespace Pelmora::Core::Application
