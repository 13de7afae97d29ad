#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The bubble with a customer's order. Its functions return areas in design units.
class GameplayOrderBubble {
public:
    GameplayOrderBubble(const Rect& area, int itemCount) : area(area), itemCount(itemCount) {}

    // Returns where to draw an ordered item or, if it is `delivered`, the tick that replaces it.
    Rect Item(int index, Vec2 size, bool delivered = false) const;
    Rect Patience() const { return {area.X + 327, area.Y + 237, 70, 70}; }

private:
    Rect area;
    int itemCount;
};

// Draws customers at the window of a truck. Their positions come from GameplayCustomerQueue.
class GameplayCustomerView {
public:
    // Returns the canvas for customers: `screen`, moved down if order bubbles would leave the safe area.
    static Canvas CustomerCanvas(const Canvas& screen);
    static Rect BodyRect(float x) { return {x + BodyOffset, 752, 465, 441}; }

    // Returns the path of a customer's picture. `travel` has the run's location; null if the game has no travel.
    static std::string BodyArt(const Core::Domain::TravelRunContext* travel, std::int64_t sequence, int frame);
    // Draws an empty bubble with the customer's remaining patience, from 0 to 1. The caller draws the ordered items.
    GameplayOrderBubble DrawBubble(const Canvas& customers, float x, int itemCount, float patience);

    // The colour of a point in the circle that shows a customer's patience. The centre is 0, 0; the top is 0, 1.
    static Color PieColor(int percentLeft, float x, float y);

private:
    static constexpr float BodyOffset = 29.5f;  // from GameplayCustomer::X to the left edge of the picture

    std::map<int, std::shared_ptr<Platform::Texture>> pies;  // circles that show the patience, by remaining percentage
};

}  // namespace Pelmora::Presentation
