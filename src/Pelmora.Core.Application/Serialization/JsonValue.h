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

namespace Pelmora::Core::Application {

enum class JsonKind : std::uint8_t { Null, Boolean, Integer, Decimal, String, Array, Object };

struct JsonMember;

// One value of a JSON text with everything below it.
//
// It is a plain value: copy it, pass it to another thread, change the copy. Copies share their content, and a change
// copies only the containers on the way to it, so two revisions of a large document cost little more than one.
class JsonValue {
public:
    JsonValue() noexcept = default;  // null
    JsonValue(std::same_as<bool> auto value) noexcept : tag(Tag::Boolean) { data.integer = value; }
    template <std::integral Number>
        requires(!std::same_as<Number, bool> && sizeof(Number) <= 8 && !std::same_as<Number, std::uint64_t>)
    JsonValue(Number value) noexcept : tag(Tag::Integer) { data.integer = value; }
    JsonValue(std::string_view text);
    JsonValue(const std::string& text) : JsonValue(std::string_view(text)) {}
    JsonValue(const char* text) : JsonValue(std::string_view(text)) {}

    static JsonValue Array(std::vector<JsonValue> items = {});
    static JsonValue Object(std::initializer_list<JsonMember> members = {});

    JsonValue(const JsonValue& other) noexcept : tag(other.tag), data(other.data) {
        if (IsShared()) data.node->owners.fetch_add(1, std::memory_order_relaxed);
    }
    JsonValue(JsonValue&& other) noexcept : tag(std::exchange(other.tag, Tag::Null)), data(other.data) {}
    JsonValue& operator=(JsonValue other) noexcept {
        std::swap(tag, other.tag);
        std::swap(data, other.data);
        return *this;
    }
    ~JsonValue() {
        if (IsShared()) Release();
    }

    // --- Reading. Nothing is converted: a value of another kind has no answer.
    JsonKind Kind() const noexcept;
    bool IsNull() const noexcept { return tag == Tag::Null; }
    bool IsObject() const noexcept { return tag == Tag::Object; }
    bool IsArray() const noexcept { return tag == Tag::Array; }
    std::optional<bool> AsBoolean() const noexcept;
    std::optional<std::int64_t> AsInteger() const noexcept;  // 5.0 is none, and so is what does not fit
    std::optional<double> AsNumber() const noexcept;         // an integer or a decimal
    std::optional<std::string_view> AsText() const noexcept; // lives as long as this content

    std::span<const JsonValue> Items() const noexcept;     // an array's, else none
    std::span<const JsonMember> Members() const noexcept;  // an object's in the order of the text, else none

    // An object's members by name; none where the value is no object.
    const JsonValue* Find(std::string_view name) const noexcept;
    std::optional<std::int64_t> ReadInteger(std::string_view name) const noexcept;
    std::optional<std::string_view> ReadText(std::string_view name) const noexcept;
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

    // From Big on, the content stands in a shared node.
    enum class Tag : std::uint8_t { Null, Boolean, Integer, Big, Decimal, String, Array, Object };
    struct Node {
        std::atomic<std::uint32_t> owners = 1;
    };
    struct TextNode;
    struct ArrayNode;
    struct ObjectNode;

    JsonValue(Tag tag, Node* node) noexcept : tag(tag) { data.node = node; }
    static JsonValue Text(Tag tag, std::string_view text, bool plain);
    bool IsShared() const noexcept { return tag >= Tag::Big; }
    void Release() noexcept;
    const TextNode& AsTextNode() const noexcept;
    const ArrayNode& AsArrayNode() const noexcept;
    const ObjectNode& AsObjectNode() const noexcept;
    ArrayNode& OwnArray();
    ObjectNode& OwnObject();

    Tag tag = Tag::Null;
    union {
        std::int64_t integer;
        Node* node;
    } data{};
};

// A member's name: a JSON string that always is one.
class JsonName {
public:
    JsonName(std::string_view name) : text(name) {}
    JsonName(const std::string& name) : text(name) {}
    JsonName(const char* name) : text(name) {}

    std::string_view Text() const noexcept { return *text.AsText(); }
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
