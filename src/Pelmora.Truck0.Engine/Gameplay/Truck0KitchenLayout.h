#pragma once

#include <array>
#include <string_view>

#include "Platform.Engine/Graphics/Geometry.h"

#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

// Where everything stands in the ramen truck, in design units, and what pressing it does.
namespace Pelmora::Truck0::Engine {

using Platform::Rect;

// One thing that the player does.
struct Truck0Control {
    std::string_view Id;
    const char* Command;
    const char* Target;
};

// What can be added to a ramen.
struct Truck0Ingredient {
    std::string_view ItemId;
    Truck0Control Control;
    Rect Area, LockedArea;
    std::string_view Art, LockedArt;  // on the counter; what has no locked picture appears when it is unlocked
    std::string_view DishArt;         // in the bowl

    Rect Hit() const { return {Area.X + 16, Area.Y + 16, Area.Width - 32, Area.Height - 32}; }
};

namespace Truck0KitchenLayout {

namespace Kinds = Domain::Truck0CommandKinds;
namespace Targets = Domain::Truck0TargetIds;

constexpr std::array<Rect, 4> NoodleStations{
    Rect{402, 1171, 321, 384}, {677, 1171, 321, 384}, {269, 1355, 321, 384}, {568, 1355, 321, 384}};
constexpr std::array<Truck0Control, 4> StartNoodles{Truck0Control{"noodle.station-0", Kinds::StartNoodles, "station-0"},
    {"noodle.station-1", Kinds::StartNoodles, "station-1"}, {"noodle.station-2", Kinds::StartNoodles, "station-2"},
    {"noodle.station-3", Kinds::StartNoodles, "station-3"}};

constexpr Rect AddonShelf{1207, 1213, 924, 295};
constexpr std::array<Truck0Ingredient, 7> Ingredients{
    Truck0Ingredient{"side0", {"ingredient.side0", Kinds::AddSide, "side0"}, {1116, 1436, 422, 247}, {},
        "Truck0/gameplay/side/side0", "", "Truck0/gameplay/maindish/side0"},
    {"side2", {"ingredient.side2", Kinds::AddSide, "side2"}, {998, 1653, 473, 271}, {}, "Truck0/gameplay/side/side2",
        "", "Truck0/gameplay/maindish/side2"},
    {"side1", {"ingredient.side1", Kinds::AddSide, "side1"}, {2313, 1651, 473, 271}, {}, "Truck0/gameplay/side/side1",
        "", "Truck0/gameplay/maindish/side1"},
    {"addon0", {"ingredient.addon0", Kinds::AddAddon, "addon0"}, {2252, 1433, 422, 247}, {},
        "Truck0/gameplay/addon/addon0", "", "Truck0/gameplay/maindish/addon0"},
    {"addon1", {"ingredient.addon1", Kinds::AddAddon, "addon1"}, {1259, 1231, 284, 140}, {1259, 1231, 283, 131},
        "Truck0/gameplay/addon/addon1", "Truck0/gameplay/addon/addon1-locked", "Truck0/gameplay/maindish/addon1"},
    {"addon2", {"ingredient.addon2", Kinds::AddAddon, "addon2"}, {1540, 1238, 270, 131}, {1540, 1231, 267, 130},
        "Truck0/gameplay/addon/addon2", "Truck0/gameplay/addon/addon2-locked", "Truck0/gameplay/maindish/addon2"},
    {"addon3", {"ingredient.addon3", Kinds::AddAddon, "addon3"}, {1808, 1227, 273, 142}, {1808, 1231, 259, 131},
        "Truck0/gameplay/addon/addon3", "Truck0/gameplay/addon/addon3-locked", "Truck0/gameplay/maindish/addon3"}};

constexpr Rect Broth{2151, 1104, 471, 425};
constexpr Truck0Control AddBroth{"broth", Kinds::AddBroth, Targets::Plate};

constexpr std::array<Rect, 2> Bowls{Rect{2652, 1057, 286, 435}, {2966, 1057, 286, 435}};
constexpr std::array<Truck0Control, 2> PlaceBowl{
    Truck0Control{"bowl.bowl0", Kinds::PlaceBowl, "bowl0"}, {"bowl.bowl1", Kinds::PlaceBowl, "bowl1"}};

constexpr Rect AssemblyPlate{1547, 1565, 729, 358}, AssembledDish{1692, 1433, 407, 365}, PlateHit{1547, 1433, 729, 490};
constexpr Truck0Control Serve{"assembly.plate", Kinds::SubmitPlate, Targets::Plate};
constexpr Truck0Control Discard{"hud.trash", Kinds::DiscardPlate, Targets::Plate};

constexpr Rect TeaTray{2687, 1492, 960, 427}, TeaPot{2796, 1426, 410, 303};
constexpr Rect TeaPotHit{2850, 1440, 372, 305};  // without the corner where a bowl is seen
constexpr Truck0Control PourTea{"tea.machine", Kinds::StartTeaBatch, Targets::TeaMachine};
constexpr std::array<Rect, 3> TeaCups{Rect{2960, 1690, 138, 178}, {3165, 1690, 138, 178}, {3364, 1690, 138, 178}};
constexpr std::array<Truck0Control, 3> ServeTea{Truck0Control{"tea.cup-0", Kinds::SubmitTea, "tea-cup-0"},
    {"tea.cup-1", Kinds::SubmitTea, "tea-cup-1"}, {"tea.cup-2", Kinds::SubmitTea, "tea-cup-2"}};
// The pot while it pours into a cup: its spout ends over the middle of the cup.
constexpr Rect PouringPot(const Rect& cup) {
    return {cup.X + cup.Width / 2 - 349, cup.Y + 48 - 355, 366, 355};
}

constexpr Platform::Vec2 TipJar{545, 920};
constexpr Truck0Control CollectTips{"tip-jar", Kinds::CollectTipJar, Targets::TipJar};

// A touch area that reaches a little beyond its picture.
constexpr Rect Expanded(const Rect& area, float by) {
    return {area.X - by, area.Y - by, area.Width + 2 * by, area.Height + 2 * by};
}

}  // namespace Truck0KitchenLayout

}  // namespace Pelmora::Truck0::Engine
