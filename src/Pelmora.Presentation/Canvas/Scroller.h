#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// A row or column that is dragged or turned with the wheel. Its buttons keep a press until the finger has moved too far
// for a tap; then the drag takes it from them.
//
//     row.Update(page.Viewport(), 4 * 1250 * page.Scale());
//     const Canvas cards = page.Moved({-row.Offset(), 0});
class Scroller {
public:
    enum class Axis { Horizontal, Vertical };

    explicit Scroller(std::string id, Axis axis = Axis::Horizontal) : id(std::move(id)), axis(axis) {}

    // Takes part in this pass: before the content's buttons, with the length of the content, in pixels.
    void Update(const Rect& area, float contentLength, bool enabled = true);
    float Offset() const { return offset; }
    bool IsDragging() const { return dragging; }

    static constexpr float TapPixels = 12;  // how far a finger may slip in a tap
    static constexpr float WheelPixels = 80;  // per notch

private:
    float Along(Vec2 point) const { return axis == Axis::Horizontal ? point.X : point.Y; }

    std::string id;
    Axis axis;
    float offset = 0;
    bool pressed = false, dragging = false;
    float pressedAt = 0, offsetAtPress = 0;
};

}  // namespace Pelmora::Presentation
