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

// A JSON value with all values inside it.
//
// Copies are independent and need little memory: they share all parts that were not changed. Each thread may use
// its own copy.
class JsonValue {
public:
    JsonValue() noexcept = default;  // null
    JsonValue(std::same_as<bool> auto value) noexcept : content(value ? True : False) {}
    template <std::integral Number>
        requires(!std::same_as<Number, bool> && sizeof(Number) <= 8 && !std::same_as<Number, std::uint64_t>)
    JsonValue(Number value)
        : content(static_cast<std::uint64_t>(value) << TagBits | static_cast<std::uint64_t>(Tag::Integer)) {
        if (AsSmallInteger() != static_cast<std::int64_t>(value)) *this = Digits(std::to_string(value));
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

    // --- Reading. These functions return none if the value has another type.
    bool IsNull() const noexcept { return content == Null; }
    bool IsObject() const noexcept { return GetTag() == Tag::Object; }
    bool IsArray() const noexcept { return GetTag() == Tag::Array; }
    std::optional<bool> AsBoolean() const noexcept;
    std::optional<std::int64_t> AsInteger() const noexcept;  // none for 5.0 or more than 64 bits
    std::optional<double> AsNumber() const noexcept;  // an integer or a decimal
    std::optional<std::string_view> AsText() const noexcept;  // valid as long as this value
    std::optional<Platform::SharedText> AsSharedText() const;

    // Returns the items of an array; empty for other values.
    std::span<const JsonValue> Items() const noexcept;
    // Returns the members of an object; empty for other values.
    std::span<const JsonMember> Members() const noexcept;

    // Returns the member with this name; null if it is missing or this value is not an object.
    const JsonValue* Find(std::string_view name) const noexcept;
    std::optional<std::int64_t> ReadInteger(std::string_view name) const noexcept;
    std::optional<std::string_view> ReadText(std::string_view name) const noexcept;
    std::optional<Platform::SharedText> ReadSharedText(std::string_view name) const;
    std::optional<bool> ReadBoolean(std::string_view name) const noexcept;
    const JsonValue* FindObject(std::string_view name) const noexcept;
    const JsonValue* FindArray(std::string_view name) const noexcept;

    // Whether both contain the same data. The order of members does not matter. 1 and 1.0 are different.
    friend bool operator==(const JsonValue& a, const JsonValue& b) noexcept;

    // --- Changing. Set, Remove and Member throw if this is not an object, Add and Item if it is not an array.
    void Set(std::string_view name, JsonValue value);
    bool Remove(std::string_view name);
    void Add(JsonValue item);
    // Returns the member, which the caller may change. Adds it as null if it is missing.
    JsonValue& Member(std::string_view name);
    JsonValue& Item(std::size_t index);

private:
    friend class CanonicalJson;
    friend class JsonReader;
    friend class JsonWriter;

    // The lowest 3 bits of `content` are this tag. The other bits are the value itself for Word (null, false or true)
    // and Integer, else the address of a node with the value. Digits is for decimals and integers of more than 61 bits.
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
    // Whether the value is stored in a node, which several JsonValues can share. An empty text has no node.
    bool IsShared() const noexcept { return GetTag() >= Tag::Digits && AsNode(); }
    std::int64_t AsSmallInteger() const noexcept { return static_cast<std::int64_t>(content) >> TagBits; }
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
