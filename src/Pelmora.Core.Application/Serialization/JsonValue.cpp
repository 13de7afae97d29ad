#include "Pelmora.Core.Application/Serialization/JsonValue.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <utility>

#include "Pelmora.Core.Application/Serialization/JsonNodes.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::CompareOrdinal;

namespace {

// Below this many members a walk is faster than halving.
constexpr std::size_t ShortObject = 16;
constexpr std::size_t LongestName = 128;

bool IsWellFormed(std::string_view text) {
    constexpr std::uint64_t nonAscii = 0x8080808080808080;
    for (std::uint64_t eight; !text.empty();) {
        if (text.size() >= sizeof eight) {
            std::memcpy(&eight, text.data(), sizeof eight);
            if (!(eight & nonAscii)) {
                text.remove_prefix(sizeof eight);
                continue;
            }
        }
        const auto before = text;
        constexpr std::string_view replacement = "\uFFFD";
        if (Platform::TakeCodePoint(text) == 0xFFFD && !before.starts_with(replacement)) return false;
    }
    return true;
}

bool IsName(std::string_view text) {
    return text.size() <= LongestName && std::ranges::all_of(text, IsPlainCharacter) && IsWellFormed(text);
}

std::string Repair(std::string_view text) {
    std::string valid;
    valid.reserve(text.size());
    while (!text.empty()) Platform::AppendCodePoint(valid, Platform::TakeCodePoint(text));
    return valid;
}

}  // namespace

JsonValue::JsonValue(std::string_view text)
    : JsonValue(IsWellFormed(text) ? String(text, std::ranges::all_of(text, IsPlainCharacter))
                                   : String(Repair(text), false)) {}

JsonValue::JsonValue(const Platform::SharedText& text)
    : JsonValue(IsName(text) ? JsonValue(Tag::Name, Platform::SharedText(text).Detach()) : JsonValue(text.View())) {}

JsonValue JsonValue::String(std::string_view text, bool plain) {
    if (plain && text.size() <= LongestName) return {Tag::Name, Platform::SharedText(text).Detach()};
    return {Tag::String, TextNode::Create(text, plain)};
}

JsonValue JsonValue::Digits(std::string_view text) {
    return {Tag::Digits, TextNode::Create(text, true)};
}

std::uint64_t JsonValue::KeepLong(std::int64_t value) {
    JsonValue kept(Tag::Long, new LongNode(value));
    return std::exchange(kept.content, Null);
}

JsonValue JsonValue::Array(std::vector<JsonValue> items) {
    return {Tag::Array, new ArrayNode(std::move(items))};
}

JsonValue JsonValue::Object(std::initializer_list<JsonMember> members) {
    JsonValue object{Tag::Object, new ObjectNode};
    for (const auto& member : members) object.Set(member.Name, member.Value);
    return object;
}

void JsonValue::Release() noexcept {
    auto* node = AsNode();
    if (GetTag() == Tag::Name) return void(Platform::SharedText::Attach(node));
    if (node->Owners.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
    switch (GetTag()) {
        case Tag::Object: delete static_cast<ObjectNode*>(node); break;
        case Tag::Array: delete static_cast<ArrayNode*>(node); break;
        case Tag::Long: delete static_cast<LongNode*>(node); break;
        default: TextNode::Destroy(static_cast<TextNode*>(node));
    }
}

const JsonValue::TextNode& JsonValue::AsTextNode() const noexcept {
    return *static_cast<const TextNode*>(AsNode());
}
const JsonValue::ArrayNode& JsonValue::AsArrayNode() const noexcept {
    return *static_cast<const ArrayNode*>(AsNode());
}
const JsonValue::ObjectNode& JsonValue::AsObjectNode() const noexcept {
    return *static_cast<const ObjectNode*>(AsNode());
}

std::optional<bool> JsonValue::AsBoolean() const noexcept {
    if (content != True && content != False) return std::nullopt;
    return content == True;
}

std::optional<std::int64_t> JsonValue::AsInteger() const noexcept {
    if (GetTag() == Tag::Integer) return static_cast<std::int64_t>(content) >> TagBits;
    if (GetTag() == Tag::Long) return static_cast<const LongNode*>(AsNode())->Value;
    return std::nullopt;
}

std::optional<double> JsonValue::AsNumber() const noexcept {
    if (const auto integer = AsInteger()) return static_cast<double>(*integer);
    if (GetTag() != Tag::Digits) return std::nullopt;
    const auto digits = AsTextNode().Text();
    double number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

std::optional<std::string_view> JsonValue::AsText() const noexcept {
    if (GetTag() == Tag::Name) return Platform::SharedText::ViewOf(AsNode());
    if (GetTag() == Tag::String) return AsTextNode().Text();
    return std::nullopt;
}

std::optional<Platform::SharedText> JsonValue::AsSharedText() const {
    if (GetTag() == Tag::String) return AsTextNode().Text();
    if (GetTag() != Tag::Name) return std::nullopt;
    JsonValue copy(*this);
    auto* node = copy.AsNode();
    copy.content = Null;
    return Platform::SharedText::Attach(node);
}

std::span<const JsonValue> JsonValue::Items() const noexcept {
    if (GetTag() != Tag::Array) return {};
    return AsArrayNode().Items;
}

std::span<const JsonMember> JsonValue::Members() const noexcept {
    if (GetTag() != Tag::Object) return {};
    return AsObjectNode().Members;
}

const JsonValue* JsonValue::Find(std::string_view name) const noexcept {
    if (GetTag() != Tag::Object) return nullptr;
    const auto at = AsObjectNode().Find(name);
    return at ? &AsObjectNode().Members[*at].Value : nullptr;
}

std::optional<std::int64_t> JsonValue::ReadInteger(std::string_view name) const noexcept {
    const auto* value = Find(name);
    return value ? value->AsInteger() : std::nullopt;
}

std::optional<std::string_view> JsonValue::ReadText(std::string_view name) const noexcept {
    const auto* value = Find(name);
    return value ? value->AsText() : std::nullopt;
}

std::optional<Platform::SharedText> JsonValue::ReadSharedText(std::string_view name) const {
    const auto* value = Find(name);
    return value ? value->AsSharedText() : std::nullopt;
}

std::optional<bool> JsonValue::ReadBoolean(std::string_view name) const noexcept {
    const auto* value = Find(name);
    return value ? value->AsBoolean() : std::nullopt;
}

const JsonValue* JsonValue::FindObject(std::string_view name) const noexcept {
    const auto* value = Find(name);
    return value && value->IsObject() ? value : nullptr;
}

const JsonValue* JsonValue::FindArray(std::string_view name) const noexcept {
    const auto* value = Find(name);
    return value && value->IsArray() ? value : nullptr;
}

bool operator==(const JsonValue& a, const JsonValue& b) noexcept {
    using Tag = JsonValue::Tag;
    if (a.content == b.content) return true;
    const auto tag = a.GetTag();
    if (tag != b.GetTag() || !a.IsShared() || tag == Tag::Name) return false;
    if (tag == Tag::Long) return a.AsInteger() == b.AsInteger();
    if (tag == Tag::Array) return std::ranges::equal(a.Items(), b.Items());
    if (tag != Tag::Object) return a.AsTextNode().Text() == b.AsTextNode().Text();

    const auto left = a.Members(), right = b.Members();
    if (left.size() != right.size()) return false;
    for (std::size_t i = 0; i < left.size(); ++i) {
        const std::string_view name = left[i].Name;
        const auto* other = right[i].Name.Text() == name ? &right[i].Value : b.Find(name);
        if (!other || !(left[i].Value == *other)) return false;
    }
    return true;
}

JsonValue::ArrayNode& JsonValue::OwnArray() {
    if (GetTag() != Tag::Array) throw Platform::InvalidOperationException("The JSON value is not an array.");
    if (AsNode()->Owners.load(std::memory_order_acquire) != 1) *this = Array(AsArrayNode().Items);
    return *static_cast<ArrayNode*>(AsNode());
}

JsonValue::ObjectNode& JsonValue::OwnObject() {
    if (GetTag() != Tag::Object) throw Platform::InvalidOperationException("The JSON value is not an object.");
    if (AsNode()->Owners.load(std::memory_order_acquire) != 1)
        *this = JsonValue(Tag::Object, new ObjectNode(AsObjectNode().Members, AsObjectNode().Ordered));
    return *static_cast<ObjectNode*>(AsNode());
}

JsonValue& JsonValue::Member(std::string_view name) {
    auto& object = OwnObject();
    if (const auto at = object.Find(name)) return object.Members[*at].Value;
    // Canonical order stays canonical; otherwise the new member comes last.
    const auto place = object.Ordered ? object.LowerBound(name) : object.Members.size();
    return object.Members.insert(object.Members.begin() + static_cast<std::ptrdiff_t>(place), {name, {}})->Value;
}

void JsonValue::Set(std::string_view name, JsonValue value) {
    Member(name) = std::move(value);
}

bool JsonValue::Remove(std::string_view name) {
    auto& object = OwnObject();
    const auto at = object.Find(name);
    if (at) object.Members.erase(object.Members.begin() + static_cast<std::ptrdiff_t>(*at));
    return at.has_value();
}

void JsonValue::Add(JsonValue item) {
    OwnArray().Items.push_back(std::move(item));
}

JsonValue& JsonValue::Item(std::size_t index) {
    return OwnArray().Items.at(index);
}

std::size_t JsonValue::ObjectNode::LowerBound(std::string_view name) const noexcept {
    const auto less = [](const JsonMember& member, std::string_view key) {
        return CompareOrdinal(member.Name, key) < 0;
    };
    return static_cast<std::size_t>(std::lower_bound(Members.begin(), Members.end(), name, less) - Members.begin());
}

std::optional<std::size_t> JsonValue::ObjectNode::Find(std::string_view name) const noexcept {
    std::size_t at = 0;
    if (Ordered && Members.size() > ShortObject) at = LowerBound(name);
    else
        while (at < Members.size() && Members[at].Name.Text() != name) ++at;
    if (at == Members.size() || Members[at].Name.Text() != name) return std::nullopt;
    return at;
}

}  // namespace Pelmora::Core::Application
