/*
 * Checks and normalizes the parts that identify a configuration. The numbers are checked first,
 * then the two version names and last the fingerprint, so with several bad values the first in
 * this order is reported.
 */
#include "Pelmora.Core.Domain/Configuration/ConfigurationSnapshotIdentity.h"

#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

namespace {

// Refuses empty and blank names but returns others unchanged, including any spaces around them.
std::string RequireVersion(std::string value, const char* parameterName) {
    if (Platform::IsBlank(value)) throw Platform::ArgumentException("A version identifier is required.", parameterName);
    return value;
}

std::string RequireFingerprint(std::string_view value) {
    // Counts "é" as one character, unlike value.size(): 64 characters with an "é" get the second message below.
    if (Platform::Utf16Length(value) != 64)
        throw Platform::ArgumentException(
            "A canonical SHA-256 fingerprint must contain 64 hexadecimal characters.", "value");
    // Lower case is the stored form, so the same hash written as "AB..." or "ab..." gives equal
    // fingerprints.
    auto fingerprint = Platform::ToLowerAscii(value);
    if (!Platform::IsSha256Hex(fingerprint))
        throw Platform::ArgumentException(
            "A canonical SHA-256 fingerprint must contain only hexadecimal characters.", "value");
    return fingerprint;
}

}  // namespace

ConfigurationSnapshotIdentity::ConfigurationSnapshotIdentity(std::int32_t schemaVersion, std::string contentVersion,
    std::string balanceVersion, std::int32_t rngProtocolVersion, std::string fingerprint)
    : SchemaVersion(schemaVersion), RngProtocolVersion(rngProtocolVersion) {
    // The return value is not needed: the call is made for its exception. Version numbers start at
    // 1.
    Platform::RequireAtLeast(schemaVersion, 1, "schemaVersion");
    Platform::RequireAtLeast(rngProtocolVersion, 1, "rngProtocolVersion");
    ContentVersion = RequireVersion(std::move(contentVersion), "contentVersion");
    BalanceVersion = RequireVersion(std::move(balanceVersion), "balanceVersion");
    Fingerprint = RequireFingerprint(fingerprint);
}

}  // namespace Pelmora::Core::Domain
