#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Application {

// The three pictures that a loading page shows: one customer and two different dishes, in any order.
class LoadingIllustrationSelection {
public:
    static constexpr std::string_view RandomStreamId = "navigation.loading-illustrations.v1";
    static constexpr int CharacterCount = 6;
    static constexpr int FoodCount = 12;

    static std::vector<std::string> Create(Domain::IRandomSource& random);
    // `nextIndex` draws a number from 0 up to, but not including, the given count.
    static std::vector<std::string> Create(const std::function<int(int)>& nextIndex);
};

}  // namespace Pelmora::Core::Application
