/*
 * Implements a JSON value that fits in one 64-bit word: small values sit in the word itself,
 * larger ones in nodes that copies share by counting owners. Reading functions check the tag, then
 * look into the word or the node, and answer with none, null or an empty span when the type does
 * not match. Changing functions first call OwnArray or OwnObject, which replace a node that has
 * other owners by a copy, so a change never reaches those owners. The named lookups and the object
 * changes rely on ObjectNode::Find.
 */
#include "Pelmora.Core.Application/Serialization/JsonValue.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "Pelmora.Core.Application/Serialization/JsonNodes.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::CompareOrdinal;

namespace {

// Up to this number of members, a linear search is faster than a binary one.
constexpr std::size_t ShortObject = 16;

}  // namespace

JsonValue JsonValue::Array(std::vector<JsonValue> items) {
    return {Tag::Array, new ArrayNode(std::move(items))};
}

JsonValue JsonValue::Object(std::initializer_list<JsonMember> members) {
    JsonValue object{Tag::Object, new ObjectNode};
    // Set replaces a member that is already there, so of two members with the same name the later
    // value wins: {{"a", 1}, {"a", 2}} gives a = 2.
    for (const auto& member : members) object.Set(member.Name, member.Value);
    return object;
}

// Gives up this value's share of its node. It must be called only if IsShared is true, so Word and
// Integer do not occur here and a tag below Array means Digits or String.
void JsonValue::Release() noexcept {
    auto* node = AsNode();
    const bool isText = GetTag() < Tag::Array;
    if (isText) {
        Platform::SharedText::Attach(node);  // returns a SharedText, whose destructor releases the node
        return;
    }
    // The last owner must see everything that other threads did with the node before they let go
    // of it, hence acq_rel. Deleting the node also destroys the values inside it, which release
    // their own nodes in turn.
    const bool isLastOwner = node->Owners.fetch_sub(1, std::memory_order_acq_rel) == 1;
    if (!isLastOwner) return;
    // The node must be deleted as its real type, or the wrong destructor would run on its
    // contents.
    if (IsObject()) delete static_cast<ObjectNode*>(node);
    else delete static_cast<ArrayNode*>(node);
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
    if (GetTag() == Tag::Integer) return AsSmallInteger();
    // The word has 61 bits for an integer, so 2^60 is already stored as Digits: shifted left by 3
    // and back, it would become -2^60.
    if (GetTag() == Tag::Digits) return Platform::ParseInteger<std::int64_t>(Platform::SharedText::ViewOf(AsNode()));
    return std::nullopt;
}

std::optional<double> JsonValue::AsNumber() const noexcept {
    // Integers of up to 64 bits are converted from their exact value. Only decimals and longer
    // integers go on to from_chars.
    if (const auto integer = AsInteger()) return static_cast<double>(*integer);
    if (GetTag() != Tag::Digits) return std::nullopt;
    const auto digits = Platform::SharedText::ViewOf(AsNode());
    double number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

std::optional<std::string_view> JsonValue::AsText() const noexcept {
    if (GetTag() != Tag::String) return std::nullopt;
    return Platform::SharedText::ViewOf(AsNode());
}

std::optional<Platform::SharedText> JsonValue::AsSharedText() const {
    if (GetTag() != Tag::String) return std::nullopt;
    // Attach takes over one share without adding it, so the share must be added first. Otherwise
    // the returned text and this value would both release the same one. An empty text has no node
    // to hold.
    if (IsShared()) AsNode()->Hold();
    return Platform::SharedText::Attach(AsNode());
}

std::span<const JsonValue> JsonValue::Items() const noexcept {
    if (GetTag() != Tag::Array) return {};
    return AsArrayNode().Items;
}

std::span<const JsonMember> JsonValue::Members() const noexcept {
    if (GetTag() != Tag::Object) return {};
    return AsObjectNode().Members;
}

// The pointer leads into the object's member list, so it must not be used after members were added
// or removed or the object was destroyed.
const JsonValue* JsonValue::Find(std::string_view name) const noexcept {
    if (GetTag() != Tag::Object) return nullptr;
    const auto at = AsObjectNode().Find(name);
    return at ? &AsObjectNode().Members[*at].Value : nullptr;
}

// A missing member and a member of another type both give none. Callers that must tell them apart
// need Find.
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
    // Equal texts have the same address, because SharedText stores each text only once.
    if (a.content == b.content) return true;
    if (a.IsArray() && b.IsArray()) return std::ranges::equal(a.Items(), b.Items());
    // Two different words that are not both arrays or both objects are unequal. This covers 1 and
    // 1.0, which are an Integer and a Digits.
    if (!a.IsObject() || !b.IsObject()) return false;

    const auto left = a.Members(), right = b.Members();
    if (left.size() != right.size()) return false;
    for (std::size_t i = 0; i < left.size(); ++i) {
        const auto& name = left[i].Name;
        // Objects with the same order match position by position without a search. For {a, b} and
        // {b, a}, the names at position 0 differ, so Find looks for "a". Since the sizes are
        // equal, finding every left name is enough as long as no name occurs twice.
        const auto* other = right[i].Name == name ? &right[i].Value : b.Find(name);
        if (!other || !(left[i].Value == *other)) return false;
    }
    return true;
}

JsonValue::ArrayNode& JsonValue::OwnArray() {
    if (GetTag() != Tag::Array) throw Platform::InvalidOperationException("The JSON value is not an array.");
    // Copies one level only: the items of the new node still share their own nodes with the old
    // one. They are copied later if they are changed themselves.
    if (AsNode()->Owners.load(std::memory_order_acquire) != 1) *this = Array(AsArrayNode().Items);
    return *static_cast<ArrayNode*>(AsNode());
}

JsonValue::ObjectNode& JsonValue::OwnObject() {
    if (GetTag() != Tag::Object) throw Platform::InvalidOperationException("The JSON value is not an object.");
    // The copy must keep Ordered, because Find and Member choose between binary search and linear
    // search or appending by it.
    if (AsNode()->Owners.load(std::memory_order_acquire) != 1)
        *this = JsonValue(Tag::Object, new ObjectNode(AsObjectNode().Members, AsObjectNode().Ordered));
    return *static_cast<ObjectNode*>(AsNode());
}

// The reference points into this object's node. Use it before the object is copied or gets or
// loses a member: a later copy would share the node and see the change, and an insertion may move
// the members.
JsonValue& JsonValue::Member(std::string_view name) {
    auto& object = OwnObject();
    if (const auto at = object.Find(name)) return object.Members[*at].Value;
    // If the object's members are sorted by name, they stay sorted. If not, the new member becomes the last one.
    const auto position = object.Ordered ? object.LowerBound(name) : object.Members.size();
    return object.Members.insert(object.Members.begin() + static_cast<std::ptrdiff_t>(position), {name, {}})->Value;
}

// An object can be set as a member of itself. The parameter is then a second owner of the node, so
// Member copies the node first and no cycle arises.
void JsonValue::Set(std::string_view name, JsonValue value) {
    Member(name) = std::move(value);
}

bool JsonValue::Remove(std::string_view name) {
    // The position must be searched after this call, in the node that is changed. A shared node is
    // copied even if the name turns out to be missing.
    auto& object = OwnObject();
    const auto at = object.Find(name);
    if (at) object.Members.erase(object.Members.begin() + static_cast<std::ptrdiff_t>(*at));
    return at.has_value();
}

void JsonValue::Add(JsonValue item) {
    OwnArray().Items.push_back(std::move(item));
}

JsonValue& JsonValue::Item(std::size_t index) {
    // An index beyond the end throws std::out_of_range.
    return OwnArray().Items.at(index);
}

// Returns the position of the first member whose name is not less than this one, or the number of
// members if there is none. For "b" in {a, c} that is 1. The members must be sorted by
// CompareOrdinal.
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
        while (at < Members.size() && Members[at].Name != name) ++at;
    // LowerBound also returns a position when the name is missing, so the name there must be
    // compared. The size is checked first because the position may be the end.
    if (at == Members.size() || Members[at].Name != name) return std::nullopt;
    return at;
}

}  // namespace Pelmora::Core::Application
