#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "Platform.Base/Errors.h"

namespace Platform {

// One member of an enumeration and its name in data and texts. An enumeration lists its members beside its
// definition, in its own namespace:
//     constexpr auto EnumMembers(Fruit) { return std::array{EnumMember{Fruit::Apple, "Apple"}, ...}; }
template <class E>
struct EnumMember {
    E Value;
    std::string_view Name;
};

template <class E>
bool IsDefined(E value) {
    return std::ranges::any_of(EnumMembers(E{}), [&](const auto& member) { return member.Value == value; });
}

// Returns the value. Throws an ArgumentOutOfRangeException if it is no member: numbers read from files may be wrong.
template <class E>
E RequireDefined(E value, std::string_view parameter) {
    if (!IsDefined(value)) throw ArgumentOutOfRangeException(std::string(parameter));
    return value;
}

// The member's name, or the value as a number if it is no member.
template <class E>
std::string EnumName(E value) {
    for (const auto& member : EnumMembers(E{}))
        if (member.Value == value) return std::string(member.Name);
    return std::to_string(static_cast<std::underlying_type_t<E>>(value));
}

template <class E>
std::optional<E> FindEnum(std::string_view name) {
    for (const auto& member : EnumMembers(E{}))
        if (member.Name == name) return member.Value;
    return std::nullopt;
}

}  // namespace Platform
