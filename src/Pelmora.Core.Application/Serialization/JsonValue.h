#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Platform.Base/SharedText.h"

namespace Pelmora::Core::Application {

struct JsonMember;

// One value of a JSON text with everything below it.
//
// It is a plain value: copy it, pass it to another thread, change the copy. Copies share their content, and a change
// copies only the containers on the way to it, so two revisions of a large document cost little more than one.
class JsonValue {
public:
    JsonValue() noexcept = default;  // null
    JsonValue(std::same_as<bool> auto value) noexcept : content(value ? True : False) {}
    template <std::integral Number>
        requires(!std::same_as<Number, bool> && sizeof(Number) <= 8 && !std::same_as<Number, std::uint64_t>)
    JsonValue(Number value)
        : content(static_cast<std::uint64_t>(value) << TagBits | static_cast<std::uint64_t>(Tag::Integer)) {
        if (AsShort() != static_cast<std::int64_t>(value)) *this = Digits(std::to_string(value));
    }
    JsonValue(Platform::SharedText text) noexcept : JsonValue(Tag::String, text.Detach()) {}
    JsonValue(std::string_view text) : JsonValue(Platform::SharedText(text)) {}
    JsonValue(const std::string& text) : JsonValue(std::string_view(text)) {}
    JsonValue(const char* text) : JsonValue(std::string_view(text)) {}

    static JsonValue Array(std::vector<JsonValue> items = {});
    static JsonValue Object(std::initializer_list<JsonMember> members = {});

    JsonValue(const JsonValue& other) noexcept : content(other.content) {
        if (IsShared()) AsNode()->Hold();
    }
    JsonValue(JsonValue&& other) noexcept : content(std::exchange(other.content, Null)) {}
    JsonValue& operator=(JsonValue other) noexcept {
        std::swap(content, other.content);
        return *this;
    }
    ~JsonValue() {
        if (IsShared()) Release();
    }

    // --- Reading. Nothing is converted: a value of another kind has no answer.
    bool IsNull() const noexcept { return content == Null; }
    bool IsObject() const noexcept { return GetTag() == Tag::Object; }
    bool IsArray() const noexcept { return GetTag() == Tag::Array; }
    std::optional<bool> AsBoolean() const noexcept;
    std::optional<std::int64_t> AsInteger() const noexcept;  // 5.0 is none, and so is what does not fit
    std::optional<double> AsNumber() const noexcept;         // an integer or a decimal
    std::optional<std::string_view> AsText() const noexcept; // lives as long as this content
    std::optional<Platform::SharedText> AsSharedText() const;

    std::span<const JsonValue> Items() const noexcept;     // an array's, else none
    std::span<const JsonMember> Members() const noexcept;  // an object's in the order of the text, else none

    // An object's members by name; none where the value is no object.
    const JsonValue* Find(std::string_view name) const noexcept;
    std::optional<std::int64_t> ReadInteger(std::string_view name) const noexcept;
    std::optional<std::string_view> ReadText(std::string_view name) const noexcept;
    std::optional<Platform::SharedText> ReadSharedText(std::string_view name) const;
    std::optional<bool> ReadBoolean(std::string_view name) const noexcept;
    const JsonValue* FindObject(std::string_view name) const noexcept;
    const JsonValue* FindArray(std::string_view name) const noexcept;

    // Equal data: members in any order, items in order, an integer never equal to a decimal. Shared content is equal
    // without a look at it.
    friend bool operator==(const JsonValue& a, const JsonValue& b) noexcept;

    // --- Changing. Only an object has members to set, only an array items to add.
    void Set(std::string_view name, JsonValue value);
    bool Remove(std::string_view name);
    void Add(JsonValue item);
    // The member or item itself, to be changed in place. A member that is missing is added as null.
    JsonValue& Member(std::string_view name);
    JsonValue& Item(std::size_t index);

private:
    friend class CanonicalJson;
    friend class JsonReader;
    friend class JsonWriter;

    // A save has hundreds of thousands of values, so each is one word. Its last bits are the tag. The others hold the
    // content, or from Digits on the address of a shared node with it; the empty text has none. Digits are those of a
    // decimal, or of an integer that is too long for the word.
    enum class Tag : std::uint8_t { Word, Integer, Digits, String, Array, Object };
    static constexpr int TagBits = 3;
    static constexpr std::uint64_t Null = 0, False = 1 << TagBits, True = 2 << TagBits;
    using Node = Platform::SharedNode;
    struct ArrayNode;
    struct ObjectNode;

    JsonValue(Tag tag, Node* node) noexcept
        : content(reinterpret_cast<std::uintptr_t>(node) | static_cast<std::uint64_t>(tag)) {}
    static JsonValue Digits(Platform::SharedText text) noexcept { return {Tag::Digits, text.Detach()}; }
    Tag GetTag() const noexcept { return static_cast<Tag>(content & ((1 << TagBits) - 1)); }
    Node* AsNode() const noexcept { return reinterpret_cast<Node*>(content >> TagBits << TagBits); }
    bool IsShared() const noexcept { return GetTag() >= Tag::Digits && AsNode(); }
    std::int64_t AsShort() const noexcept { return static_cast<std::int64_t>(content) >> TagBits; }
    void Release() noexcept;
    const ArrayNode& AsArrayNode() const noexcept;
    const ObjectNode& AsObjectNode() const noexcept;
    ArrayNode& OwnArray();
    ObjectNode& OwnObject();

    std::uint64_t content = Null;
};

struct JsonMember {
    Platform::SharedText Name;
    JsonValue Value;
};

}  // namespace Pelmora::Core::Application
