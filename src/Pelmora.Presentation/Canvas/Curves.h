#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// Curves of time and the rounding that views share.
namespace Pelmora::Presentation {

// Size of a popup while it opens, from progress 0 to 1: grows, swings a little over, comes to rest at 1.
float PopupScale(float progress);

// Size of a star that pops up, by milliseconds since it was earned; 0 before that.
float StarPopupScale(std::int64_t elapsedMilliseconds);

// Pixels of a font for a size in design units: the nearest whole number, halves to even, at least 1.
inline int FontPixels(float designSize, float scale) {
    return std::max(1, static_cast<int>(std::nearbyint(designSize * scale)));
}

}  // namespace Pelmora::Presentation
