#include "Pelmora.Truck0.Engine/Gameplay/Truck0KitchenView.h"

#include <algorithm>

#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0DishView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0SteamView.h"

namespace Pelmora::Truck0::Engine {

using namespace Truck0KitchenLayout;
using Application::Truck0GameplayController;
using Application::Truck0ShopGameplayLoadout;
using Domain::NoodleStationState;
using Domain::TeaCupState;

namespace {

constexpr std::int64_t BoilingMilliseconds = 200;  // of each picture

std::string_view PotArt(NoodleStationState state, std::int64_t cookingMilliseconds) {
    switch (state) {
    case NoodleStationState::Locked: return "Truck0/gameplay/main0/pot-unlocked";
    case NoodleStationState::Empty: return "Truck0/gameplay/main0/pot0";
    case NoodleStationState::Ready: return "Truck0/gameplay/main0/pot2";
    case NoodleStationState::Cooking: break;
    }
    return cookingMilliseconds / BoilingMilliseconds % 2 ? "Truck0/gameplay/main0/pot1-1" : "Truck0/gameplay/main0/pot1-0";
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

}  // namespace

void Truck0KitchenView::Control(const Canvas& screen, const Truck0Control& control, const Rect& area) const {
    if (screen.Button(control.Id, area)) press(control);
}

// Of two controls that overlap the one that is drawn here first takes the press.
void Truck0KitchenView::Draw(const Canvas& screen, const Truck0GameplayController& run) {
    const auto& truck = *run.ShopGameplayLoadout();
    DrawNoodles(screen, run);
    DrawIngredients(screen, truck);
    DrawBowls(screen, truck);
    DrawPlate(screen, run);
    DrawTea(screen, run);
    DrawTips(screen, run);
}

void Truck0KitchenView::DrawNoodles(const Canvas& screen, const Truck0GameplayController& run) {
    const auto now = run.NowMilliseconds();
    const auto states = run.Rules().NoodleStations();  // as they are before a press
    for (std::size_t station = 0; station < states.size(); ++station) {
        const bool cooks = states[station] == NoodleStationState::Cooking;
        if (!cooks) cookingSince[station] = -1;
        else if (cookingSince[station] < 0) cookingSince[station] = now;

        screen.Art(PotArt(states[station], now - cookingSince[station]), NoodleStations[station]);
        if (states[station] == NoodleStationState::Locked) continue;
        auto control = StartNoodles[station];
        if (states[station] == NoodleStationState::Ready) control.Command = Kinds::TakeNoodles;
        Control(screen, control, NoodleStations[station]);
    }
    for (std::size_t station = 0; station < states.size(); ++station)
        if (cookingSince[station] >= 0) Truck0SteamView::Draw(screen, static_cast<int>(station), now - cookingSince[station]);
}

void Truck0KitchenView::DrawIngredients(const Canvas& screen, const Truck0ShopGameplayLoadout& truck) const {
    screen.Art("Truck0/gameplay/addon/addon-shelf", AddonShelf);
    screen.Art("Truck0/gameplay/main1", Broth);
    for (const auto& ingredient : Ingredients) {
        if (IsUnlocked(*truck.RecipeLoadout, ingredient.ItemId)) {
            screen.Art(ingredient.Art, ingredient.Area);
            Control(screen, ingredient.Control, ingredient.Hit());
        } else if (!ingredient.LockedArt.empty()) {
            screen.Art(ingredient.LockedArt, ingredient.LockedArea);
        }
    }
    Control(screen, AddBroth, Expanded(Broth, 10));
}

void Truck0KitchenView::DrawBowls(const Canvas& screen, const Truck0ShopGameplayLoadout& truck) const {
    for (std::size_t bowl = 0; bowl < Bowls.size(); ++bowl) {
        const std::string_view id = PlaceBowl[bowl].Target;
        if (!truck.RecipeLoadout->IsBowlUnlocked(id)) continue;
        screen.Art(BowlArt[bowl][Truck0DishView::BowlTier(truck, id)], Bowls[bowl]);
        Control(screen, PlaceBowl[bowl], Expanded(Bowls[bowl], 12));
    }
}

void Truck0KitchenView::DrawPlate(const Canvas& screen, const Truck0GameplayController& run) const {
    screen.Art("Truck0/gameplay/assemble-plate", AssemblyPlate);
    const auto& plate = run.Rules().Plate();
    if (plate.HasBowl())
        Truck0DishView::Draw(screen, AssembledDish, 1,
            {plate.BowlId, plate.HasNoodles, plate.HasBroth, plate.SideId, plate.AddonIds}, *run.ShopGameplayLoadout());
    Control(screen, Serve, PlateHit);
}

void Truck0KitchenView::DrawTea(const Canvas& screen, const Truck0GameplayController& run) const {
    const auto& truck = *run.ShopGameplayLoadout();
    const auto& set = truck.TeaSetTier > 0 ? FineTeaSet : PlainTeaSet;
    const auto cups = run.Rules().TeaCups();
    const auto isPouring = [](TeaCupState cup) { return cup == TeaCupState::Pouring; };
    const auto isFull = [](TeaCupState cup) { return cup == TeaCupState::Full; };

    screen.Art("Truck0/gameplay/smalldish/teaplate", TeaTray);
    if (std::ranges::none_of(cups, isPouring)) screen.Art(set.Pot, TeaPot);
    if (truck.IsDecorationOwned("d11")) screen.Art("Truck0/gameplay/deco/t0-d11", {3206, 1492, 184, 196});
    for (std::size_t cup = 0; cup < cups.size(); ++cup) {
        if (cups[cup] == TeaCupState::Locked || cups[cup] == TeaCupState::Recovering) continue;
        screen.Art(cups[cup] == TeaCupState::Empty ? set.EmptyCup : set.FullCup, TeaCups[cup]);
        // A cup reaches into the touch area of the pot. Only one that can be served is meant there.
        if (isFull(cups[cup])) Control(screen, ServeTea[cup], TeaCups[cup]);
    }
    Control(screen, PourTea, Expanded(TeaPot, 16));
    for (std::size_t cup = 0; cup < cups.size(); ++cup) {
        if (cups[cup] == TeaCupState::Empty || isPouring(cups[cup])) Control(screen, ServeTea[cup], TeaCups[cup]);
        if (isPouring(cups[cup])) screen.Art(set.PouringPot, PouringPot(TeaCups[cup]));
    }
}

void Truck0KitchenView::DrawTips(const Canvas& screen, const Truck0GameplayController& run) {
    const auto now = run.NowMilliseconds();
    const int tips = run.Rules().PendingTipEventCount();
    if (!Presentation::GameplayTipJarView::Draw(screen, TipJar, {tips, tipsTakenAt, tipsRemindedAt}, now)) return;
    tipsTakenAt = now;
    press(CollectTips);
}

}  // namespace Pelmora::Truck0::Engine
