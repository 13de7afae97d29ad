/*
 * Creates saves from their parts and decodes them from file text. Create throws on invalid
 * arguments, whereas Decode reports damaged text as a status with an error code. Decode checks the
 * version first, then the properties and fields, brings the payload into canonical form and
 * finally seals the save to compare checksums. The checksum thus covers the text that the envelope
 * writes, not the bytes that were read.
 */
#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"

#include <limits>

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

// The file adds one level around the payload.
constexpr int MaximumPayloadDepth = CanonicalJson::MaximumDepth - 1;

SaveGameDecodeResult Refuse(std::string_view code, SaveGameDecodeStatus status = SaveGameDecodeStatus::Corrupt) {
    return {status, nullptr, std::string(code)};
}

bool IsInstallId(std::string_view id) {
    // Lets Decode apply the same rule as Create, but answer with an error code instead of an
    // exception.
    try {
        Identifiers::RequireInstallId(id);
        return true;
    } catch (const Platform::ArgumentException&) {
        return false;
    }
}

}  // namespace

SaveGame SaveGameJsonCodec::Create(std::int64_t revision, std::string_view installId, SaveGamePayloadDocument payload) {
    if (revision < 0) throw Platform::ArgumentOutOfRangeException("revision");
    Identifiers::RequireInstallId(installId, "installId");
    // Uses `new` because the constructor is private and open only to this class as a friend, which
    // std::make_shared is not.
    return SaveGame(new SaveGameEnvelope(revision, std::string(installId), std::move(payload)));
}

SaveGame SaveGameJsonCodec::Create(std::int64_t revision, std::string_view installId, std::string_view payloadJson) {
    constexpr auto parameter = "payloadJson";
    // The other overload checks both again, but checking here reports a bad revision or install id
    // before any fault in the payload.
    if (revision < 0) throw Platform::ArgumentOutOfRangeException("revision");
    Identifiers::RequireInstallId(installId, "installId");
    if (Platform::IsBlank(payloadJson))
        throw Platform::ArgumentException("A JSON object payload is required.", parameter);
    JsonValue root;
    try {
        root = CanonicalJson::Parse(payloadJson, MaximumPayloadDepth);
    } catch (const Platform::JsonException&) {
        throw Platform::ArgumentException(
            "The SaveGame payload must be valid JSON.", parameter, std::current_exception());
    }
    if (!root.IsObject()) throw Platform::ArgumentException("The SaveGame payload root must be an object.", parameter);
    // Decode does the same, so equal data gives the same text and checksum on both paths.
    CanonicalJson::Canonicalize(root);
    return Create(revision, installId, SaveGamePayloadDocument(std::move(root)));
}

SaveGameDecodeResult SaveGameJsonCodec::Decode(StoredText serializedEnvelope) {
    // The pointer must not be null. A missing file has to be handled before this call.
    if (Platform::IsBlank(*serializedEnvelope)) return Refuse("empty-envelope");
    JsonValue root;
    try {
        root = CanonicalJson::Parse(*serializedEnvelope);
    } catch (const Platform::JsonException&) {
        return Refuse("invalid-json");
    }
    const auto version = root.ReadInteger("schemaVersion");
    // A number outside 32 bits counts as damage, not as a newer format: 2 gives
    // UnsupportedFutureVersion, but 3,000,000,000 gives Corrupt.
    if (!version || !std::in_range<std::int32_t>(*version)) return Refuse("invalid-schema-version");
    // Must come before the property checks, because a newer format may have other properties and
    // would otherwise be reported as corrupt.
    if (*version > SaveGameSchema::CurrentVersion)
        return Refuse("future-schema-version", SaveGameDecodeStatus::UnsupportedFutureVersion);
    if (*version < SaveGameSchema::LegacyVersion) return Refuse("unsupported-past-schema-version");

    const bool legacy = *version == SaveGameSchema::LegacyVersion;
    // A legacy save has no checksum, so even a "checksum" property is unexpected there.
    if (legacy && !CanonicalJson::HasOnlyProperties(root, {"schemaVersion", "installId", "revision", "payload"}))
        return Refuse("unexpected-legacy-property");
    if (!legacy &&
        !CanonicalJson::HasOnlyProperties(root, {"schemaVersion", "revision", "installId", "payload", "checksum"}))
        return Refuse("unexpected-envelope-property");
    const auto revision = root.ReadInteger("revision");
    if (!revision || *revision < 0) return Refuse("invalid-revision");
    const auto installId = root.ReadText("installId");
    if (!installId || !IsInstallId(*installId)) return Refuse("invalid-install-id");
    // Makes sure that the payload exists and is an object before it is moved out below.
    if (!root.FindObject("payload")) return Refuse("invalid-payload");
    const auto checksum = root.ReadText("checksum");
    if (!legacy && (!checksum || !Platform::IsSha256Hex(*checksum))) return Refuse("invalid-checksum");

    auto payload = std::exchange(root.Member("payload"), {});
    CanonicalJson::Canonicalize(payload);
    const SaveGame envelope(
        new SaveGameEnvelope(*revision, std::string(*installId), SaveGamePayloadDocument(std::move(payload))));
    // Makes the save keep the loaded text, unless a new text would differ, as for a legacy save. Without this call,
    // Checksum() would make the save keep an equal copy.
    envelope->Seal(serializedEnvelope);
    // Returns before the comparison, since there is no stored checksum. Sealing has already given
    // the save a text in the current format.
    if (legacy) return {SaveGameDecodeStatus::Migrated, envelope, ""};
    // Sealing has written the text anew from the decoded values, so a file that differs only in
    // spacing can still match.
    if (envelope->Checksum() != *checksum) return Refuse("checksum-mismatch");
    return {SaveGameDecodeStatus::Valid, envelope, ""};
}

}  // namespace Pelmora::Core::Application
