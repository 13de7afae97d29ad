/*
 * Turns a JsonValue into text by recursion and appends it to the string given to the constructor.
 * Write chooses by tag; WriteArray and WriteObject call it again for their contents with a depth
 * one higher. No spaces are added, members come out sorted by name and escapes follow fixed rules,
 * so the order in which members were added does not affect the text.
 */
#include "Pelmora.Core.Application/Serialization/JsonWriter.h"

#include <algorithm>
#include <vector>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

// Returns the letter of a character's escape, such as 'n' for a line feed; 0 if there is none.
constexpr char EscapeLetter(char c) {
    switch (c) {
        case '"': return '"';
        case '\\': return '\\';
        case '\b': return 'b';
        case '\t': return 't';
        case '\n': return 'n';
        case '\f': return 'f';
        case '\r': return 'r';
        default: return 0;
    }
}

}  // namespace

void JsonWriter::Write(const JsonValue& value, int depth) {
    using Tag = JsonValue::Tag;
    // Only arrays and objects are limited, so a number or text inside the deepest allowed array is
    // still written. The check also bounds the recursion. Text appended before the exception stays
    // in the string.
    if (value.GetTag() >= Tag::Array && depth > CanonicalJson::MaximumDepth)
        throw Platform::InvalidOperationException("A JSON value cannot be written with more than 64 levels.");
    switch (value.GetTag()) {
        // A Word that is not null is true or false, so AsBoolean has a value here.
        case Tag::Word: text += value.IsNull() ? "null" : *value.AsBoolean() ? "true" : "false"; break;
        case Tag::Integer: text += std::to_string(value.AsSmallInteger()); break;
        // The digits are written as they are stored, so no precision is lost and 1.0 does not
        // become 1.
        case Tag::Digits: text += Platform::SharedText::ViewOf(value.AsNode()); break;
        case Tag::String: WriteString(*value.AsText()); break;
        case Tag::Array: WriteArray(value.Items(), depth); break;
        case Tag::Object: WriteObject(value.AsObjectNode(), depth); break;
    }
}

void JsonWriter::WriteArray(std::span<const JsonValue> items, int depth) {
    text += '[';
    for (const auto& item : items) {
        // Comparing addresses finds the first item, which gets no comma before it.
        if (&item != items.data()) text += ',';
        Write(item, depth + 1);
    }
    text += ']';
}

void JsonWriter::WriteObject(const JsonValue::ObjectNode& object, int depth) {
    std::span members(object.Members);
    std::vector<JsonMember> ordered;
    if (!object.Ordered) {
        // Sorts a copy, because the object is const and may be shared. The copy is declared
        // outside this block since `members` refers to it until the end.
        ordered = object.Members;
        std::ranges::sort(ordered, Platform::OrdinalLess(), &JsonMember::Name);
        members = ordered;
    }
    text += '{';
    for (const auto& member : members) {
        if (&member != members.data()) text += ',';
        WriteString(member.Name);
        text += ':';
        Write(member.Value, depth + 1);
    }
    text += '}';
}

// Copies runs of plain characters in one step and treats the character that ends a run on its own,
// until nothing is left.
void JsonWriter::WriteString(std::string_view rest) {
    text += '"';
    while (!rest.empty()) {
        const auto plain = std::ranges::find_if_not(rest, IsPlainCharacter) - rest.begin();
        text.append(rest, 0, static_cast<std::size_t>(plain));
        rest.remove_prefix(static_cast<std::size_t>(plain));
        if (rest.empty()) break;
        if (const char letter = EscapeLetter(rest.front())) {
            text += '\\';
            text += letter;
            rest.remove_prefix(1);
            continue;
        }
        const auto character = Platform::TakeCodePoint(rest);
        // Saves contain a hash of their JSON text, so these characters must always be written in the same way.
        const bool isLineBreak = character == 0x85 || character == 0x2028 || character == 0x2029;
        if (character < 0x20 || isLineBreak) {
            text += "\\u";
            // Writes four hexadecimal digits, highest first: 0x2028 gives 2, 0, 2, 8 and 0x1f
            // gives 001f. Four are enough because no character that gets here is above 0x2029.
            for (int shift = 12; shift >= 0; shift -= 4) text += "0123456789abcdef"[character >> shift & 15];
        } else {
            Platform::AppendCodePoint(text, character);
        }
    }
    text += '"';
}

}  // namespace Pelmora::Core::Application
