#include "Pelmora.Truck0.Engine/Gameplay/Truck0DishView.h"

#include <algorithm>
#include <array>

#include "Pelmora.Truck0.Engine/Gameplay/Truck0KitchenLayout.h"

namespace Pelmora::Truck0::Engine::Truck0DishView {

namespace {

using Bowls = std::array<std::string_view, 3>;  // by tier
constexpr Bowls Bowl0{
    "Truck0/gameplay/maindish/bowl0-0", "Truck0/gameplay/maindish/bowl0-1", "Truck0/gameplay/maindish/bowl0-2"};
constexpr Bowls Bowl1{
    "Truck0/gameplay/maindish/bowl1-0", "Truck0/gameplay/maindish/bowl1-1", "Truck0/gameplay/maindish/bowl1-2"};

std::string_view IngredientArt(std::string_view itemId) {
    return std::ranges::find(Truck0KitchenLayout::Ingredients, itemId, &Truck0Ingredient::ItemId)->DishArt;
}

}  // namespace

void Draw(const Presentation::Canvas& canvas, const Platform::Rect& area, float zoom, const Dish& dish,
    const Application::Truck0ShopGameplayLoadout& truck) {
    canvas.Art((dish.BowlId == "bowl0" ? Bowl0 : Bowl1)[BowlTier(truck, dish.BowlId)], area, zoom);
    if (dish.HasNoodles) canvas.Art("Truck0/gameplay/maindish/main0", area, zoom);
    if (dish.HasBroth) canvas.Art("Truck0/gameplay/maindish/main1", area, zoom);
    if (!dish.SideId.empty()) canvas.Art(IngredientArt(dish.SideId), area, zoom);
    for (const auto& addonId : dish.AddonIds) canvas.Art(IngredientArt(addonId), area, zoom);
}

int BowlTier(const Application::Truck0ShopGameplayLoadout& truck, std::string_view bowlId) {
    return bowlId == "bowl0" ? truck.Bowl0Tier : truck.Bowl1Tier.value_or(0);
}

}  // namespace Pelmora::Truck0::Engine::Truck0DishView
