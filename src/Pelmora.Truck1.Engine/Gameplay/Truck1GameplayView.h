#pragma once

#include <string>
#include <vector>

#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1KitchenView.h"

namespace Pelmora::Truck1::Engine {

// The ice-cream truck during one run: customers at the window, the truck with its decorations, the kitchen.
class Truck1GameplayView {
public:
    Truck1GameplayView(
        const Domain::Truck1Run& run, const std::vector<std::string>& purchasedItemIds, Truck1KitchenView::Press press);

    // `travel` is where the truck stands; null without travel.
    void Draw(const Presentation::Canvas& screen, const Core::Domain::TravelRunContext* travel);
    void OnRunEvent(const Core::Domain::RunEvent& event) { kitchen.OnRunEvent(event); }

private:
    using Canvas = Presentation::Canvas;
    struct Decoration {
        std::string Art;
        Platform::Rect Area;
    };

    void UpdateCustomers();
    void DrawOrder(const Canvas& screen, const Domain::Truck1Customer& customer);

    const Domain::Truck1Run& run;
    Presentation::TruckCustomerLine line;
    std::vector<Presentation::TruckCustomer> customers;  // of the run so far
    std::vector<Decoration> decorations;
    Truck1KitchenView kitchen;
};

}  // namespace Pelmora::Truck1::Engine
