#include "Pelmora.Truck0.Engine/Gameplay/Truck0KitchenView.h"

#include <algorithm>

#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0DishView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0SteamView.h"

namespace Pelmora::Truck0::Engine {

using namespace Truck0KitchenLayout;
using Domain::NoodleStationState;
using Domain::TeaCupState;
using Platform::Vec2;
using Presentation::Canvas;

namespace {

constexpr std::int64_t BoilingMilliseconds = 200;  // of each picture

std::string_view PotArt(NoodleStationState state, std::int64_t cookingMilliseconds) {
    switch (state) {
        case NoodleStationState::Locked: return "Truck0/gameplay/main0/pot-unlocked";
        case NoodleStationState::Empty: return "Truck0/gameplay/main0/pot0";
        case NoodleStationState::Ready: return "Truck0/gameplay/main0/pot2";
        case NoodleStationState::Cooking: break;
    }
    return cookingMilliseconds / BoilingMilliseconds % 2 ? "Truck0/gameplay/main0/pot1-1"
                                                         : "Truck0/gameplay/main0/pot1-0";
}

struct TeaSet {
    std::string_view Pot, PouringPot, EmptyCup, FullCup;
};
constexpr TeaSet PlainTeaSet{"Truck0/gameplay/smalldish/pot0", "Truck0/gameplay/smalldish/pot0-pour",
    "Truck0/gameplay/smalldish/cup0-0", "Truck0/gameplay/smalldish/cup0-1"};
constexpr TeaSet FineTeaSet{"Truck0/gameplay/smalldish/pot1", "Truck0/gameplay/smalldish/pot1-pour",
    "Truck0/gameplay/smalldish/cup1-0", "Truck0/gameplay/smalldish/cup1-1"};

using BowlStacks = std::array<std::string_view, 3>;  // by tier
constexpr std::array<BowlStacks, 2> BowlArt{
    BowlStacks{"Truck0/gameplay/bowl/bowl0-0", "Truck0/gameplay/bowl/bowl0-1", "Truck0/gameplay/bowl/bowl0-2"},
    {"Truck0/gameplay/bowl/bowl1-0", "Truck0/gameplay/bowl/bowl1-1", "Truck0/gameplay/bowl/bowl1-2"}};

bool IsUnlocked(const Domain::Truck0RecipeLoadoutFixture& recipes, std::string_view itemId) {
    return recipes.IsSideUnlocked(itemId) || recipes.IsAddonUnlocked(itemId);
}

// A pot stands in the lower half of its picture; above it hangs the strainer with noodles that are ready.
struct PotShape {
    const Canvas& Screen;
    const Rect& Station;
    bool IsReady;

    bool operator()(Vec2 pixel) const {
        const Vec2 point = Screen.Unmap({pixel.X, pixel.Y, 0, 0}).Position() - Station.Position();
        return point.Y > 170 || (IsReady && point.Y > 50 && point.X > 70 && point.X < 290);
    }
};

}  // namespace

// The pictures from back to front, then the controls from front to back: what the player sees takes the press.
void Truck0KitchenView::Draw(const Canvas& screen, const Run& run) {
    DrawNoodles(screen, run);
    DrawIngredients(screen, run);
    DrawPlate(screen, run);
    DrawTea(screen, run);

    TouchNoodles(screen, run);
    TouchTea(screen, run);
    TouchIngredients(screen, run);
    const auto now = run.NowMilliseconds();
    const Presentation::GameplayTipJarState jar{run.Rules().PendingTipEventCount(), tipsTakenAt, tipsRemindedAt};
    if (Presentation::GameplayTipJarView::Draw(screen, TipJar, jar, now)) {
        tipsTakenAt = now;
        press(CollectTips);
    }
}

void Truck0KitchenView::DrawNoodles(const Canvas& screen, const Run& run) {
    const auto now = run.NowMilliseconds();
    const auto& states = run.Rules().NoodleStations();
    for (std::size_t station = 0; station < states.size(); ++station) {
        if (states[station] != NoodleStationState::Cooking) cookingSince[station] = -1;
        else if (cookingSince[station] < 0) cookingSince[station] = now;
        screen.Art(PotArt(states[station], now - cookingSince[station]), NoodleStations[station]);
    }
    for (std::size_t station = 0; station < states.size(); ++station)
        if (cookingSince[station] >= 0)
            Truck0SteamView::Draw(screen, static_cast<int>(station), now - cookingSince[station]);
}

void Truck0KitchenView::TouchNoodles(const Canvas& screen, const Run& run) const {
    for (const std::size_t station : {2, 3, 0, 1}) {  // the front row first
        const auto state = run.Rules().NoodleStations()[station];
        if (state == NoodleStationState::Locked) continue;
        const bool isReady = state == NoodleStationState::Ready;
        auto control = StartNoodles[station];
        if (isReady) control.Command = Kinds::TakeNoodles;
        const PotShape pot{screen, NoodleStations[station], isReady};
        if (screen.Button(control.Id, pot.Station, true, std::cref(pot))) press(control);
    }
}

void Truck0KitchenView::DrawIngredients(const Canvas& screen, const Run& run) const {
    const auto& truck = run.Truck();
    screen.Art("Truck0/gameplay/addon/addon-shelf", AddonShelf);
    screen.Art("Truck0/gameplay/main1", Broth);
    for (const auto& ingredient : Ingredients) {
        if (IsUnlocked(*truck.RecipeLoadout, ingredient.ItemId)) screen.Art(ingredient.Art, ingredient.Area);
        else if (!ingredient.LockedArt.empty()) screen.Art(ingredient.LockedArt, ingredient.LockedArea);
    }
    for (std::size_t bowl = 0; bowl < Bowls.size(); ++bowl)
        if (const std::string_view id = PlaceBowl[bowl].Target; truck.RecipeLoadout->IsBowlUnlocked(id))
            screen.Art(BowlArt[bowl][Truck0DishView::BowlTier(truck, id)], Bowls[bowl]);
}

void Truck0KitchenView::TouchIngredients(const Canvas& screen, const Run& run) const {
    const auto touch = [&](const Truck0Control& control, const Rect& area) {
        if (screen.Button(control.Id, area)) press(control);
    };
    const auto& recipes = *run.Truck().RecipeLoadout;
    for (const auto& ingredient : Ingredients)
        if (IsUnlocked(recipes, ingredient.ItemId)) touch(ingredient.Control, ingredient.Hit());
    touch(AddBroth, Expanded(Broth, 10));
    for (std::size_t bowl = 0; bowl < Bowls.size(); ++bowl)
        if (recipes.IsBowlUnlocked(PlaceBowl[bowl].Target)) touch(PlaceBowl[bowl], Expanded(Bowls[bowl], 12));
    touch(Serve, PlateHit);
}

void Truck0KitchenView::DrawPlate(const Canvas& screen, const Run& run) const {
    screen.Art("Truck0/gameplay/assemble-plate", AssemblyPlate);
    const auto& plate = run.Rules().Plate();
    if (plate.HasBowl())
        Truck0DishView::Draw(screen, AssembledDish, 1,
            {plate.BowlId, plate.HasNoodles, plate.HasBroth, plate.SideId, plate.AddonIds}, run.Truck());
}

void Truck0KitchenView::DrawTea(const Canvas& screen, const Run& run) const {
    const auto& truck = run.Truck();
    const auto& set = truck.TeaSetTier > 0 ? FineTeaSet : PlainTeaSet;
    const auto& cups = run.Rules().TeaCups();
    const auto pouring = std::ranges::find(cups, TeaCupState::Pouring);

    screen.Art("Truck0/gameplay/smalldish/teaplate", TeaTray);
    if (pouring == cups.end()) screen.Art(set.Pot, TeaPot);
    if (truck.IsDecorationOwned("d11")) screen.Art("Truck0/gameplay/deco/t0-d11", {3206, 1492, 184, 196});
    for (std::size_t cup = 0; cup < cups.size(); ++cup)
        if (cups[cup] != TeaCupState::Locked && cups[cup] != TeaCupState::Recovering)
            screen.Art(cups[cup] == TeaCupState::Empty ? set.EmptyCup : set.FullCup, TeaCups[cup]);
    if (pouring != cups.end()) screen.Art(set.PouringPot, PouringPot(TeaCups[pouring - cups.begin()]));
}

void Truck0KitchenView::TouchTea(const Canvas& screen, const Run& run) const {
    const auto touch = [&](const Truck0Control& control, const Rect& area) {
        if (screen.Button(control.Id, area)) press(control);
    };
    // The touch area of the pot reaches over a cup. Only one that can be served is meant there.
    const auto cups = run.Rules().TeaCups();
    for (std::size_t cup = 0; cup < cups.size(); ++cup)
        if (cups[cup] == TeaCupState::Full) touch(ServeTea[cup], TeaCups[cup]);
    touch(PourTea, TeaPotHit);
    for (std::size_t cup = 0; cup < cups.size(); ++cup)
        if (cups[cup] == TeaCupState::Empty || cups[cup] == TeaCupState::Pouring) touch(ServeTea[cup], TeaCups[cup]);
}

}  // namespace Pelmora::Truck0::Engine
