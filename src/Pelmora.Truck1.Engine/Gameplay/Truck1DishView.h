#pragma once

#include <map>
#include <string>
#include <string_view>

#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

namespace Pelmora::Truck1::Engine {

// Draws the ice-cream truck's dishes: on the counter and, smaller, in the customers' orders.
class Truck1DishView {
public:
    Truck1DishView(const Presentation::TruckArtwork& art, const Domain::Truck1Loadout& truck);

    // Draws a bowl of gelato as far as it is filled. `corner` is its top left corner.
    void Draw(
        const Presentation::Canvas& canvas, Platform::Vec2 corner, float zoom, const Domain::Truck1Recipe& dish) const;
    // Draws a soft serve in its cone.
    void DrawCone(
        const Presentation::Canvas& canvas, Platform::Vec2 corner, float zoom, std::string_view flavorId) const;
    // The picture of the cone without ice cream.
    std::string_view ConeArt() const { return coneArt; }

private:
    const Presentation::TruckArtwork& art;
    const std::string coneArt;
    std::map<std::string, std::string, std::less<>> names;  // the name of each part's picture, by the part's id
};

}  // namespace Pelmora::Truck1::Engine
