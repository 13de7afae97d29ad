#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// A customer's order bubble, in the design units of the canvas it was drawn on.
class GameplayOrderBubble {
public:
    GameplayOrderBubble(const Rect& area, int itemCount) : area(area), itemCount(itemCount) {}

    // Where an item of this size lies; one that was delivered is a tick.
    Rect Item(int index, Vec2 size, bool delivered = false) const;
    Rect Patience() const { return {area.X + 327, area.Y + 237, 70, 70}; }

private:
    Rect area;
    int itemCount;
};

// Draws customers at the window of a truck. Their places come from GameplayCustomerQueue.
class GameplayCustomerView {
public:
    // The canvas for customers and their bubbles: lower than the screen's where those would leave the safe area.
    static Canvas CustomerCanvas(const Canvas& screen);
    static Rect BodyRect(float x) { return {x + BodyOffset, 752, 465, 441}; }

    // The picture of a customer: of the truck's guests, or of the place it has travelled to.
    static std::string BodyArt(const Core::Domain::TravelRunContext* travel, std::int64_t sequence, int frame);
    // Draws the empty bubble with the patience that is left, from 0 to 1. The caller puts the items in.
    GameplayOrderBubble DrawBubble(const Canvas& customers, float x, int itemCount, float patience);

    // The colour of the patience pie at a point of the unit circle, y upwards: spent patience fills it clockwise.
    static Color PieColor(int percentLeft, float x, float y);

private:
    static constexpr float BodyOffset = 29.5f;  // a customer's picture is centred on its place

    std::map<int, std::shared_ptr<Platform::Texture>> pies;  // by percentage
};

}  // namespace Pelmora::Presentation
