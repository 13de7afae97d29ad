#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

namespace Pelmora::Core::Application {

enum class SaveGameDecodeStatus { Valid = 0, Migrated = 1, Corrupt = 2, UnsupportedFutureVersion = 3 };

struct SaveGameDecodeResult {
    SaveGameDecodeStatus Status;
    SaveGame Envelope;      // null if Corrupt or UnsupportedFutureVersion
    std::string ErrorCode;  // why the text is not a usable save; empty if it is one

    bool IsUsable() const { return Envelope != nullptr; }
};

// Creates saves, and converts them to and from the text of a save file.
class SaveGameJsonCodec {
public:
    // Throws an ArgumentException if the revision is negative, the install id invalid or
    // the payload not a JSON object.
    static SaveGame Create(std::int64_t revision, std::string_view installId, std::string_view payloadJson);
    static SaveGame Create(std::int64_t revision, std::string_view installId, SaveGamePayloadDocument payload);

    static const std::string& Serialize(const SaveGameEnvelope& envelope) { return *envelope.FileText(); }

    // If the text is damaged, the result contains an error code.
    static SaveGameDecodeResult Decode(StoredText serializedEnvelope);
    static SaveGameDecodeResult Decode(std::string_view serializedEnvelope) {
        return Decode(std::make_shared<const std::string>(serializedEnvelope));
    }
};

}  // namespace Pelmora::Core::Application
