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

// Member names that lead from the payload's root through nested objects: {"trucks", "truck0", "progress"}. For the
// length of one call only.
class PayloadPath {
public:
    PayloadPath(std::initializer_list<std::string_view> names) : names(names.begin(), names.size()) {}

    std::span<const std::string_view> Names() const { return names; }
    std::string Join() const;

private:
    std::span<const std::string_view> names;
};

// The save's payload while one transaction works on it: each feature reads and changes its own root and leaves the
// others alone. Cheap to copy; members stand in ordinal order at every depth. A member's name, also within a path, has
// 1 to 128 characters, is not blank and holds no control character; any other fails with an ArgumentException.
class SaveGamePayloadDocument {
public:
    // Fails with an InvalidDataException when the text is no JSON object.
    static SaveGamePayloadDocument Parse(std::string_view payloadJson);
    static SaveGamePayloadDocument Empty() { return SaveGamePayloadDocument(JsonValue::Object()); }
    // The root must be an object in canonical order, as one that was built by setting members always is.
    explicit SaveGamePayloadDocument(JsonValue root);

    const JsonValue& Root() const { return root; }

    SaveGamePayloadNodeKind GetNodeKind(const PayloadPath& path) const;
    // Fails with an InvalidDataException when another value stands where an object may.
    void RequireObjectOrNone(const PayloadPath& path) const;
    // So far only tests use these four: the game reads from Root.
    bool ObjectHasOnlyProperties(const PayloadPath& objectPath, std::initializer_list<std::string_view> names) const;
    // In ordinal order; fails with an InvalidDataException when there is no object.
    std::vector<std::string> GetObjectPropertyNames(const PayloadPath& objectPath) const;
    std::optional<std::int64_t> TryGetInt64(const PayloadPath& objectPath, std::string_view propertyName) const;
    std::optional<std::string> TryGetString(const PayloadPath& objectPath, std::string_view propertyName) const;

    // Setting creates the objects that are missing on the path; another value in the way is an InvalidDataException.
    void SetInt64(const PayloadPath& objectPath, std::string_view propertyName, std::int64_t value);
    void SetString(const PayloadPath& objectPath, std::string_view propertyName, std::string_view value);

    // Whole nodes, for codecs that read or write many fields: one look-up instead of one per field.
    const JsonValue* Find(const PayloadPath& path) const;
    void Set(const PayloadPath& objectPath, std::string_view propertyName, JsonValue value);
    // The object at the path, to be changed in place.
    JsonValue& EditObject(const PayloadPath& objectPath);
    void RemoveRoot(std::string_view name) { root.Remove(name); }

    std::string ToCanonicalJson() const;

private:
    JsonValue root;
};

}  // namespace Pelmora::Core::Application
