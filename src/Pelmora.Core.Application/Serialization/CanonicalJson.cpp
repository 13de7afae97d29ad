/*
 * Joins the reader, the writer and the sorting of members. Parsing keeps members in the order of
 * the text, and Serialize does not call Canonicalize, so a caller that needs sorted members from
 * unsorted input sorts the value first.
 */
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/JsonReader.h"
#include "Pelmora.Core.Application/Serialization/JsonWriter.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

JsonValue CanonicalJson::Parse(std::string_view json, int maximumDepth) {
    return JsonReader(json, maximumDepth).ReadRoot();
}

JsonValue CanonicalJson::ParseObject(
    std::string_view json, std::string_view parameterName, std::string_view description, int maximumDepth) {
    const std::string parameter(parameterName), subject(description);
    // Blank text gets its own message here, before the parser could report it as invalid JSON.
    if (Platform::IsBlank(json)) throw Platform::ArgumentException(subject + " must be a JSON object.", parameter);
    JsonValue root;
    try {
        root = Parse(json, maximumDepth);
    } catch (const Platform::JsonException&) {
        // The parser's exception goes along, because it holds the reason and the byte position.
        throw Platform::ArgumentException(subject + " must be valid JSON.", parameter, std::current_exception());
    }
    if (!root.IsObject()) throw Platform::ArgumentException(subject + " root must be an object.", parameter);
    return root;
}

std::string CanonicalJson::Serialize(const JsonValue& value) {
    std::string text;
    JsonWriter(text).Write(value, 1);
    return text;
}

void CanonicalJson::Canonicalize(JsonValue& value) {
    if (value.IsArray()) {
        std::ranges::for_each(value.OwnArray().Items, Canonicalize);
    } else if (value.IsObject()) {
        auto& object = value.OwnObject();
        // The flag covers only this object's own members, so an ordered object skips the sort but
        // its values are still visited below.
        if (!object.Ordered) std::ranges::sort(object.Members, Platform::OrdinalLess(), &JsonMember::Name);
        object.Ordered = true;
        for (auto& member : object.Members) Canonicalize(member.Value);
    }
}

bool CanonicalJson::HasOnlyProperties(const JsonValue& value, std::span<const std::string_view> names) {
    if (!value.IsObject()) return false;
    const auto allowed = [&](const JsonMember& member) {
        return std::ranges::find(names, member.Name.View()) != names.end();
    };
    // Both directions are needed: for the names a and b, the first test refuses an object with a,
    // b and c, and the second refuses one with only a.
    return std::ranges::all_of(value.Members(), allowed) &&
        std::ranges::all_of(names, [&](std::string_view name) { return value.Find(name); });
}

}  // namespace Pelmora::Core::Application
