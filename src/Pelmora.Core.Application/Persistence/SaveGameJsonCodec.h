#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

namespace Pelmora::Core::Application {

enum class SaveGameDecodeStatus { Valid = 0, Migrated = 1, Corrupt = 2, UnsupportedFutureVersion = 3 };

struct SaveGameDecodeResult {
    SaveGameDecodeStatus Status;
    SaveGame Envelope;      // present exactly when usable
    std::string ErrorCode;  // empty when usable

    bool IsUsable() const { return Envelope != nullptr; }
};

// Makes the revisions of a save and reads them back from file text.
class SaveGameJsonCodec {
public:
    // Fails with an ArgumentException on a negative revision, a bad install id or a payload that is no JSON object.
    static SaveGame Create(std::int64_t revision, std::string_view installId, std::string_view payloadJson);
    static SaveGame Create(std::int64_t revision, std::string_view installId, SaveGamePayloadDocument payload);

    static const std::string& Serialize(const SaveGameEnvelope& envelope) { return *envelope.FileText(); }

    // Any text has an answer; damage is reported with the reason's code.
    static SaveGameDecodeResult Decode(StoredText serializedEnvelope);
    static SaveGameDecodeResult Decode(std::string_view serializedEnvelope) {
        return Decode(std::make_shared<const std::string>(serializedEnvelope));
    }
};

}  // namespace Pelmora::Core::Application
