#pragma once

#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "Pelmora.Core.Application/Serialization/JsonNodes.h"

namespace Pelmora::Core::Application {

// A value whose canonical text stands in a larger text, and where its long parts stand there. With it, the text of a
// changed copy is put together from long pieces of the old text.
struct JsonLayout {
    JsonValue Value;
    std::string_view Text;  // the larger text; whoever keeps the layout keeps it alive
    // Of each long container the beginning of every part, and one past its closing bracket. Of each long string, which
    // may well be a journal that only grows, its beginning and end between the quotation marks.
    std::unordered_map<const void*, std::vector<std::size_t>> Places;
};

// Writes canonical text.
class JsonWriter {
public:
    // Notes the places in `layout` and uses those of `previous`, where they are given.
    explicit JsonWriter(std::string& text, JsonLayout* layout = nullptr, const JsonLayout* previous = nullptr)
        : text(text), layout(layout), previous(previous) {}

    // For a text that most likely is there already: what agrees with the expected one is taken out of `text` again, so
    // that no second copy is made of it.
    JsonWriter(std::string& text, std::string_view expected, JsonLayout* layout = nullptr)
        : text(text), layout(layout), previous(nullptr), expected(expected) {}
    // How much of the expected text stands before `text`.
    std::size_t Agreed() const { return agreed; }

    void Write(const JsonValue& value, int depth) { Write(value, previous ? &previous->Value : nullptr, depth); }

private:
    // `old` is the previous layout's value in the same place, or none.
    void Write(const JsonValue& value, const JsonValue* old, int depth);
    void WriteObject(const JsonValue::ObjectNode& object, const JsonValue* old, int depth);
    // Parts are an array's items or an object's members.
    template <class Part>
    void WriteParts(const void* container, const std::vector<Part>& parts, const void* oldContainer,
        std::span<const Part> oldParts, int depth);
    void WritePart(const JsonValue& item, const JsonValue* old, int depth) { Write(item, old, depth); }
    void WritePart(const JsonMember& member, const JsonMember* old, int depth);
    void WriteString(const JsonValue& value, const JsonValue* old = nullptr);
    // Copies what a long string has in common with the old one and gives the rest.
    std::string_view WriteCommonStart(std::string_view content, const JsonValue& old);
    void WriteEscaped(std::string_view rest);
    std::size_t Position() const { return agreed + text.size(); }
    void Compare();

    static bool Precedes(const JsonValue&, const JsonValue&) { return false; }
    static bool Precedes(const JsonMember& a, const JsonMember& b);
    static bool IsCounterpart(const JsonValue&, const JsonValue&) { return true; }
    static bool IsCounterpart(const JsonMember& a, const JsonMember& b) { return a.Name.Text() == b.Name.Text(); }
    // Whether both are the same content, not only equal.
    static bool IsSame(const JsonValue& a, const JsonValue& b) { return a.content == b.content; }
    static bool IsSame(const JsonMember& a, const JsonMember& b) {
        return IsSame(a.Name.text, b.Name.text) && IsSame(a.Value, b.Value);
    }

    std::string& text;
    JsonLayout* layout;
    const JsonLayout* previous;
    std::string_view expected;
    std::size_t agreed = 0;
};

}  // namespace Pelmora::Core::Application
