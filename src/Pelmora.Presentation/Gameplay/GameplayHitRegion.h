#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The shape of a picture, for a button that accepts presses only where the picture is not transparent.
class GameplayHitRegion {
public:
    // `pixels` has one bit per pixel, row by row from the top, lowest bit first: 1 accepts presses.
    GameplayHitRegion(int width, int height, std::vector<std::uint8_t> pixels);

    // Whether a point lies on the shape if the picture fills this area.
    bool Contains(const Rect& area, Vec2 point) const;
    // Makes a button of this shape. Returns true when the player presses it.
    bool Button(const Canvas& canvas, std::string_view id, const Rect& area) const;

private:
    int width, height;
    std::vector<std::uint8_t> pixels;
};

}  // namespace Pelmora::Presentation
