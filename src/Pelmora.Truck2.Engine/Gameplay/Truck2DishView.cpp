/*
 * Draws a burger as a stack of pictures, from the bottom bun upwards, so that later layers cover
 * earlier ones. The constructor reads the offsets of the upper layers once, and Draw() picks the
 * set that fits the burger's toppings.
 */
#include "Pelmora.Truck2.Engine/Gameplay/Truck2DishView.h"

namespace Pelmora::Truck2::Engine {

using Domain::BurgerAddon;
using Platform::Vec2;
using Presentation::TruckArtwork;

Truck2DishView::Truck2DishView(const TruckArtwork& artwork) : art(artwork) {
    // The order of these entries matters: Draw() uses the bits of the toppings as index, and three
    // toppings give 8 combinations.
    for (const auto& recipe : art.List("recipes", 8)) {
        const auto place = [&](std::string_view name) { return TruckArtwork::Place(recipe, name); };
        layers.push_back({place("lettuce"), place("main"), place("cheese"), place("tomato"), place("top")});
    }
}

void Truck2DishView::Draw(const Presentation::Canvas& canvas, Vec2 corner, float zoom,
    const Domain::BurgerRecipe& recipe, bool upgradedBun, Domain::BurgerAssemblyPhase phase) const {
    const auto& [lettuce, patty, cheese, tomato, top] = layers.at(static_cast<std::size_t>(recipe.Addons.Bits()));
    const auto layer = [&](std::string_view name, Vec2 offset) {
        // The zoom scales the offsets too: at 0.55 the bottom bun lies (3.3, 50.05) from the
        // corner.
        art.Draw(canvas, name, corner + (BottomBun + offset) * zoom, zoom);
    };
    const bool isClassic = recipe.Bun == 0;
    layer(isClassic ? "maindish/bowl0-bottom" : "maindish/bowl1-bottom", {});
    if (recipe.Addons.Has(BurgerAddon::Lettuce)) layer("maindish/addon1", lettuce);
    // Relies on the order of the enum: Patty, Tomato and Closed pass.
    if (phase >= Domain::BurgerAssemblyPhase::Patty) {
        layer("maindish/main", patty);
        if (recipe.Addons.Has(BurgerAddon::Cheese)) layer("maindish/addon0", cheese);
    }
    if (recipe.Addons.Has(BurgerAddon::Tomato)) layer("maindish/addon2", tomato);
    if (phase == Domain::BurgerAssemblyPhase::Closed)
        layer(!isClassic ? "maindish/bowl1-top" : upgradedBun ? "maindish/bowl0-top1" : "maindish/bowl0-top0", top);
}

}  // namespace Pelmora::Truck2::Engine
