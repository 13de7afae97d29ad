/*
 * Makes buttons that accept presses only on the marked pixels of a bit mask. Button gives the
 * canvas a test that maps the area to the screen and calls Contains, which scales the point to the
 * mask and reads its bit.
 */
#include "Pelmora.Presentation/Gameplay/GameplayHitRegion.h"

#include <cmath>
#include <functional>

#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation {

GameplayHitRegion::GameplayHitRegion(int width, int height, std::vector<std::uint8_t> pixels)
    : width(width), height(height), pixels(std::move(pixels)) {
    // The parameter has been moved from, so this checks the member. Sizes round up to whole bytes:
    // 10 × 3 pixels need 4.
    if (width <= 0 || height <= 0 || this->pixels.size() != (static_cast<std::size_t>(width) * height + 7) / 8)
        throw Platform::ArgumentException("A positive source canvas and one packed alpha bit per pixel are required.");
}

bool GameplayHitRegion::Contains(const Rect& area, Vec2 point) const {
    if (!area.Contains(point)) return false;
    const int x = static_cast<int>(std::floor((point.X - area.X) * width / area.Width));
    const int y = static_cast<int>(std::floor((point.Y - area.Y) * height / area.Height));
    if (x >= width || y >= height) return false;
    // Rows are not padded: with a width of 10, pixel (3, 1) has index 13, which is bit 5 of byte
    // 1.
    const std::size_t index = static_cast<std::size_t>(y) * width + x;
    return pixels[index / 8] >> (index % 8) & 1;
}

bool GameplayHitRegion::Button(const Canvas& canvas, std::string_view id, const Rect& area) const {
    const auto isHit = [&](Vec2 point) { return Contains(canvas.Map(area), point); };
    return canvas.Button(id, area, true, std::cref(isHit));
}

}  // namespace Pelmora::Presentation
