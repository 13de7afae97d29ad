#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "Platform.Base/Errors.h"

namespace Platform {

// A member of an enumeration and its name in data and texts. To use the functions below, list the members in the
// enumeration's namespace:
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

// Returns the value if it is a member of its enumeration, else throws an ArgumentOutOfRangeException.
template <class E>
E RequireDefined(E value, std::string_view parameter) {
    if (!IsDefined(value)) throw ArgumentOutOfRangeException(std::string(parameter));
    return value;
}

// The member's name, or a number such as "7" if the value is no member.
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
