/*
 * Draws a ramen as a stack of pictures that share one corner and zoom, from the bowl up to the
 * add-ons. The bowl's picture depends on its upgrade tier, while the other layers depend only on
 * the dish.
 */
#include "Pelmora.Truck0.Engine/Gameplay/Truck0DishView.h"

#include <algorithm>

namespace Pelmora::Truck0::Engine::Truck0DishView {

namespace {

// The first index is the bowl, the second its tier.
constexpr std::string_view Bowls[][3] = {{"maindish/bowl0-0", "maindish/bowl0-1", "maindish/bowl0-2"},
    {"maindish/bowl1-0", "maindish/bowl1-1", "maindish/bowl1-2"}};
constexpr std::string_view Toppings[] = {"maindish/side0", "maindish/side1", "maindish/side2", "maindish/addon0",
    "maindish/addon1", "maindish/addon2", "maindish/addon3"};

}  // namespace

void Draw(const Presentation::Canvas& canvas, const Presentation::TruckArtwork& art, Platform::Vec2 corner, float zoom,
    const Dish& dish, const Application::Truck0ShopGameplayLoadout& truck) {
    const auto layer = [&](std::string_view name) { art.Draw(canvas, name, corner, zoom); };
    const auto topping = [&](std::string_view itemId) {
        // Finds the picture by the end of its name: "addon2" selects "maindish/addon2". So each
        // item id must end exactly one name in Toppings.
        layer(*std::ranges::find_if(Toppings, [&](std::string_view name) { return name.ends_with(itemId); }));
    };
    layer(Bowls[dish.BowlId == "bowl0" ? 0 : 1][BowlTier(truck, dish.BowlId)]);
    // Later layers cover earlier ones, so the order of these calls matters.
    if (dish.HasNoodles) layer("maindish/main0");
    if (dish.HasBroth) layer("maindish/main1");
    if (!dish.SideId.empty()) topping(dish.SideId);
    for (const auto& addonId : dish.AddonIds) topping(addonId);
}

int BowlTier(const Application::Truck0ShopGameplayLoadout& truck, std::string_view bowlId) {
    return bowlId == "bowl0" ? truck.Bowl0Tier : truck.Bowl1Tier.value_or(0);
}

}  // namespace Pelmora::Truck0::Engine::Truck0DishView
