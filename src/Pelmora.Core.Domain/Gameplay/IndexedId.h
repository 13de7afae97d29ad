#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Platform.Base/Text.h"

// Ids for equipment that a truck has more than once: "station-0", "tea-cup-2".
namespace Pelmora::Core::Domain::IndexedId {

inline std::string Make(std::string_view prefix, std::int32_t index) {
    return std::string(prefix) + std::to_string(index);
}

// Returns the number at the end of an id, such as 2 for "station-2"; none if the id is invalid or the number is not
// below `count`.
inline std::optional<std::int32_t> Parse(std::string_view id, std::string_view prefix, std::int32_t count) {
    if (!id.starts_with(prefix)) return std::nullopt;
    const auto digits = id.substr(prefix.size());
    const auto index = Platform::ParseInteger<std::int32_t>(digits);
    if (!index || *index < 0 || *index >= count || std::to_string(*index) != digits) return std::nullopt;
    return index;
}

}  // namespace Pelmora::Core::Domain::IndexedId
