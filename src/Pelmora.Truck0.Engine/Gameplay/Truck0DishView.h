#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"

// A ramen in its bowl, layer on layer: on the plate and, smaller, in the orders of customers.
namespace Pelmora::Truck0::Engine::Truck0DishView {

struct Dish {
    std::string_view BowlId;
    bool HasNoodles = true, HasBroth = true;
    std::string_view SideId;  // empty for none
    const std::vector<std::string>& AddonIds;
};

void Draw(const Presentation::Canvas& canvas, const Presentation::TruckArtwork& art, Platform::Vec2 corner, float zoom,
    const Dish& dish, const Application::Truck0ShopGameplayLoadout& truck);

// How far the player has upgraded a kind of bowl.
int BowlTier(const Application::Truck0ShopGameplayLoadout& truck, std::string_view bowlId);

}  // namespace Pelmora::Truck0::Engine::Truck0DishView
