#pragma once

#include <array>
#include <string_view>

namespace Pelmora::Core::Application {

// The roots of the save that make up a player's progress and follow them from device to device. Settings and all
// other roots stay on the device.
inline constexpr std::array<std::string_view, 8> PlayerRoots{"trucks", "economy", "travel", "dailyRewards",
    "dailyRewardSources", "interstitialPolicy", "firstHomeGift", "adminAdjustments"};

}  // namespace Pelmora::Core::Application
