#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"

namespace Pelmora::Presentation {

void TruckCustomerLine::Update(std::int64_t nowMilliseconds, std::span<const GameplayCustomer> present) {
    customers = present;
    queue.Update(nowMilliseconds, present);
}

void TruckCustomerLine::DrawBodies(const Canvas& screen, const Core::Domain::TravelRunContext* travel) {
    const Canvas canvas = GameplayCustomerView::CustomerCanvas(screen);
    for (const auto& customer : customers) {
        const auto pose = queue.At(customer.Sequence);
        auto& path = art[customer.Sequence][pose.Frame];
        if (path.empty()) path = GameplayCustomerView::BodyArt(travel, customer.Sequence, pose.Frame);
        canvas.Art(path, GameplayCustomerView::BodyRect(pose.X));
    }
}

TruckCustomerLine::Order TruckCustomerLine::DrawOrder(const Canvas& screen, std::int64_t sequence, int itemCount, float patience) {
    const Canvas canvas = GameplayCustomerView::CustomerCanvas(screen);
    return {canvas, view.DrawBubble(canvas, queue.At(sequence).X, itemCount, patience)};
}

}  // namespace Pelmora::Presentation
