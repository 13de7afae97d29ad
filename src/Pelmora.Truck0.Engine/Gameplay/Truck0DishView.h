#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"

// Draws a ramen in its bowl, layer by layer: on the plate and, smaller, in the customers' orders.
namespace Pelmora::Truck0::Engine::Truck0DishView {

struct Dish {
    std::string_view BowlId;
    bool HasNoodles = true, HasBroth = true;
    std::string_view SideId;  // empty if there is no side
    const std::vector<std::string>& AddonIds;
};

void Draw(const Presentation::Canvas& canvas, const Presentation::TruckArtwork& art, Platform::Vec2 corner, float zoom,
    const Dish& dish, const Application::Truck0ShopGameplayLoadout& truck);

// Returns the tier to which the player has upgraded this bowl, from 0 to 2.
int BowlTier(const Application::Truck0ShopGameplayLoadout& truck, std::string_view bowlId);

}  // namespace Pelmora::Truck0::Engine::Truck0DishView
