#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

namespace Pelmora::Core::Application {

enum class SaveGamePayloadNodeKind { Missing = 0, Object = 1, Other = 2 };

// The path to a value in the payload, such as {"trucks", "truck0", "progress"}. Use it only as an argument: it does not
// own the names.
class PayloadPath {
public:
    PayloadPath(std::initializer_list<std::string_view> names) : names(names.begin(), names.size()) {}

    std::span<const std::string_view> Names() const { return names; }
    std::string Join() const;

private:
    std::span<const std::string_view> names;
};

// The payload of a save: a JSON object in which each feature changes only its own top-level member.
//
// Functions throw an ArgumentException if a name is blank, has control characters or is longer than 128 characters.
class SaveGamePayloadDocument {
public:
    // Throws an InvalidDataException if the text is not a JSON object.
    static SaveGamePayloadDocument Parse(std::string_view payloadJson);
    static SaveGamePayloadDocument Empty() { return SaveGamePayloadDocument(JsonValue::Object()); }
    // The root must be an object whose members are sorted; see CanonicalJson::Canonicalize.
    explicit SaveGamePayloadDocument(JsonValue root);

    const JsonValue& Root() const { return root; }
    // Whether these top-level members are the same in both documents. A member that both lack is the same, too.
    bool HasEqualRoots(const SaveGamePayloadDocument& other, std::span<const std::string_view> names) const;

    SaveGamePayloadNodeKind GetNodeKind(const PayloadPath& path) const;
    // Throws an InvalidDataException if the path leads to a value that is not an object.
    void RequireObjectOrNone(const PayloadPath& path) const;
    // So far only tests use this and the next three functions: the game reads from Root.
    bool ObjectHasOnlyProperties(const PayloadPath& objectPath, std::initializer_list<std::string_view> names) const;
    // Returns the names in ordinal order. Throws an InvalidDataException if there is no object at the path.
    std::vector<std::string> GetObjectPropertyNames(const PayloadPath& objectPath) const;
    std::optional<std::int64_t> TryGetInt64(const PayloadPath& objectPath, std::string_view propertyName) const;
    std::optional<std::string> TryGetString(const PayloadPath& objectPath, std::string_view propertyName) const;

    // Sets a member and creates missing objects on the path. Throws an InvalidDataException if the path contains a
    // value that is not an object.
    void SetInt64(const PayloadPath& objectPath, std::string_view propertyName, std::int64_t value);
    void SetString(const PayloadPath& objectPath, std::string_view propertyName, std::string_view value);

    // Returns the value at the path; null if there is none.
    const JsonValue* Find(const PayloadPath& path) const;
    void Set(const PayloadPath& objectPath, std::string_view propertyName, JsonValue value);
    // Returns the object at the path, which the caller may change. Creates it if it is missing.
    JsonValue& EditObject(const PayloadPath& objectPath);
    void RemoveRoot(std::string_view name) { root.Remove(name); }

    std::string ToCanonicalJson() const;

private:
    JsonValue root;
};

}  // namespace Pelmora::Core::Application
