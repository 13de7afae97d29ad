/*
 * Plays the burger truck greedily, with all presses of one moment made in a single call. Act first
 * starts the grill and the fryer, then empties the tips, hands out fries and finally lets Build
 * work on one burger. Nothing is remembered between calls: each decision reads the rules, which
 * have to reflect a press as soon as it returns.
 */
#include "Pelmora.Research/Truck2/BurgerPlayer.h"

#include <algorithm>

#include "Pelmora.Truck2.Domain/Gameplay/BurgerCommands.h"

namespace Pelmora::Research::BurgerPlayer {

using Core::Domain::QueuedCustomer;
using Core::Domain::QueuedCustomerState;
using namespace Truck2::Domain;
using namespace BurgerCommands;

namespace {

// Makes a whole burger in one go or none at all, so leftovers on the counter are discarded first.
// A missing bun or patty ends the attempt, and a later call of Act tries again.
void Build(const Truck2GameplayRules& rules, const BurgerRecipe& burger, const Press& press) {
    const auto& patties = rules.Patties();
    const auto find = [&](PattyState state) { return std::ranges::find(patties, state); };
    const bool hasCheese = burger.Addons.Has(BurgerAddon::Cheese);
    const auto patty = find(hasCheese ? PattyState::CheeseReady : PattyState::Cooked);
    const auto bun = std::to_string(burger.Bun);
    const auto take = [&](auto slot) { press(Take, std::to_string(slot - patties.begin())); };
    if (rules.AssemblyPhase() != BurgerAssemblyPhase::Empty) press(Discard, "");
    if (rules.Trays()[static_cast<std::size_t>(burger.Bun)] != BunTrayState::Full) return;
    if (patty != patties.end()) {
        press(Bun, bun);
        if (burger.Addons.Has(BurgerAddon::Lettuce)) press(Lettuce, "");
        take(patty);
        if (burger.Addons.Has(BurgerAddon::Tomato)) press(Tomato, "");
        press(Bun, bun);
        press(Submit, "");
    } else if (hasCheese) {
        // One melting patty is enough for the one burger being made, so no second one is started
        // while it melts.
        if (find(PattyState::MeltingCheese) == patties.end()) press(Cheese, "");
    } else if (const auto spoilt = find(PattyState::CheeseReady);
        spoilt != patties.end() && find(PattyState::Cooking) == patties.end()) {
        // Cheese that nobody wants any more takes the last place.
        press(Bun, bun);
        // Taking the patty onto a bun and discarding both clears its place at the cost of a bun.
        // This happens only when no plain patty is ready or cooking.
        take(spoilt);
        press(Discard, "");
    }
}

}  // namespace

// The loop for the grill ends when no place is Empty, so each press of Cook must fill one before
// it returns.
void Act(const Truck2GameplayRules& rules, const Press& press) {
    while (std::ranges::find(rules.Patties(), PattyState::Empty) != rules.Patties().end()) press(Cook, "");
    if (rules.Fryer() == FryerState::Idle && rules.FriesInventory() < rules.Loadout().ShelfCapacity()) press(Fry, "");
    if (rules.Tips().PendingCount() >= 3) press(CollectTips, "");
    const auto next = [&](auto wants) {
        return std::ranges::find_if(rules.Customers(),
            [&](const QueuedCustomer& it) { return it.State == QueuedCustomerState::Waiting && wants(it); });
    };
    const auto hungry = next([](const auto& it) { return it.WantsSide && !it.SideDelivered; });
    if (rules.FriesInventory() > 0 && hungry != rules.Customers().end()) press(ServeFries, "");
    // Customers are searched again after the fries went out, because that press may have changed
    // the queue.
    const auto first = next([](const auto& it) { return !it.DishDelivered; });
    if (first != rules.Customers().end()) Build(rules, rules.RecipeOf(*first), press);
}

}  // namespace Pelmora::Research::BurgerPlayer
