#pragma once

#include <array>
#include <string_view>

namespace Pelmora::Core::Application {

// The top-level members of the save that make up the player's progress and belong to the cloud save. All others, such
// as the settings, stay on the device.
inline constexpr std::array<std::string_view, 8> PlayerRoots{"trucks", "economy", "travel", "dailyRewards",
    "dailyRewardSources", "interstitialPolicy", "firstHomeGift", "adminAdjustments"};

}  // namespace Pelmora::Core::Application
