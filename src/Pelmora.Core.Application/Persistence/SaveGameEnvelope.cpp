/*
 * Creates the file text and SHA-256 checksum of a save on first use and keeps them for later
 * calls. All getters here go through Seal, and only the first call's `source` has an effect. The
 * codec therefore has to pass the loaded text before anything else asks for the checksum or the
 * text.
 */
#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

#include "Pelmora.Core.Application/Serialization/JsonWriter.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

namespace {

constexpr int DepthInFile = 2;

}  // namespace

// Payload points into the string that File owns, so File must not be replaced alone.
struct SaveGameEnvelope::Sealed {
    StoredText File;
    std::string_view Payload;  // the part of File that contains the payload
    std::string Checksum;
};

SaveGameEnvelope::SaveGameEnvelope(std::int64_t revision, std::string installId, SaveGamePayloadDocument payload)
    : revision(revision), installId(std::move(installId)), payload(std::move(payload)) {}

// Defined here because the unique_ptr can delete a Sealed only where that type is complete.
SaveGameEnvelope::~SaveGameEnvelope() = default;

const SaveGameEnvelope::Sealed& SaveGameEnvelope::Seal(const StoredText& source) const {
    // Other threads wait until the first call is done. If it throws, the next call tries again.
    std::call_once(once, [&] {
        const auto version = std::to_string(SaveGameSchema::CurrentVersion), number = std::to_string(revision);
        std::string file = "{\"schemaVersion\":" + version + ",\"revision\":" + number + ",\"installId\":";
        JsonWriter writer(file);
        writer.Write(installId, DepthInFile);
        file += ",\"payload\":";
        const auto payloadStart = file.size();
        writer.Write(payload.Root(), DepthInFile);
        const auto payloadLength = file.size() - payloadStart;

        Platform::Sha256 hash;
        // Labels, order and byte counts are part of the checksum. Changing any of them makes
        // existing files fail with "checksum-mismatch".
        hash.Add("format=").Add(SaveGameSchema::FormatId).Add("\nschemaVersion=").Add(version);
        hash.Add("\nrevision=").Add(number).Add("\ninstallIdBytes=").Add(std::to_string(installId.size()));
        hash.Add("\ninstallId=").Add(installId).Add("\npayloadBytes=").Add(std::to_string(payloadLength));
        // Takes everything up to the end of the text, so this must run before the checksum is
        // appended.
        hash.Add("\npayload=").Add(std::string_view(file).substr(payloadStart));
        auto checksum = Platform::ToHex(hash.Finish());

        file += ",\"checksum\":\"" + checksum + "\"}";
        // If the save was read from a file with exactly this text, keeps that text object. Later, comparing pointers is
        // enough to see that the file is unchanged.
        auto text = source && *source == file ? source : std::make_shared<const std::string>(std::move(file));
        const auto payloadText = std::string_view(*text).substr(payloadStart, payloadLength);
        sealed = std::make_unique<Sealed>(std::move(text), payloadText, std::move(checksum));
    });
    return *sealed;
}

std::string_view SaveGameEnvelope::PayloadCanonicalJson() const {
    return Seal().Payload;
}

const std::string& SaveGameEnvelope::Checksum() const {
    return Seal().Checksum;
}

const StoredText& SaveGameEnvelope::FileText() const {
    return Seal().File;
}

}  // namespace Pelmora::Core::Application
