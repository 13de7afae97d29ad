#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The bubble with a customer's order. All areas are in design units of the canvas on which the bubble was drawn.
class GameplayOrderBubble {
public:
    GameplayOrderBubble(const Rect& area, int itemCount) : area(area), itemCount(itemCount) {}

    // The area of an ordered item with this size, or of the tick that replaces a delivered item.
    Rect Item(int index, Vec2 size, bool delivered = false) const;
    Rect Patience() const { return {area.X + 327, area.Y + 237, 70, 70}; }

private:
    Rect area;
    int itemCount;
};

// Draws customers at the window of a truck. Their positions come from GameplayCustomerQueue.
class GameplayCustomerView {
public:
    // The canvas for customers and their bubbles: the screen's canvas, moved down if bubbles would leave the safe area.
    static Canvas CustomerCanvas(const Canvas& screen);
    static Rect BodyRect(float x) { return {x + BodyOffset, 752, 465, 441}; }

    // The path of a customer's picture, which depends on the location. `travel` is null if the game has no travel.
    static std::string BodyArt(const Core::Domain::TravelRunContext* travel, std::int64_t sequence, int frame);
    // Draws an empty bubble with the customer's remaining patience, from 0 to 1. The caller draws the ordered items.
    GameplayOrderBubble DrawBubble(const Canvas& customers, float x, int itemCount, float patience);

    // The colour of one point of the patience display, a circle that fills clockwise. `x` and `y` go from -1 to 1, `y`
    // upwards.
    static Color PieColor(int percentLeft, float x, float y);

private:
    static constexpr float BodyOffset = 29.5f;  // from a customer's position to the left edge of its picture

    std::map<int, std::shared_ptr<Platform::Texture>> pies;  // patience displays, by remaining percentage
};

}  // namespace Pelmora::Presentation
