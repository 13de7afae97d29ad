#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The content of the bar at the bottom of a truck screen.
struct GameplayFooterState {
    std::string Money, Level;
    std::int64_t RemainingMilliseconds = 0;
    int Satisfaction = 0;  // percent
    int Stars = 0;         // 0 to 3
    std::array<float, 3> StarScales{1, 1, 1};  // sizes of the earned stars, from StarPopupScale()
    bool TrashOpen = false;
    std::string TrashText;
};

enum class GameplayFooterButton { None, Back, Pause, Trash };

// The bar along the lower edge of a truck screen. Its controls shrink if the safe area is too narrow for them.
namespace GameplayFooterView {

inline constexpr float Height = 227;

// Draws the bar and returns the pressed button. `truck` is the folder of the truck's pictures, such as "Truck0".
GameplayFooterButton Draw(const Canvas& screen, std::string_view truck, const GameplayFooterState& state);

// Returns the canvas for the bar's controls. Y positions count from the upper edge of the bar.
Canvas RowCanvas(const Canvas& screen);
// Minutes and seconds, such as "1:05", rounded up to whole seconds.
std::string RemainingTime(std::int64_t milliseconds);

}  // namespace GameplayFooterView

}  // namespace Pelmora::Presentation
