#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// What the bar at the bottom of a truck screen shows.
struct GameplayFooterState {
    std::string Money, Level;
    std::int64_t RemainingMilliseconds = 0;
    int Satisfaction = 0;  // percent
    int Stars = 0;         // 0 to 3
    std::array<float, 3> StarScales{1, 1, 1};  // see StarPopupScale()
    bool TrashOpen = false;
    std::string TrashText;
};

enum class GameplayFooterButton { None, Back, Pause, Trash };

// The bar lies along the whole lower edge. Its controls keep inside the safe area, and are smaller where it is narrow.
namespace GameplayFooterView {

inline constexpr float Height = 227;

// `truck` is the folder of the truck's own pictures, such as "Truck0". Tells which button was pressed.
GameplayFooterButton Draw(const Canvas& screen, std::string_view truck, const GameplayFooterState& state);

// The canvas of the controls, whose positions count from the upper edge of the bar.
Canvas RowCanvas(const Canvas& screen);
// "1:05"; every started second counts.
std::string RemainingTime(std::int64_t milliseconds);

}  // namespace GameplayFooterView

}  // namespace Pelmora::Presentation
