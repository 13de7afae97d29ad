#pragma once

#include <array>
#include <string_view>

#include "Platform.Engine/Graphics/Geometry.h"

// Where everything stands in the ice-cream truck, in design units.
namespace Pelmora::Truck1::Engine::Truck1KitchenLayout {

using Platform::Rect;

struct Place {
    std::string_view Id;  // of what can be touched there
    Rect Area;
};

// The tubs are slanted, so that their areas overlap: each is pressed where it is seen.
constexpr std::array<Place, 11> Counter{Place{"main0", {435, 1397, 466, 214}}, {"main1", {252, 1630, 466, 214}},
    {"main2", {779, 1395, 466, 214}}, {"main3", {645, 1630, 466, 214}}, {"side0", {1340, 1243, 235, 262}},
    {"side1", {1627, 1241, 235, 262}}, {"side2", {1914, 1240, 235, 262}}, {"addon0", {1245, 1525, 356, 185}},
    {"addon1", {1162, 1726, 379, 191}}, {"bowl0", {2314, 1218, 179, 241}}, {"bowl1", {2552, 1222, 252, 241}}};

constexpr Rect AssembledDish{1783, 1513, 339, 314};

constexpr std::array<Place, 2> ConeMakers{
    Place{"maker-0", {2312, 1521, 375, 374}}, {"maker-1", {2670, 1524, 375, 374}}};
constexpr Rect FirstCone{3320, 1130, 158, 192};  // of the stack
constexpr float ConeStep = 40;                   // by which each further one sits higher

constexpr std::array<Place, 3> Outlets{Place{"softserve0", {3118, 1628, 156, 278}},
    {"softserve1", {3281, 1628, 156, 278}}, {"softserve2", {3443, 1628, 156, 278}}};
constexpr std::array<Place, 3> Levers{
    Place{"lever0", {3143, 1387, 136, 290}}, {"lever1", {3305, 1388, 136, 290}}, {"lever2", {3467, 1388, 136, 290}}};

constexpr Rect GlassFront{77, 1146, 1263, 851};  // before the tubs
constexpr Platform::Vec2 TipJar{545, 920};

// By the item that the player bought, from back to front.
constexpr std::array<Place, 13> Decorations{Place{"d0", {0, 448, 237, 845}}, {"d10", {0, 1118, 3840, 1352}},
    {"d1", {3025, 361, 110, 227}}, {"d2", {560, 498, 234, 261}}, {"d3", {3039, 968, 241, 174}},
    {"d4", {364, 556, 156, 174}}, {"d5", {3174, 372, 320, 233}}, {"d6", {338, 829, 201, 236}},
    {"d7", {3371, 704, 466, 338}}, {"d8", {0, 0, 3840, 518}}, {"d9", {127, 1056, 299, 742}},
    {"d11", {112, 0, 3826, 672}}, {"d12", {3039, 639, 262, 306}}};

}  // namespace Pelmora::Truck1::Engine::Truck1KitchenLayout
