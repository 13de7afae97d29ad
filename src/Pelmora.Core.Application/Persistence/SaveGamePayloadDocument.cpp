/*
 * Finds, compares and edits values in the JSON tree of a payload by paths of member names.
 * Functions that take a path check its names first, so a bad name throws before the tree changes.
 * Reads go through Find, which returns null for a missing step, while writes go through
 * EditObject, which creates missing objects on the way. Parse brings the tree into canonical form
 * before a document holds it.
 */
#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

constexpr std::size_t MaximumNameLength = 128;

void RequireName(std::string_view name, const char* parameter) {
    // Bytes of non-ASCII characters fail this test whether char is signed or not, so such names,
    // like names with spaces, go through the slower checks below.
    const auto isOrdinary = [](char c) { return c > ' ' && c < 0x7F; };
    // Almost all names pass this fast check.
    if (!name.empty() && name.size() <= MaximumNameLength && std::ranges::all_of(name, isOrdinary)) return;
    // The limit counts UTF-16 units, not bytes: a name of 100 two-byte letters has 200 bytes and
    // fails the fast check, but passes here.
    if (Platform::IsBlank(name) || Platform::Utf16Length(name) > MaximumNameLength)
        throw Platform::ArgumentException(
            "A non-empty JSON property name of at most 128 characters is required.", parameter);
    if (Platform::HasControl(name))
        throw Platform::ArgumentException("JSON property names cannot contain control characters.", parameter);
}

void RequirePath(const PayloadPath& path) {
    for (const auto name : path.Names()) RequireName(name, "path");
}

[[noreturn]] void FailNoObject(const PayloadPath& path) {
    throw Platform::InvalidDataException("SaveGame payload path '" + path.Join() + "' must be an object.");
}

}  // namespace

std::string PayloadPath::Join() const {
    // {"trucks", "truck0"} becomes "trucks.truck0". Dots within names are not escaped, so the
    // result suits messages but cannot be split back reliably.
    return Platform::Join(std::vector<std::string>(names.begin(), names.end()), ".");
}

SaveGamePayloadDocument SaveGamePayloadDocument::Parse(std::string_view payloadJson) {
    try {
        auto root = CanonicalJson::ParseObject(payloadJson, "payloadJson", "SaveGame payload");
        CanonicalJson::Canonicalize(root);
        return SaveGamePayloadDocument(std::move(root));
    } catch (const Platform::ArgumentException&) {
        // Callers see one exception type for unusable payload text, with the parser's exception
        // kept as its cause.
        throw Platform::InvalidDataException("SaveGame payload is not a valid JSON object.", std::current_exception());
    }
}

SaveGamePayloadDocument::SaveGamePayloadDocument(JsonValue value) : root(std::move(value)) {
    // Checks only the kind of the root. The order of its members is left to the caller.
    if (!root.IsObject()) throw Platform::InvalidDataException("SaveGame payload is not a valid JSON object.");
}

bool SaveGamePayloadDocument::HasEqualRoots(
    const SaveGamePayloadDocument& other, std::span<const std::string_view> names) const {
    return std::ranges::all_of(names, [&](std::string_view name) {
        const auto *left = root.Find(name), *right = other.root.Find(name);
        // With at least one pointer null, they are equal only if both members are missing.
        if (!left || !right) return left == right;
        return *left == *right;
    });
}

const JsonValue* SaveGamePayloadDocument::Find(const PayloadPath& path) const {
    RequirePath(path);
    // An empty path skips the loop and returns the root itself.
    const JsonValue* value = &root;
    for (const auto name : path.Names()) {
        value = value->Find(name);
        if (!value) return nullptr;
    }
    return value;
}

SaveGamePayloadNodeKind SaveGamePayloadDocument::GetNodeKind(const PayloadPath& path) const {
    const auto* value = Find(path);
    if (!value) return SaveGamePayloadNodeKind::Missing;
    return value->IsObject() ? SaveGamePayloadNodeKind::Object : SaveGamePayloadNodeKind::Other;
}

bool SaveGamePayloadDocument::ObjectHasOnlyProperties(
    const PayloadPath& objectPath, std::initializer_list<std::string_view> names) const {
    const auto* object = Find(objectPath);
    return object && CanonicalJson::HasOnlyProperties(*object, names);
}

void SaveGamePayloadDocument::RequireObjectOrNone(const PayloadPath& path) const {
    // A missing value passes, because EditObject can still create an object there.
    if (GetNodeKind(path) == SaveGamePayloadNodeKind::Other) FailNoObject(path);
}

std::vector<std::string> SaveGamePayloadDocument::GetObjectPropertyNames(const PayloadPath& objectPath) const {
    const auto* object = Find(objectPath);
    if (!object || !object->IsObject()) FailNoObject(objectPath);
    std::vector<std::string> names;
    // Copies the names, so the list stays valid when the document changes. Their order is that of
    // the stored members.
    for (const auto& member : object->Members()) names.emplace_back(member.Name);
    return names;
}

std::optional<std::int64_t> SaveGamePayloadDocument::TryGetInt64(
    const PayloadPath& objectPath, std::string_view propertyName) const {
    RequireName(propertyName, "propertyName");
    const auto* object = Find(objectPath);
    // A missing object yields no value, whereas GetObjectPropertyNames throws for it.
    return object ? object->ReadInteger(propertyName) : std::nullopt;
}

std::optional<std::string> SaveGamePayloadDocument::TryGetString(
    const PayloadPath& objectPath, std::string_view propertyName) const {
    RequireName(propertyName, "propertyName");
    const auto* object = Find(objectPath);
    const auto text = object ? object->ReadText(propertyName) : std::nullopt;
    return text ? std::optional<std::string>(*text) : std::nullopt;
}

JsonValue& SaveGamePayloadDocument::EditObject(const PayloadPath& objectPath) {
    RequirePath(objectPath);
    JsonValue* object = &root;
    // A conflict throws before anything is created: once a step has added an empty object, the
    // later steps are missing too and cannot conflict. An empty path returns the root.
    for (const auto name : objectPath.Names()) {
        if (!object->Find(name)) object->Set(name, JsonValue::Object());
        object = &object->Member(name);
        if (!object->IsObject())
            throw Platform::InvalidDataException(
                "SaveGame payload path '" + objectPath.Join() + "' conflicts with a non-object value.");
    }
    return *object;
}

void SaveGamePayloadDocument::Set(const PayloadPath& objectPath, std::string_view propertyName, JsonValue value) {
    RequirePath(objectPath);
    // Checked before EditObject runs, because a bad property name would otherwise leave new empty
    // objects on the path.
    RequireName(propertyName, "propertyName");
    EditObject(objectPath).Set(propertyName, std::move(value));
}

void SaveGamePayloadDocument::SetInt64(
    const PayloadPath& objectPath, std::string_view propertyName, std::int64_t value) {
    Set(objectPath, propertyName, value);
}

void SaveGamePayloadDocument::SetString(
    const PayloadPath& objectPath, std::string_view propertyName, std::string_view value) {
    Set(objectPath, propertyName, value);
}

std::string SaveGamePayloadDocument::ToCanonicalJson() const {
    return CanonicalJson::Serialize(root);
}

}  // namespace Pelmora::Core::Application
