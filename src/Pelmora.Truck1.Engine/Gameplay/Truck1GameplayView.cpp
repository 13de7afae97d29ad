/*
 * Draws the truck from back to front in one pass: customers and their order bubbles, the truck
 * picture over them, the decorations, then the kitchen. Each repaint rebuilds the customer list
 * from the run's state and hands it to the line, which places the bodies and the bubbles. The run
 * is only read here; presses leave through the callback that the constructor passes on to the
 * kitchen.
 */
#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayView.h"

#include <algorithm>

#include "Pelmora.Truck1.Engine/Gameplay/Truck1KitchenLayout.h"

namespace Pelmora::Truck1::Engine {

using namespace Presentation;
using Domain::Truck1CustomerState;

// Decorations keep the order of the layout table, which runs from back to front, whatever order
// they were bought in.
Truck1GameplayView::Truck1GameplayView(const Domain::Truck1Run& playedRun,
    const std::vector<std::string>& purchasedItemIds, Truck1KitchenView::Press press)
    : run(playedRun), kitchen(run, std::move(press)) {
    for (const auto& [id, area] : Truck1KitchenLayout::Decorations)
        if (std::ranges::find(purchasedItemIds, id) != purchasedItemIds.end())
            decorations.push_back({"Truck1/gameplay/deco/t1-" + std::string(id), area});
}

void Truck1GameplayView::Draw(const Canvas& screen, const Core::Domain::TravelRunContext* travel) {
    // The kitchen stays outside this condition because its buttons must also see events other than
    // repaints.
    if (Gui::IsRepaint()) {
        UpdateCustomers();
        line.DrawBodies(screen, travel);
        for (const auto& customer : run.Rules().Customers())
            if (customer.State == Truck1CustomerState::Waiting) DrawOrder(screen, customer);
        screen.Art("Truck1/gameplay/truck1-bg", {0, 0, 3840, 2560});
        for (const auto& [art, area] : decorations) screen.Art(art, area);
    }
    kitchen.Draw(screen);
}

void Truck1GameplayView::UpdateCustomers() {
    using Core::Domain::CustomerArrivalTimeline;
    customers.clear();
    for (const auto& customer : run.Rules().Customers()) {
        const auto mood = MoodOf(customer.State);
        // Only a customer who is walking in moves; in any other mood the customer stands at the
        // target of the slot.
        const float x = mood == GameplayCustomerMood::WalkingIn
            ? customer.ArrivalTimeline.XAt(run.NowMilliseconds())
            : CustomerArrivalTimeline::TargetX(customer.StationSlot);
        customers.push_back({{customer.Sequence, mood, x}, customer.ReactionStartedAtMilliseconds});
    }
    line.Update(run.NowMilliseconds(), customers);
}

void Truck1GameplayView::DrawOrder(const Canvas& screen, const Domain::Truck1Customer& customer) {
    const auto& [dish, softserveId] = customer.Order;
    const auto patience = run.Rules().Loadout().CustomerPatienceMilliseconds;
    // With a patience of 15000, waiting since 10000 and now at 16000, 9000 is left, so the bubble
    // gets 0.6. The clamp covers a customer whose time has already run out.
    const auto left = customer.WaitingAtMilliseconds + patience - run.NowMilliseconds();
    const bool wantsCone = customer.Order.WantsSoftserve();
    const auto order = line.DrawOrder(screen, customer.Sequence, wantsCone ? 2 : 1,
        std::clamp(static_cast<float>(left) / static_cast<float>(patience), 0.f, 1.f));

    // The small bowl stands lower in its picture.
    const bool isSmall = dish.Scoops.size() == 1;
    const float zoom = isSmall ? 0.7f : 0.55f;
    const Vec2 lift{0, isSmall ? -24.f : 0};
    // No corner means that this part of the order is not drawn.
    if (const auto corner = order.Place(0, Truck1DishView::Size * zoom, customer.MainDishDelivered))
        kitchen.Dishes().Draw(order.Canvas, *corner + lift, zoom, dish);
    if (!wantsCone) return;
    constexpr float ConeZoom = 0.55f;
    if (const auto corner = order.Place(1, Truck1DishView::ConeSize * ConeZoom, customer.SoftserveDelivered))
        kitchen.Dishes().DrawCone(order.Canvas, *corner, ConeZoom, softserveId);
}

}  // namespace Pelmora::Truck1::Engine
