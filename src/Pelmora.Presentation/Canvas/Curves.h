#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// Animation curves and the rounding of font sizes for all views.
namespace Pelmora::Presentation {

// The scale of an opening popup, for a progress from 0 to 1: it starts at 0.82, grows a little beyond 1 and ends at 1.
float PopupScale(float progress);

// The scale of a star that pops up. `elapsedMilliseconds` is the time since the player earned it.
float StarPopupScale(std::int64_t elapsedMilliseconds);

// Converts a font size from design units to whole pixels, at least 1.
inline int FontPixels(float designSize, float scale) {
    return std::max(1, static_cast<int>(std::nearbyint(designSize * scale)));
}

}  // namespace Pelmora::Presentation
