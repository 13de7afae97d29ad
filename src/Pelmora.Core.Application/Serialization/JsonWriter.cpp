#include "Pelmora.Core.Application/Serialization/JsonWriter.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstring>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

// Shorter containers are written anew faster than their places are kept.
constexpr std::size_t LongContainer = 32;
constexpr std::size_t LongString = 4096;

std::size_t CommonLength(std::string_view a, std::string_view b) {
    const auto shorter = std::min(a.size(), b.size());
    std::size_t length = 0;
    for (constexpr std::size_t block = 4096; length + block <= shorter; length += block)
        if (std::memcmp(a.data() + length, b.data() + length, block)) break;
    while (length < shorter && a[length] == b[length]) ++length;
    return length;
}

// What stands for a character after a backslash, or 0 where it has no short escape.
constexpr char EscapeMark(char c) {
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

void JsonWriter::Write(const JsonValue& value, const JsonValue* old, int depth) {
    using Tag = JsonValue::Tag;
    if (value.GetTag() >= Tag::Array && depth > CanonicalJson::MaximumDepth)
        throw Platform::InvalidOperationException("A JSON value cannot be written with more than 64 levels.");
    if (old && old->GetTag() != value.GetTag()) old = nullptr;
    switch (value.GetTag()) {
        case Tag::Word: text += value.IsNull() ? "null" : *value.AsBoolean() ? "true" : "false"; break;
        case Tag::Integer:
        case Tag::Long: {
            char digits[20];
            text.append(digits, std::to_chars(digits, digits + sizeof digits, *value.AsInteger()).ptr);
            break;
        }
        case Tag::Digits: text += value.AsTextNode().Text(); break;
        case Tag::Name:
        case Tag::String: WriteString(value, old); break;
        case Tag::Array:
            text += '[';
            WriteParts(value.AsNode(), value.AsArrayNode().Items, old ? old->AsNode() : nullptr,
                old ? old->Items() : std::span<const JsonValue>(), depth);
            text += ']';
            break;
        case Tag::Object:
            text += '{';
            WriteObject(value.AsObjectNode(), old, depth);
            text += '}';
            break;
    }
}

void JsonWriter::WriteObject(const JsonValue::ObjectNode& object, const JsonValue* old, int depth) {
    if (object.Ordered) {
        if (old && !old->AsObjectNode().Ordered) old = nullptr;
        WriteParts(&object, object.Members, old ? &old->AsObjectNode() : nullptr,
            old ? old->Members() : std::span<const JsonMember>(), depth);
        return;
    }
    auto ordered = object.Members;
    std::ranges::sort(ordered, Platform::OrdinalLess(), [](const auto& member) { return member.Name.Text(); });
    WriteParts(nullptr, ordered, nullptr, {}, depth);
}

template <class Part>
void JsonWriter::WriteParts(const void* container, const std::vector<Part>& parts, const void* oldContainer,
    std::span<const Part> oldParts, int depth) {
    std::vector<std::size_t>* places = nullptr;
    if (layout && parts.size() >= LongContainer) {
        places = &layout->Places[container];
        places->clear();
        places->reserve(parts.size() + 1);
    }
    const std::size_t* oldPlaces = nullptr;
    if (oldParts.size() >= LongContainer)
        if (const auto found = previous->Places.find(oldContainer); found != previous->Places.end())
            oldPlaces = found->second.data();

    std::size_t next = 0, old = 0;
    while (next < parts.size()) {
        if (next) text += ',';
        while (old < oldParts.size() && Precedes(oldParts[old], parts[next])) ++old;  // was removed
        std::size_t run = 0;
        if (oldPlaces)
            while (next + run < parts.size() && old + run < oldParts.size() &&
                IsSame(parts[next + run], oldParts[old + run]))
                ++run;
        if (run) {
            const auto start = oldPlaces[old], end = oldPlaces[old + run] - 1;  // without the comma or bracket after it
            if (places)
                for (std::size_t i = 0; i < run; ++i) places->push_back(oldPlaces[old + i] - start + Position());
            text += previous->Text.substr(start, end - start);
            next += run;
            old += run;
        } else {
            if (places) places->push_back(Position());
            const bool changed = old < oldParts.size() && IsCounterpart(parts[next], oldParts[old]);
            WritePart(parts[next], changed ? &oldParts[old] : nullptr, depth + 1);
            ++next;
            old += changed;
        }
        Compare();
    }
    if (places) places->push_back(Position() + 1);
}

void JsonWriter::WritePart(const JsonMember& member, const JsonMember* old, int depth) {
    WriteString(member.Name.text);
    text += ':';
    Write(member.Value, old ? &old->Value : nullptr, depth);
}

bool JsonWriter::Precedes(const JsonMember& a, const JsonMember& b) {
    return Platform::CompareOrdinal(a.Name, b.Name) < 0;
}

void JsonWriter::WriteString(const JsonValue& value, const JsonValue* old) {
    text += '"';
    if (value.GetTag() == JsonValue::Tag::Name) {
        text.append(*value.AsText()) += '"';
        return;
    }
    const auto& node = value.AsTextNode();
    const auto start = Position();
    if (node.Plain) text += node.Text();
    else if (node.Length < LongString || !old) WriteEscaped(node.Text());
    else WriteEscaped(WriteCommonStart(node.Text(), *old));
    if (layout && node.Length >= LongString) layout->Places[&node] = {start, Position()};
    text += '"';
}

std::string_view JsonWriter::WriteCommonStart(std::string_view content, const JsonValue& old) {
    const auto places = previous->Places.find(old.AsNode());
    if (places == previous->Places.end()) return content;
    const auto before = old.AsTextNode().Text();
    auto common = CommonLength(content, before);
    const auto isInsideCharacter = [](std::string_view whole, std::size_t at) {
        return at < whole.size() && (static_cast<unsigned char>(whole[at]) & 0xC0) == 0x80;
    };
    while (common > 0 && (isInsideCharacter(content, common) || isInsideCharacter(before, common))) --common;
    if (before.size() - common > common) return content;
    // The old text is known up to its end: take back what its own rest needs there.
    std::string rest;
    JsonWriter(rest).WriteEscaped(before.substr(common));
    const auto start = places->second[0], end = places->second[1] - rest.size();
    text += previous->Text.substr(start, end - start);
    return content.substr(common);
}

void JsonWriter::Compare() {
    constexpr std::size_t block = 1 << 16;
    if (expected.empty() || text.size() < block) return;
    if (expected.substr(agreed, text.size()) == text) {
        agreed += text.size();
        text.clear();
    } else {
        text.insert(0, expected.substr(0, std::exchange(agreed, 0)));
        expected = {};
    }
}

void JsonWriter::WriteEscaped(std::string_view rest) {
    while (!rest.empty()) {
        // As a rule the text is JSON itself, with a quotation mark every few characters.
        std::array<char, 4096> part;
        auto* out = part.data();
        char mark = 0;
        do {
            if (mark) {
                *out++ = '\\';
                *out++ = mark;
                rest.remove_prefix(1);
            }
            CopyPlain(rest, out, part.end());
            mark = rest.empty() ? '\0' : EscapeMark(rest.front());
        } while (mark && part.end() - out >= 2);
        text.append(part.data(), out);
        Compare();
        if (mark || rest.empty() || IsPlainCharacter(rest.front())) continue;
        const auto character = Platform::TakeCodePoint(rest);
        if (character < 0x20 || character == 0x85 || character == 0x2028 || character == 0x2029) {
            text += "\\u";
            for (int shift = 12; shift >= 0; shift -= 4) text += "0123456789abcdef"[character >> shift & 15];
        } else {
            Platform::AppendCodePoint(text, character);
        }
    }
}

}  // namespace Pelmora::Core::Application
