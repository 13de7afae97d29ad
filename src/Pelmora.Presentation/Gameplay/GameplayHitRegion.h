#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The shape of a picture, for a button that accepts presses only where the picture is not transparent.
class GameplayHitRegion {
public:
    // `pixels` has a bit for each pixel, row by row from the top: 1 accepts presses. The lowest bit of a byte is first.
    GameplayHitRegion(int width, int height, std::vector<std::uint8_t> pixels);

    // Whether `point` lies on the shape when the picture is drawn in `area`.
    bool Contains(const Rect& area, Vec2 point) const;
    // Makes a button of this shape. Returns true when the player presses it.
    bool Button(const Canvas& canvas, std::string_view id, const Rect& area) const;

private:
    int width, height;
    std::vector<std::uint8_t> pixels;
};

}  // namespace Pelmora::Presentation
