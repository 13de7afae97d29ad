#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The shape of a picture that is pressed only where it has colour.
class GameplayHitRegion {
public:
    // One bit per pixel, row by row from the top, lowest bit first.
    GameplayHitRegion(int width, int height, std::vector<std::uint8_t> pixels);

    // Whether a point lies on the shape when it is drawn over the area.
    bool Contains(const Rect& area, Vec2 point) const;
    // A button of this shape; true when it was pressed.
    bool Button(const Canvas& canvas, std::string_view id, const Rect& area) const;

private:
    int width, height;
    std::vector<std::uint8_t> pixels;
};

}  // namespace Pelmora::Presentation
