#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"

#include <algorithm>
#include <charconv>

#include "Pelmora.Core.Application/Serialization/JsonNodes.h"
#include "Pelmora.Core.Application/Serialization/JsonReader.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

// Writes canonical text.
class JsonWriter {
public:
    explicit JsonWriter(std::string& text) : text(text) {}

    void Write(const JsonValue& value, int depth) {
        using Tag = JsonValue::Tag;
        switch (value.tag) {
            case Tag::Null: text += "null"; break;
            case Tag::Boolean: text += value.data.integer ? "true" : "false"; break;
            case Tag::Integer: WriteInteger(value.data.integer); break;
            case Tag::Big:
            case Tag::Decimal: text += value.AsTextNode().Text(); break;
            case Tag::String: WriteString(value.AsTextNode()); break;
            case Tag::Array: WriteArray(value.AsArrayNode(), depth); break;
            case Tag::Object: WriteObject(value.AsObjectNode(), depth); break;
        }
    }

private:
    static void RequireDepth(int depth) {
        if (depth > CanonicalJson::MaximumDepth)
            throw Platform::InvalidOperationException("A JSON value cannot be written with more than 64 levels.");
    }

    void WriteInteger(std::int64_t value) {
        char digits[20];
        text.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
    }

    void WriteArray(const JsonValue::ArrayNode& array, int depth) {
        RequireDepth(depth);
        char before = '[';
        for (const auto& item : array.Items) {
            text += std::exchange(before, ',');
            Write(item, depth + 1);
        }
        if (array.Items.empty()) text += '[';
        text += ']';
    }

    void WriteObject(const JsonValue::ObjectNode& object, int depth) {
        RequireDepth(depth);
        char before = '{';
        const auto write = [&](const JsonMember& member) {
            text += std::exchange(before, ',');
            WriteString(member.Name.text.AsTextNode());
            text += ':';
            Write(member.Value, depth + 1);
        };
        if (object.Ordered) {
            std::ranges::for_each(object.Members, write);
        } else {
            std::vector<const JsonMember*> ordered;
            for (const auto& member : object.Members) ordered.push_back(&member);
            std::ranges::sort(ordered, Platform::OrdinalLess(), [](const auto* member) { return member->Name.Text(); });
            for (const auto* member : ordered) write(*member);
        }
        if (object.Members.empty()) text += '{';
        text += '}';
    }

    void WriteString(const JsonValue::TextNode& node) {
        text += '"';
        if (node.Plain) text += node.Text();
        else WriteEscaped(node.Text());
        text += '"';
    }

    void WriteEscaped(std::string_view rest) {
        constexpr std::string_view escaped = "\"\\\b\t\n\f\r", marks = "\"\\btnfr";
        while (!rest.empty()) {
            const auto character = Platform::TakeCodePoint(rest);
            const auto mark = character < 0x80 ? escaped.find(static_cast<char>(character)) : std::string_view::npos;
            if (mark != std::string_view::npos) {
                text += '\\';
                text += marks[mark];
            } else if (character < 0x20 || character == 0x85 || character == 0x2028 || character == 0x2029) {
                text += "\\u";
                for (int shift = 12; shift >= 0; shift -= 4) text += "0123456789abcdef"[character >> shift & 15];
            } else {
                Platform::AppendCodePoint(text, character);
            }
        }
    }

    std::string& text;
};

JsonValue CanonicalJson::Parse(std::string_view json, int maximumDepth) {
    return JsonReader(json, maximumDepth).ReadRoot();
}

JsonValue CanonicalJson::ParseObject(std::string_view json, std::string_view parameterName,
    std::string_view description, int maximumDepth) {
    const std::string parameter(parameterName), subject(description);
    if (Platform::IsBlank(json)) throw Platform::ArgumentException(subject + " must be a JSON object.", parameter);
    JsonValue root;
    try {
        root = Parse(json, maximumDepth);
    } catch (const Platform::JsonException&) {
        throw Platform::ArgumentException(subject + " must be valid JSON.", parameter, std::current_exception());
    }
    if (!root.IsObject()) throw Platform::ArgumentException(subject + " root must be an object.", parameter);
    return root;
}

std::string CanonicalJson::Serialize(const JsonValue& value) {
    std::string text;
    Append(text, value);
    return text;
}

void CanonicalJson::Canonicalize(JsonValue& value) {
    if (value.IsArray()) {
        std::ranges::for_each(value.OwnArray().Items, Canonicalize);
    } else if (value.IsObject()) {
        auto& object = value.OwnObject();
        if (!std::exchange(object.Ordered, true))
            std::ranges::sort(object.Members, Platform::OrdinalLess(), [](const auto& member) { return member.Name.Text(); });
        for (auto& member : object.Members) Canonicalize(member.Value);
    }
}

void CanonicalJson::Append(std::string& text, const JsonValue& value, int depth) {
    JsonWriter(text).Write(value, depth);
}

bool CanonicalJson::HasOnlyProperties(const JsonValue& value, std::span<const std::string_view> names) {
    if (!value.IsObject()) return false;
    const auto allowed = [&](const JsonMember& member) {
        return std::ranges::find(names, member.Name.Text()) != names.end();
    };
    return std::ranges::all_of(value.Members(), allowed) &&
        std::ranges::all_of(names, [&](std::string_view name) { return value.Find(name); });
}

}  // namespace Pelmora::Core::Application
