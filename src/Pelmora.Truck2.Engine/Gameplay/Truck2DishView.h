#pragma once

#include <vector>

#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"

namespace Pelmora::Truck2::Engine {

// Draws burgers, layer by layer: on the board and, smaller, in the customers' orders.
class Truck2DishView {
public:
    static constexpr Platform::Vec2 Size{298, 311};
    static constexpr Platform::Vec2 BottomBun{6, 91};  // position of the bottom bun within Size

    explicit Truck2DishView(const Presentation::TruckArtwork& art);

    // Draws the burger as it looks in this phase of its assembly.
    void Draw(const Presentation::Canvas& canvas, Platform::Vec2 corner, float zoom, const Domain::BurgerRecipe& recipe,
        bool upgradedBun, Domain::BurgerAssemblyPhase phase = Domain::BurgerAssemblyPhase::Closed) const;

private:
    // The positions of a burger's layers relative to its bottom bun.
    struct Layers {
        Platform::Vec2 Lettuce, Patty, Cheese, Tomato, Top;
    };

    const Presentation::TruckArtwork& art;
    std::vector<Layers> layers;  // for each combination of toppings; the index is BurgerRecipe::Addons.Bits()
};

}  // namespace Pelmora::Truck2::Engine
