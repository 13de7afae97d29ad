/*
 * Declares the settings snapshot and the service that loads and changes it. A caller takes
 * Revision from a snapshot and passes it as expectedRevision to a setter, which applies the change
 * only if the stored settings still have that revision. The result holds a status and a snapshot
 * to continue from. The service keeps no settings between calls: each load or change reads the
 * save again.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Persistence/SaveCommitResult.h"
#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"

namespace Pelmora::Core::Application {

// The initial values are what Read returns, apart from the save's revision, if the save has no
// settings yet.
struct PlayerSettingsSnapshot {
    std::int64_t Revision = 0;
    bool MusicEnabled = true;
    bool SfxEnabled = true;
    std::string Locale{PlayerSettingsSchema::DefaultLocale};
    std::int64_t SaveGameRevision = -1;  // -1 when there is no save

    // Compares both revisions too, so snapshots with equal settings from different revisions are
    // unequal.
    bool operator==(const PlayerSettingsSnapshot&) const = default;
};

using PlayerSettingsCommitResult = SaveCommitResult<PlayerSettingsSnapshot>;

// Stores the player's music, sound and language settings in the save. Throws if the stored settings are damaged.
class PlayerSettingsPersistenceService : public std::enable_shared_from_this<PlayerSettingsPersistenceService> {
public:
    PlayerSettingsPersistenceService(std::shared_ptr<ISaveRepository> repository, std::string installId,
        std::vector<std::string> supportedLocales = DefaultLocales());

    // So far nothing uses SupportedLocales, and only tests use LoadAsync: the game calls Read.
    const std::vector<std::string>& SupportedLocales() const { return locales; }
    Platform::Task<PlayerSettingsSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    PlayerSettingsSnapshot Read(const SaveGamePayloadDocument& document, std::int64_t saveGameRevision) const;
    Platform::Task<PlayerSettingsCommitResult> SetMusicAsync(
        std::int64_t expectedRevision, bool enabled, Platform::CancellationToken token = {}) const;
    Platform::Task<PlayerSettingsCommitResult> SetSfxAsync(
        std::int64_t expectedRevision, bool enabled, Platform::CancellationToken token = {}) const;
    Platform::Task<PlayerSettingsCommitResult> SetLocaleAsync(
        std::int64_t expectedRevision, std::string locale, Platform::CancellationToken token = {}) const;

private:
    // A request to change some settings. An empty field keeps the stored value, so false is
    // different from empty.
    struct Change {
        std::optional<bool> Music = {}, Sfx = {};
        std::optional<std::string> Locale = {};
    };

    static std::vector<std::string> DefaultLocales();
    Platform::Task<PlayerSettingsCommitResult> SetAsync(
        std::int64_t expectedRevision, Change change, Platform::CancellationToken token) const;
    bool IsSupported(std::string_view locale) const;

    SaveGameAccess access;
    // The constructor makes sure that these are well-formed, without duplicates and include the
    // default locale. IsSupported compares them exactly, including upper and lower case.
    std::vector<std::string> locales;
};

}  // namespace Pelmora::Core::Application
