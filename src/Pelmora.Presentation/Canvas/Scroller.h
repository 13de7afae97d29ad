#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Scrolls a row or column when the player drags it or turns the mouse wheel. A finger that moves at most TapPixels
// still presses the buttons in it.
//
//     // A row of four cards, each 1250 design units wide:
//     row.Update(page.Viewport(), 4 * 1250 * page.Scale());
//     const Canvas cards = page.Moved({-row.Offset(), 0});
class Scroller {
public:
    enum class Axis { Horizontal, Vertical };

    explicit Scroller(std::string id, Axis axis = Axis::Horizontal) : id(std::move(id)), axis(axis) {}

    // Call this for each input event and each repaint, before drawing the content. `contentLength` is in pixels.
    void Update(const Rect& area, float contentLength, bool enabled = true);
    float Offset() const { return offset; }
    bool IsDragging() const { return dragging; }

    static constexpr float TapPixels = 12;  // how far a finger may move during a tap
    static constexpr float WheelPixels = 80;  // per notch of the mouse wheel

private:
    float Along(Vec2 point) const { return axis == Axis::Horizontal ? point.X : point.Y; }

    std::string id;
    Axis axis;
    float offset = 0;
    bool pressed = false, dragging = false;
    float pressedAt = 0, offsetAtPress = 0;
};

}  // namespace Pelmora::Presentation
