#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/JsonWriter.h"
#include "Platform.Base/LongText.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

namespace {

constexpr int PayloadLevel = 2;
// What a save grows by at most, as a rule.
constexpr std::size_t Growth = 1 << 16;

}  // namespace

struct SaveGameEnvelope::Sealed {
    StoredText File;
    std::string_view Payload;  // within the file
    std::string Checksum;
    JsonLayout Layout;
};

SaveGameEnvelope::SaveGameEnvelope(std::int64_t revision, std::string installId, SaveGamePayloadDocument payload,
    std::shared_ptr<const SaveGameEnvelope> origin)
    : revision(revision), installId(std::move(installId)), payload(std::move(payload)), origin(std::move(origin)) {}

SaveGameEnvelope::~SaveGameEnvelope() = default;

const SaveGameEnvelope::Sealed& SaveGameEnvelope::Seal(const StoredText& read) const {
    std::call_once(once, [&] {
        const auto source = std::exchange(origin, nullptr);
        const auto* previous = source ? &source->Seal() : nullptr;
        auto result = std::make_unique<Sealed>();

        const auto version = std::to_string(SaveGameSchema::CurrentVersion), number = std::to_string(revision);
        const auto file = std::make_shared<std::string>(
            previous ? Platform::MakeRoom(previous->File->size() + Growth) : std::string());
        *file += "{\"schemaVersion\":" + version + ",\"revision\":" + number + ",\"installId\":";
        JsonWriter(*file).Write(installId, PayloadLevel);
        *file += ",\"payload\":";
        const auto start = file->size();
        result->Layout.Value = payload.Root();
        auto writer = read ? JsonWriter(*file, *read, &result->Layout)
                           : JsonWriter(*file, &result->Layout, previous ? &previous->Layout : nullptr);
        writer.Write(payload.Root(), PayloadLevel);
        // The beginning that was read as it is to be written, and the payload's share of it.
        const auto agreed = read ? std::string_view(*read).substr(0, writer.Agreed()) : std::string_view();
        const auto agreedPayload = agreed.substr(std::min(start, agreed.size()));
        const auto length = agreed.size() + file->size() - start;

        Platform::Sha256 hash;
        hash.Add("format=").Add(SaveGameSchema::FormatId).Add("\nschemaVersion=").Add(version);
        hash.Add("\nrevision=").Add(number).Add("\ninstallIdBytes=").Add(std::to_string(installId.size()));
        hash.Add("\ninstallId=").Add(installId).Add("\npayloadBytes=").Add(std::to_string(length));
        hash.Add("\npayload=").Add(agreedPayload);
        hash.Add(std::string_view(*file).substr(file->size() - (length - agreedPayload.size())));
        result->Checksum = Platform::ToHex(hash.Finish());

        *file += ",\"checksum\":\"" + result->Checksum + "\"}";
        if (read && std::string_view(*read).substr(agreed.size()) == *file) {
            result->File = read;
        } else {
            file->insert(0, agreed);
            result->File = file;
        }
        result->Layout.Text = *result->File;
        result->Payload = result->Layout.Text.substr(start, length);
        sealed = std::move(result);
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
