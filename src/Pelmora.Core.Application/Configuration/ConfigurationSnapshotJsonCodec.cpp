/*
 * Turns configuration snapshots into fingerprinted JSON text and back. Create, Serialize and
 * Decode build the same description of a snapshot, without the fingerprint, and hash it; Create
 * stores the hash, and the other two compare it with the one they were given. Create and Serialize
 * throw on bad input, while Decode reports damaged text through a status and an error code. No
 * state is kept between calls.
 */
#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshotJsonCodec.h"

#include <utility>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Schema = ConfigurationSnapshotSchema;

namespace {

constexpr std::size_t MaximumVersionLength = 128;
constexpr std::string_view Balance = "balanceVersion", Content = "contentVersion", Fingerprint = "fingerprint",
                           Modules = "modules", Rng = "rngProtocolVersion", Version = "schemaVersion",
                           Status = "status";

// The limit of 128 counts UTF-16 units, so a character that needs a surrogate pair uses up two of
// them.
bool IsVersionIdentifier(std::string_view text) {
    return !text.empty() && Platform::Utf16Length(text) <= MaximumVersionLength && !Platform::HasWhiteSpace(text) &&
        !Platform::HasControl(text);
}

void RequireVersionIdentifier(std::string_view text, const char* parameter) {
    if (!IsVersionIdentifier(text))
        throw ArgumentException(
            "Version identifiers must contain 1-128 printable non-whitespace characters.", parameter);
}

// Returns a snapshot as JSON, without its fingerprint.
JsonValue Describe(std::string_view contentVersion, std::string_view balanceVersion, std::int64_t rngProtocolVersion,
    ConfigurationSnapshotStatus status, JsonValue modules) {
    if (!Platform::IsDefined(status)) throw Platform::ArgumentOutOfRangeException("status");
    return JsonValue::Object({{Balance, balanceVersion}, {Content, contentVersion}, {Modules, std::move(modules)},
        {Rng, rngProtocolVersion}, {Version, Schema::CurrentVersion}, {Status, Platform::EnumName(status)}});
}

// The format id is hashed as a first line, format=config-snapshot.v1, in front of the JSON. A new
// format id would therefore change the fingerprint of unchanged content, and stored snapshots with
// the old one would no longer match.
std::string FingerprintOf(const JsonValue& content) {
    return Platform::Sha256Hex("format=" + std::string(Schema::FormatId) + "\n" + CanonicalJson::Serialize(content));
}

}  // namespace

ConfigurationSnapshot ConfigurationSnapshotJsonCodec::Create(std::string contentVersion, std::string balanceVersion,
    std::int32_t rngProtocolVersion, ConfigurationSnapshotStatus status, std::string_view modulesJson) {
    RequireVersionIdentifier(contentVersion, "contentVersion");
    RequireVersionIdentifier(balanceVersion, "balanceVersion");
    if (rngProtocolVersion <= 0) throw Platform::ArgumentOutOfRangeException("rngProtocolVersion");
    const auto modules = CanonicalJson::ParseObject(modulesJson, "modulesJson", "Configuration modules",
        CanonicalJson::MaximumDepth - 1);  // the stored text adds one level around the modules
    // Must come before the return statement, which moves the version strings away. The modules are
    // passed as a copy, because their canonical text is still needed for the result.
    const auto fingerprint =
        FingerprintOf(Describe(contentVersion, balanceVersion, rngProtocolVersion, status, modules));
    return {
        {Schema::CurrentVersion, std::move(contentVersion), std::move(balanceVersion), rngProtocolVersion, fingerprint},
        status, CanonicalJson::Serialize(modules)};
}

// The fields of a snapshot are public and may have changed since Create, so the identifiers are
// checked and the fingerprint is computed again before anything is written.
std::string ConfigurationSnapshotJsonCodec::Serialize(const ConfigurationSnapshot& snapshot) {
    const auto& identity = snapshot.Identity;
    if (identity.SchemaVersion != Schema::CurrentVersion)
        throw Platform::InvalidOperationException("Only the current configuration schema can be serialized.");
    RequireVersionIdentifier(identity.ContentVersion, "ContentVersion");
    RequireVersionIdentifier(identity.BalanceVersion, "BalanceVersion");
    auto content =
        Describe(identity.ContentVersion, identity.BalanceVersion, identity.RngProtocolVersion, snapshot.Status,
            CanonicalJson::ParseObject(snapshot.ModulesCanonicalJson, "snapshot", "Configuration modules"));
    if (FingerprintOf(content) != identity.Fingerprint)
        throw Platform::InvalidOperationException("Configuration fingerprint does not match its canonical content.");
    // Added only after the comparison, because the hash covers the content without the
    // fingerprint.
    content.Set(Fingerprint, identity.Fingerprint);
    return CanonicalJson::Serialize(content);
}

ConfigurationSnapshotDecodeResult ConfigurationSnapshotJsonCodec::Decode(std::string_view serializedSnapshot) {
    using enum ConfigurationSnapshotDecodeStatus;
    const auto refuse = [](const char* code, ConfigurationSnapshotDecodeStatus status = Corrupt) {
        return ConfigurationSnapshotDecodeResult{status, std::nullopt, code};
    };
    if (Platform::IsBlank(serializedSnapshot)) return refuse("empty-snapshot");
    JsonValue root;
    try {
        root = CanonicalJson::Parse(serializedSnapshot);
    } catch (const Platform::JsonException&) {
        return refuse("invalid-json");
    }
    // The version is judged before the property names, so that a later format with additional
    // properties is reported as a future version and not as damage.
    const auto version = root.ReadInteger(Version);
    // A number outside 32 bits, such as 3000000000, counts as damage and not as a future version.
    // With the current version 1, a 2 gives UnsupportedFutureVersion and a 0 gives Corrupt.
    if (!version || !std::in_range<std::int32_t>(*version)) return refuse("invalid-schema-version");
    if (*version > Schema::CurrentVersion) return refuse("future-schema-version", UnsupportedFutureVersion);
    if (*version < Schema::CurrentVersion) return refuse("unsupported-past-schema-version");
    if (!CanonicalJson::HasOnlyProperties(root, {Balance, Content, Fingerprint, Modules, Rng, Version, Status}))
        return refuse("unexpected-snapshot-property");
    const auto content = root.ReadText(Content), balance = root.ReadText(Balance);
    if (!content || !IsVersionIdentifier(*content) || !balance || !IsVersionIdentifier(*balance))
        return refuse("invalid-version-identifier");
    const auto rng = root.ReadInteger(Rng);
    // The upper bound matters for the cast to 32 bits in the result below.
    if (!rng || *rng < 1 || !std::in_range<std::int32_t>(*rng)) return refuse("invalid-rng-protocol-version");
    const auto status = Platform::FindEnum<ConfigurationSnapshotStatus>(root.ReadText(Status).value_or(""));
    if (!status) return refuse("invalid-status");
    const auto* modules = root.FindObject(Modules);
    if (!modules) return refuse("invalid-modules");
    const auto fingerprint = root.ReadText(Fingerprint);
    if (!fingerprint || !Platform::IsSha256Hex(*fingerprint)) return refuse("invalid-fingerprint");
    // Hashes the parsed fields again. Describe writes the current schema version, which is equal
    // to the one read, since higher and lower ones have been refused.
    if (FingerprintOf(Describe(*content, *balance, *rng, *status, *modules)) != *fingerprint)
        return refuse("fingerprint-mismatch");
    return {Valid,
        ConfigurationSnapshot{{Schema::CurrentVersion, std::string(*content), std::string(*balance),
                                  static_cast<std::int32_t>(*rng), std::string(*fingerprint)},
            *status, CanonicalJson::Serialize(*modules)},
        ""};
}

}  // namespace Pelmora::Core::Application
