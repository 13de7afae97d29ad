#pragma once

#include <map>
#include <string>
#include <string_view>

#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

namespace Pelmora::Truck1::Engine {

// What the truck serves: on the counter and, smaller, in the orders of customers.
class Truck1DishView {
public:
    Truck1DishView(const Presentation::TruckArtwork& art, const Domain::Truck1Loadout& truck);

    // A bowl of gelato, layer on layer, as far as it is filled, with its upper left corner there.
    void Draw(
        const Presentation::Canvas& canvas, Platform::Vec2 corner, float zoom, const Domain::Truck1Recipe& dish) const;
    // A soft serve in its cone.
    void DrawCone(
        const Presentation::Canvas& canvas, Platform::Vec2 corner, float zoom, std::string_view flavorId) const;
    // The cone alone.
    std::string_view ConeArt() const { return coneArt; }

private:
    const Presentation::TruckArtwork& art;
    const std::string coneArt;
    std::map<std::string, std::string, std::less<>> names;  // of the picture of each part, by its id
};

}  // namespace Pelmora::Truck1::Engine
