#pragma once

#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Platform.Base/Errors.h"

// The content of arrays and objects, which copies of a JsonValue share. Only the other JSON classes use this file.
namespace Pelmora::Core::Application {

// Whether a character is ASCII and needs no escape in a JSON string.
constexpr bool IsPlainCharacter(char c) noexcept {
    return static_cast<signed char>(c) >= 0x20 && c != '"' && c != '\\';
}

struct JsonValue::ArrayNode final : Node {
    explicit ArrayNode(std::vector<JsonValue> items) : Items(std::move(items)) {}

    std::vector<JsonValue> Items;
};

struct JsonValue::ObjectNode final : Node {
    explicit ObjectNode(std::vector<JsonMember> members = {}, bool ordered = true)
        : Members(std::move(members)), Ordered(ordered) {}

    std::vector<JsonMember> Members;
    bool Ordered;  // whether the members are sorted

    std::size_t LowerBound(std::string_view name) const noexcept;
    std::optional<std::size_t> Find(std::string_view name) const noexcept;
};

}  // namespace Pelmora::Core::Application
