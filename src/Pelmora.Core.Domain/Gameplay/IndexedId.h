#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Platform.Base/Text.h"

// Ids of equipment of which a truck has several: "station-0", "tea-cup-2".
namespace Pelmora::Core::Domain::IndexedId {

inline std::string Make(std::string_view prefix, std::int32_t index) {
    return std::string(prefix) + std::to_string(index);
}

// The number in an id below the count, written exactly as Make writes it ("station-01" is none).
inline std::optional<std::int32_t> Parse(std::string_view id, std::string_view prefix, std::int32_t count) {
    if (!id.starts_with(prefix)) return std::nullopt;
    const auto digits = id.substr(prefix.size());
    const auto index = Platform::ParseInteger<std::int32_t>(digits);
    if (!index || *index < 0 || *index >= count || std::to_string(*index) != digits) return std::nullopt;
    return index;
}

}  // namespace Pelmora::Core::Domain::IndexedId
