#pragma once

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

namespace Pelmora::Core::Application {

// Reads and writes JSON. The same data always gives the same text, so a hash of the text identifies the data.
class CanonicalJson {
public:
    static constexpr int MaximumDepth = 64;

    // Parses a JSON text; comments are skipped. Throws a JsonException if the text is invalid, a member name occurs
    // twice or there are more than `maximumDepth` levels.
    static JsonValue Parse(std::string_view json, int maximumDepth = MaximumDepth);
    // Parses the text of an object. Throws an ArgumentException if it is anything else. The message begins with
    // `description`.
    static JsonValue ParseObject(std::string_view json, std::string_view parameterName, std::string_view description,
        int maximumDepth = MaximumDepth);

    static std::string Serialize(const JsonValue& value);
    // Sorts the members of all objects. JsonValue::Set keeps them sorted.
    static void Canonicalize(JsonValue& value);

    // Whether the value is an object with exactly these members.
    static bool HasOnlyProperties(const JsonValue& value, std::span<const std::string_view> names);
    static bool HasOnlyProperties(const JsonValue& value, std::initializer_list<std::string_view> names) {
        return HasOnlyProperties(value, std::span(names.begin(), names.size()));
    }
};

}  // namespace Pelmora::Core::Application
