#pragma once

#include <cstdint>
#include <string_view>

// Some players cook before anybody has ordered, others wait.
namespace Pelmora::Research::PreproductionStrategy {

inline constexpr std::string_view Version = "visible-preproduction.v1";
inline constexpr std::int32_t DefaultAdoptionPermille = 900;

// Whether this one does, with such a chance in a thousand. A seed always gets the same answer.
bool Adopts(std::uint64_t seed, std::int32_t adoptionPermille);

}  // namespace Pelmora::Research::PreproductionStrategy
