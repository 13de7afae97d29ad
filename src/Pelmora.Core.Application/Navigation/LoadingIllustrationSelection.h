#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Pelmora::Core::Application {

// The three pictures that a loading page shows: one customer and two different dishes, in random order.
namespace LoadingIllustrationSelection {

inline constexpr int CharacterCount = 6;
inline constexpr int FoodCount = 12;

// Returns the keys of three pictures. The same seed always gives the same three pictures.
std::vector<std::string> Create(std::uint64_t seed);
// Returns the keys of three random pictures. `nextIndex(count)` must return a random number from 0 to count - 1.
std::vector<std::string> Create(const std::function<int(int)>& nextIndex);

}  // namespace LoadingIllustrationSelection

}  // namespace Pelmora::Core::Application
