/*
 * Stores a set of enumeration members as bits of one 32-bit integer, so that subset and equality
 * tests need no loop. All and Names walk the list from EnumMembers instead. A bit that no listed
 * member has therefore counts in Count and in comparisons, but gets no name.
 */
#pragma once

#include <bit>
#include <cstdint>
#include <initializer_list>
#include <string>

#include "Platform.Base/EnumNames.h"

namespace Platform {

// A set of members of an enumeration whose values are 1, 2, 4 …
template <class E>
class EnumSet {
public:
    constexpr EnumSet() = default;
    constexpr EnumSet(std::initializer_list<E> members) {
        for (const E member : members) Add(member);
    }
    static constexpr EnumSet All() {
        EnumSet all;
        for (const auto& member : EnumMembers(E{})) all.Add(member.Value);
        return all;
    }

    constexpr void Add(E member) { bits |= static_cast<std::int32_t>(member); }
    // A member with the value 0 is never found, because adding it sets no bit.
    constexpr bool Has(E member) const { return (bits & static_cast<std::int32_t>(member)) != 0; }
    // Bits 5 contain bits 4, but not bits 6, since 5 & 6 is 4. An empty `others` gives true.
    constexpr bool HasAll(EnumSet others) const { return (bits & others.bits) == others.bits; }
    constexpr std::int32_t Count() const { return std::popcount(static_cast<std::uint32_t>(bits)); }
    constexpr std::int32_t Bits() const { return bits; }
    // The names of the members, such as "Cheese, Tomato", or "None".
    std::string Names() const {
        std::string names;
        for (const auto& member : EnumMembers(E{}))
            if (Has(member.Value)) names.append(names.empty() ? "" : ", ") += member.Name;
        return names.empty() ? "None" : names;
    }
    friend constexpr bool operator==(EnumSet, EnumSet) = default;

private:
    std::int32_t bits = 0;
};

}  // namespace Platform
