#include "Pelmora.Truck1.Engine/Gameplay/Truck1DishView.h"

namespace Pelmora::Truck1::Engine {

using Platform::Vec2;

namespace {

constexpr Vec2 OnlyScoop{94, 103}, ThreeScoops[] = {{25, 113}, {162, 114}, {97, 27}};

// The pictures of toppings fit the small bowl. On the big bowl, these toppings are drawn with an offset.
constexpr std::pair<std::string_view, Vec2> OffsetsOnBigBowl[] = {
    {"addon0", {34, -14}}, {"addon1", {33, -11}}, {"side0", {-42, -2}}, {"side1", {-35, 0}}};

Vec2 OffsetOf(std::string_view topping, bool isBig) {
    if (isBig)
        for (const auto& [id, offset] : OffsetsOnBigBowl)
            if (id == topping) return offset;
    return {};
}

}  // namespace

Truck1DishView::Truck1DishView(const Presentation::TruckArtwork& artwork, const Domain::Truck1Loadout& truck)
    : art(artwork), coneArt("smalldish/softserve/conecover" + std::to_string(truck.ConeUpgrade)) {
    const std::string folder = "maindish/";
    for (const auto* menu : {&truck.Bowls, &truck.Mains})
        for (const auto& [id, tier] : *menu) names[id] = folder + id + "-" + std::to_string(tier);
    for (const auto& [id, tier] : truck.Bowls) names[id + "-cover"] = names[id] + "-cover";
    for (const auto* menu : {&truck.Sides, &truck.Addons})
        for (const auto& [id, tier] : *menu) names[id] = folder + id;
    // Picture 12 of a soft serve shows the full portion; the pictures before it show the cone being filled.
    for (const auto& [id, tier] : truck.Softserves) names[id] = "smalldish/softserve/" + id + "-12";
}

void Truck1DishView::Draw(
    const Presentation::Canvas& canvas, Vec2 corner, float zoom, const Domain::Truck1Recipe& dish) const {
    if (!dish.HasBowl()) return;
    const bool isBig = Domain::Truck1Recipe::ScoopCount(dish.BowlId) > 1;
    const auto layer = [&](std::string_view id, Vec2 offset = {}) {
        art.Draw(canvas, names.find(id)->second, corner + offset * zoom, zoom);
    };
    layer(dish.BowlId);
    for (const auto& addon : dish.Addons) layer(addon, OffsetOf(addon, isBig));
    for (const std::size_t index : {2, 0, 1})  // the third scoop lies behind the others
        if (index < dish.Scoops.size()) layer(dish.Scoops[index], isBig ? ThreeScoops[index] : OnlyScoop);
    if (!dish.SideId.empty()) layer(dish.SideId, OffsetOf(dish.SideId, isBig));
    layer(isBig ? "bowl1-cover" : "bowl0-cover");
}

void Truck1DishView::DrawCone(
    const Presentation::Canvas& canvas, Vec2 corner, float zoom, std::string_view flavorId) const {
    art.Draw(canvas, coneArt, corner, zoom);
    art.Draw(canvas, names.find(flavorId)->second, corner, zoom);
}

}  // namespace Pelmora::Truck1::Engine
