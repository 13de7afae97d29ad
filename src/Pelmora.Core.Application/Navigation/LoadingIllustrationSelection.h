#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Pelmora::Core::Application {

// The three pictures that a loading page shows: one customer and two different dishes, in any order.
class LoadingIllustrationSelection {
public:
    static constexpr int CharacterCount = 6;
    static constexpr int FoodCount = 12;

    // Equal seeds choose the same.
    static std::vector<std::string> Create(std::uint64_t seed);
    // `nextIndex` draws a number from 0 up to, but not including, the given count.
    static std::vector<std::string> Create(const std::function<int(int)>& nextIndex);
};

}  // namespace Pelmora::Core::Application
