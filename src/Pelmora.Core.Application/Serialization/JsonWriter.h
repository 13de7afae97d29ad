#pragma once

#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Serialization/JsonNodes.h"

namespace Pelmora::Core::Application {

// Appends the canonical text of values to a string; see CanonicalJson::Serialize.
class JsonWriter {
public:
    explicit JsonWriter(std::string& text) : text(text) {}
    void Write(const JsonValue& value, int depth);

private:
    void WriteArray(std::span<const JsonValue> items, int depth);
    void WriteObject(const JsonValue::ObjectNode& object, int depth);
    void WriteString(std::string_view rest);

    std::string& text;
};

}  // namespace Pelmora::Core::Application
