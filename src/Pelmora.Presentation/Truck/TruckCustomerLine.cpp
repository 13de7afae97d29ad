/*
 * Sorts a truck's customers by how long ago they reacted, then draws bodies and order bubbles at
 * the positions that the queue gives. Update() has to come first in a frame, because both drawing
 * methods read what it stored.
 */
#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"

namespace Pelmora::Presentation {

void TruckCustomerLine::Update(std::int64_t nowMilliseconds, std::span<const TruckCustomer> customers) {
    using Core::Domain::CustomerArrivalTimeline;
    queueing.clear();
    visible.clear();
    for (const auto& customer : customers) {
        const bool reacts =
            customer.Mood == GameplayCustomerMood::Served || customer.Mood == GameplayCustomerMood::Failed;
        // Customers who have not reacted count as 0, whatever ReactedAt holds. With a reaction at
        // 4200 and the time at 5000, this is 800.
        const auto reactsFor = reacts ? nowMilliseconds - customer.ReactedAt : 0;
        if (reactsFor < CustomerArrivalTimeline::ReactionVisibleMilliseconds) visible.push_back(customer.Sequence);
        // Copies only the GameplayCustomer part, so the queue never sees patience or item count.
        if (reactsFor < CustomerArrivalTimeline::PlaceKeptMilliseconds) queueing.push_back(customer);
    }
    queue.Update(nowMilliseconds, queueing);
}

void TruckCustomerLine::DrawBodies(const Canvas& screen, const Core::Domain::TravelRunContext* travel) {
    const Canvas canvas = GameplayCustomerView::CustomerCanvas(screen);
    for (const auto sequence : visible) {
        const auto pose = queue.At(sequence);
        // Creates an empty path on first use, which the next line fills once. The frame must be 0
        // to 4, as the array is unchecked.
        auto& path = art[sequence][pose.Frame];
        if (path.empty()) path = GameplayCustomerView::BodyArt(travel, sequence, pose.Frame);
        canvas.Art(path, GameplayCustomerView::BodyRect(pose.X));
    }
}

std::optional<Vec2> TruckCustomerLine::Order::Place(int item, Vec2 size, bool isDelivered) const {
    if (!isDelivered) return Bubble.Item(item, size).Position();
    Canvas.Art("Truck0/customer/tick", Bubble.Item(item, {}, isDelivered));
    return std::nullopt;
}

TruckCustomerLine::Order TruckCustomerLine::DrawOrder(const Canvas& screen, const TruckCustomer& customer) {
    const Canvas canvas = GameplayCustomerView::CustomerCanvas(screen);
    // Passes the canvas along so that Place() draws ticks in the bubble's coordinates.
    return {canvas, view.DrawBubble(canvas, queue.At(customer.Sequence).X, customer.ItemCount, customer.Patience)};
}

}  // namespace Pelmora::Presentation
