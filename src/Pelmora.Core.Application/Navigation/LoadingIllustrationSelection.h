#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Pelmora::Core::Application {

// The three pictures that a loading page shows: one customer and two different dishes, in any order.
namespace LoadingIllustrationSelection {

inline constexpr int CharacterCount = 6;
inline constexpr int FoodCount = 12;

// Equal seeds choose the same.
std::vector<std::string> Create(std::uint64_t seed);
// `nextIndex` draws a number from 0 up to, but not including, the given count.
std::vector<std::string> Create(const std::function<int(int)>& nextIndex);

}  // namespace LoadingIllustrationSelection

}  // namespace Pelmora::Core::Application
