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
    JsonValue(Number value) : content(IsShort(value) ? ToShort(value) : KeepLong(value)) {}
    JsonValue(std::string_view text);
    JsonValue(const std::string& text) : JsonValue(std::string_view(text)) {}
    JsonValue(const char* text) : JsonValue(std::string_view(text)) {}
    JsonValue(const Platform::SharedText& text);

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
    // content, or from Long on the address of a shared node with it.
    // Short strings are names and ids as a rule, which come again and again; the empty one has no node.
    enum class Tag : std::uint8_t { Word, Integer, Long, Digits, Name, String, Array, Object };
    static constexpr int TagBits = 3;
    static constexpr std::uint64_t Null = 0, False = 1 << TagBits, True = 2 << TagBits;
    using Node = Platform::SharedNode;
    struct LongNode;
    struct TextNode;
    struct ArrayNode;
    struct ObjectNode;

    JsonValue(Tag tag, Node* node) noexcept
        : content(reinterpret_cast<std::uintptr_t>(node) | static_cast<std::uint64_t>(tag)) {}
    static constexpr std::uint64_t ToShort(std::int64_t value) noexcept {
        return static_cast<std::uint64_t>(value) << TagBits | static_cast<std::uint64_t>(Tag::Integer);
    }
    static constexpr bool IsShort(std::int64_t value) noexcept {
        return static_cast<std::int64_t>(ToShort(value)) >> TagBits == value;
    }
    static std::uint64_t KeepLong(std::int64_t value);
    static JsonValue String(std::string_view text, bool plain);
    static JsonValue Digits(std::string_view text);
    Tag GetTag() const noexcept { return static_cast<Tag>(content & ((1 << TagBits) - 1)); }
    Node* AsNode() const noexcept { return reinterpret_cast<Node*>(content >> TagBits << TagBits); }
    bool IsShared() const noexcept { return GetTag() >= Tag::Long && AsNode(); }
    void Release() noexcept;
    const TextNode& AsTextNode() const noexcept;
    const ArrayNode& AsArrayNode() const noexcept;
    const ObjectNode& AsObjectNode() const noexcept;
    ArrayNode& OwnArray();
    ObjectNode& OwnObject();

    std::uint64_t content = Null;
};

// A member's name: a JSON string that always is one.
class JsonName {
public:
    JsonName(std::string_view name) : text(name) {}
    JsonName(const char* name) : text(name) {}

    std::string_view Text() const noexcept { return *text.AsText(); }
    Platform::SharedText SharedText() const { return *text.AsSharedText(); }
    operator std::string_view() const noexcept { return Text(); }

private:
    friend class JsonReader;
    friend class JsonWriter;
    explicit JsonName(JsonValue text) noexcept : text(std::move(text)) {}

    JsonValue text;
};

struct JsonMember {
    JsonName Name;
    JsonValue Value;
};

}  // namespace Pelmora::Core::Application
