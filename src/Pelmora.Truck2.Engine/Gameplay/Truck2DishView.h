#pragma once

#include <vector>

#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"

namespace Pelmora::Truck2::Engine {

// A burger, layer on layer: on the board and, smaller, in the orders of customers.
class Truck2DishView {
public:
    static constexpr Platform::Vec2 Size{298, 311};

    explicit Truck2DishView(const Presentation::TruckArtwork& art);

    // As far as it is built.
    void Draw(const Presentation::Canvas& canvas, Platform::Vec2 corner, float zoom, const Domain::BurgerRecipe& recipe,
        bool upgradedBun, Domain::BurgerAssemblyPhase phase = Domain::BurgerAssemblyPhase::Closed) const;

private:
    // Counted from the bottom bun.
    struct Layers {
        Platform::Vec2 Lettuce, Patty, Cheese, Tomato, Top;
    };

    const Presentation::TruckArtwork& art;
    std::vector<Layers> layers;   // by the toppings' bits
};

}  // namespace Pelmora::Truck2::Engine
