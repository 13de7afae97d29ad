#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Application {

// Reads the fields of a stored record. Throws an InvalidDataException if a field is missing or has another type. Its
// message begins with the subject: "Travel kind must be an integer."
class StoredFields {
public:
    StoredFields(const JsonValue& object, std::string_view subject) : object(object), subject(subject) {}

    bool Has(std::string_view name) const { return object.Find(name); }
    // Whether the record has exactly these fields. No name may occur twice in the list.
    bool AreExactly(std::span<const std::string_view> names) const {
        return object.IsObject() && object.Members().size() == names.size() &&
            std::ranges::all_of(names, [&](std::string_view name) { return Has(name); });
    }

    std::string Text(std::string_view name) const {
        if (const auto text = object.ReadText(name)) return std::string(*text);
        Fail(name, "a string");
    }
    // Returns a text without copying it.
    Platform::SharedText SharedText(std::string_view name) const {
        if (auto text = object.ReadSharedText(name)) return *std::move(text);
        Fail(name, "a string");
    }
    std::int64_t Integer(std::string_view name) const {
        if (const auto number = object.ReadInteger(name)) return *number;
        Fail(name, "an integer");
    }
    // Throws an OverflowException if the number needs more than 32 bits.
    std::int32_t Int32(std::string_view name) const { return Platform::CheckedCast<std::int32_t>(Integer(name)); }

private:
    [[noreturn]] void Fail(std::string_view name, const char* kind) const {
        throw Platform::InvalidDataException(std::string(subject) + " " + std::string(name) + " must be " + kind + ".");
    }

    const JsonValue& object;
    std::string_view subject;
};

// Returns the names without the last one, for records that may lack their last field.
inline std::span<const std::string_view> WithoutLast(std::span<const std::string_view> names) {
    return names.first(names.size() - 1);
}

}  // namespace Pelmora::Core::Application
