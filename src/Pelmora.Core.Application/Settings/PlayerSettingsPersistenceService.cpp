/*
 * Reads and changes the player's settings, which are one object inside the save. Read checks that
 * object and turns it into a snapshot, with defaults if it is missing. The three setters each
 * describe one change and pass it to SetAsync, which opens a transaction, reads the current
 * settings, compares the revision and commits a complete new object. The settings have a revision
 * of their own, which rises by 1 with each applied change and is separate from the revision of the
 * save.
 */
#include "Pelmora.Core.Application/Settings/PlayerSettingsPersistenceService.h"

#include <algorithm>

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::CancellationToken;
using Platform::InvalidDataException;
using Platform::Task;

namespace {

// Saves contain these names. If a field were renamed, Read would reject settings that are already
// stored; with another Node it would miss them and return the defaults.
constexpr std::string_view Node = "settings";
constexpr std::string_view Schema = "schemaVersion", Revision = "revision", Music = "musicEnabled", Sfx = "sfxEnabled",
                           Locale = "locale";

bool IsValidLocaleCode(std::string_view code) {
    // Setting bit 0x20 turns 'A' (0x41) into 'a' (0x61), so one range check covers both cases.
    // Bytes outside ASCII fail it whether char is signed or not.
    const auto isLetter = [](char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; };
    // Accepts "es-419" and "zh-Hans", but not "-en", "en-", "zh--Hans" or "4en".
    return !code.empty() && code.size() <= 35 && isLetter(code.front()) && !code.ends_with('-') &&
        code.find("--") == std::string_view::npos &&
        std::ranges::all_of(code, [&](char c) { return isLetter(c) || (c >= '0' && c <= '9') || c == '-'; });
}

// Reads a setting that is stored as 1 or 0; none if it has another value.
std::optional<bool> ReadSwitch(const JsonValue& node, std::string_view name) {
    const auto value = node.ReadInteger(name);
    // A missing value is unequal to both numbers, so it also ends here. A JSON true or false is
    // not an integer and gives none too.
    if (value != 0 && value != 1) return std::nullopt;
    return value == 1;
}

}  // namespace

PlayerSettingsPersistenceService::PlayerSettingsPersistenceService(
    std::shared_ptr<ISaveRepository> repository, std::string installId, std::vector<std::string> supportedLocales)
    : access{std::move(repository), std::move(installId), "Settings cannot load from SaveGame status {0}: {1}"},
      locales(std::move(supportedLocales)) {
    constexpr auto parameter = "supportedLocales";
    Identifiers::RequireInstallId(access.InstallId);
    for (auto locale = locales.begin(); locale != locales.end(); ++locale) {
        if (!IsValidLocaleCode(*locale))
            throw ArgumentException("Supported locales must be non-empty ASCII language tags.", parameter);
        // Searches just the entries before this one: in {"en", "fr", "en"} the third finds the
        // first. The comparison is exact, so "EN" and "en" count as different.
        if (std::find(locales.begin(), locale, *locale) != locale)
            throw ArgumentException("Supported locales cannot contain duplicates.", parameter);
    }
    // Settings that were never saved are read with the default locale, so it must be a supported
    // one. This also rejects an empty list.
    if (!IsSupported(PlayerSettingsSchema::DefaultLocale))
        throw ArgumentException("Supported locales must include the English default.", parameter);
}

std::vector<std::string> PlayerSettingsPersistenceService::DefaultLocales() {
    const auto& codes = PlayerSettingsSchema::DefaultSupportedLocales;
    return {codes.begin(), codes.end()};
}

bool PlayerSettingsPersistenceService::IsSupported(std::string_view locale) const {
    return std::ranges::find(locales, locale) != locales.end();
}

PlayerSettingsSnapshot PlayerSettingsPersistenceService::Read(
    const SaveGamePayloadDocument& document, std::int64_t saveGameRevision) const {
    PlayerSettingsSnapshot settings{.SaveGameRevision = saveGameRevision};
    const auto* node = document.Find({Node});
    // Without stored settings the snapshot has the defaults and revision 0, so the first change
    // must expect revision 0.
    if (!node) return settings;
    if (!node->IsObject()) throw InvalidDataException("Player settings must be a versioned object.");

    const auto locale = node->ReadText(Locale);
    if (locale) settings.Locale = *locale;
    // Early versions of the game saved only the language.
    if (locale && IsSupported(*locale) && CanonicalJson::HasOnlyProperties(*node, {Locale})) return settings;
    const auto version = node->ReadInteger(Schema);
    // An empty optional is less than any number, so a missing version does not throw here but
    // fails the check below. Version 2 gets this separate message.
    if (version > PlayerSettingsSchema::CurrentVersion)
        throw InvalidDataException("Unsupported future player settings schema version: " + std::to_string(*version));
    const auto revision = node->ReadInteger(Revision);
    const auto music = ReadSwitch(*node, Music), sfx = ReadSwitch(*node, Sfx);
    const bool isComplete = revision && music && sfx && locale &&
        CanonicalJson::HasOnlyProperties(*node, {Schema, Revision, Music, Sfx, Locale});
    // isComplete must be tested first: the later parts read the revision and the locale, which may
    // be empty if it is false.
    if (!isComplete || version != PlayerSettingsSchema::CurrentVersion || *revision < 0 || !IsSupported(*locale))
        throw InvalidDataException("Player settings fields are missing, unsupported or invalid.");
    settings.Revision = *revision;
    settings.MusicEnabled = *music;
    settings.SfxEnabled = *sfx;
    return settings;
}

Task<PlayerSettingsSnapshot> PlayerSettingsPersistenceService::LoadAsync(CancellationToken token) const {
    const auto save = co_await SaveGameTransaction::BeginAsync(access, token);
    co_return Read(save.Document, save.Revision());
}

Task<PlayerSettingsCommitResult> PlayerSettingsPersistenceService::SetMusicAsync(
    std::int64_t expectedRevision, bool enabled, CancellationToken token) const {
    // The fields of Change that are not named stay empty, which tells SetAsync to keep their
    // stored values.
    return SetAsync(expectedRevision, {.Music = enabled}, std::move(token));
}

Task<PlayerSettingsCommitResult> PlayerSettingsPersistenceService::SetSfxAsync(
    std::int64_t expectedRevision, bool enabled, CancellationToken token) const {
    return SetAsync(expectedRevision, {.Sfx = enabled}, std::move(token));
}

Task<PlayerSettingsCommitResult> PlayerSettingsPersistenceService::SetLocaleAsync(
    std::int64_t expectedRevision, std::string locale, CancellationToken token) const {
    return SetAsync(expectedRevision, {.Locale = std::move(locale)}, std::move(token));
}

Task<PlayerSettingsCommitResult> PlayerSettingsPersistenceService::SetAsync(
    std::int64_t expectedRevision, Change change, CancellationToken token) const {
    // The arguments are checked before the transaction begins, so a bad call does not load the
    // save.
    if (change.Locale && !IsSupported(*change.Locale))
        throw ArgumentException("Locale is not in the supported locale allowlist.", "locale");
    if (expectedRevision < 0) throw Platform::ArgumentOutOfRangeException("expectedRevision");

    auto save = co_await SaveGameTransaction::BeginAsync(access, token);
    const auto stored = Read(save.Document, save.Revision());
    // The revision is compared before the values, so an outdated request is stale even if it would
    // change nothing. With 5 stored and 4 expected, the caller gets the settings of revision 5 and
    // can try again from there.
    if (stored.Revision != expectedRevision)
        co_return PlayerSettingsCommitResult{SaveCommitStatus::StaleExpectedRevision, stored};
    auto next = stored;
    next.MusicEnabled = change.Music.value_or(stored.MusicEnabled);
    next.SfxEnabled = change.Sfx.value_or(stored.SfxEnabled);
    next.Locale = change.Locale.value_or(stored.Locale);
    // This must come before the revision is raised, because the comparison includes it and the two
    // would then always differ.
    if (next == stored) co_return PlayerSettingsCommitResult{SaveCommitStatus::AlreadyApplied, stored};

    next.Revision = Platform::CheckedAdd(stored.Revision, 1);
    // Replaces the whole object with the five fields that Read demands, so settings that held only
    // a language get the full form. The switches are written as int because a bool would become
    // JSON true or false, which ReadSwitch does not accept.
    save.Document.Set({}, Node,
        JsonValue::Object({{Schema, PlayerSettingsSchema::CurrentVersion}, {Revision, next.Revision},
            {Music, int{next.MusicEnabled}}, {Sfx, int{next.SfxEnabled}}, {Locale, next.Locale}}));
    // Both early returns above skip this call. The snapshot takes its save revision from the
    // commit, since the one in `stored` is from before it.
    next.SaveGameRevision = co_await save.CommitAsync(token);
    co_return PlayerSettingsCommitResult{SaveCommitStatus::Applied, next};
}

}  // namespace Pelmora::Core::Application
