#pragma once

#include <span>
#include <vector>

#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0KitchenView.h"

namespace Pelmora::Truck0::Engine {

// The ramen truck during one run: customers at the window, the truck with its decorations, the kitchen.
class Truck0GameplayView {
public:
    explicit Truck0GameplayView(Truck0KitchenView::Press press) : kitchen(std::move(press)) {}

    // `travel` is where the truck stands; null without travel.
    void Draw(const Presentation::Canvas& screen, const Application::Truck0GameplayController& run,
        const Core::Domain::TravelRunContext* travel);
    void RemindOfTips(std::int64_t now) { kitchen.RemindOfTips(now); }

private:
    using Canvas = Presentation::Canvas;

    void UpdateCustomers(const Application::Truck0GameplayController& run);
    void DrawOrders(const Canvas& screen, const Application::Truck0GameplayController& run);

    Presentation::TruckCustomerLine line;
    std::vector<Presentation::TruckCustomer> customers;  // of the run so far
    Truck0KitchenView kitchen;
};

}  // namespace Pelmora::Truck0::Engine
