/*
 * Plays a whole turn of the cake kitchen by pressing commands until nothing more is to be done at
 * this moment. Act goes through baking, tips, cakes and drinks in that order. The helpers share no
 * state of their own: they read `rules` again between presses, so each press must take effect on
 * the same run before it returns.
 */
#include "Pelmora.Research/Truck3/CakePlayer.h"

#include <algorithm>
#include <array>

#include "Pelmora.Truck3.Domain/Gameplay/CakeCommands.h"

namespace Pelmora::Research::CakePlayer {

using Core::Domain::QueuedCustomer;
using Core::Domain::QueuedCustomerState;
using namespace Truck3::Domain;
using namespace CakeCommands;

namespace {

std::string Id(std::size_t index) {
    return std::to_string(index);
}

// The flavour that the next customers lack; what is baking is promised to those before them.
std::int32_t NextFlavor(const Truck3GameplayRules& rules) {
    std::array<int, 2> promised{};
    // A pan counts from the moment it has a flavor, whether its cake is still mixture or already
    // done.
    for (const auto& pan : rules.Pans())
        if (pan.Flavor >= 0) ++promised[static_cast<std::size_t>(pan.Flavor)];
    for (const auto& customer : rules.Customers()) {
        // The comparison relies on the order of the enumerators: states after Waiting are left
        // out, Waiting and those before it count.
        if (customer.State > QueuedCustomerState::Waiting || customer.DishDelivered) continue;
        const auto flavor = rules.OrderOf(customer).Recipe.Flavor;
        // With pans of flavors 0, 0 and 1 and customers who want 0, 1 and 1, the first two use up
        // one cake each; the third finds 0 left for flavor 1, so 1 is returned.
        if (promised[static_cast<std::size_t>(flavor)]-- <= 0) return flavor;
    }
    // Everybody is provided for, so the pan gets flavor 0 as stock.
    return 0;
}

void Bake(const Truck3GameplayRules& rules, const Press& press) {
    // NextFlavor is asked anew for each pan, because the pan just filled now counts as promised.
    // The loop ends when the presses have used up the empty pans.
    while (std::ranges::find(rules.Pans(), CakePanState::Empty, &CakePan::State) != rules.Pans().end())
        press(FillPan, std::to_string(NextFlavor(rules)));
    // The ovens are searched again for each pan, since the previous press may have taken the last
    // empty one.
    for (std::size_t pan = 0; pan < rules.Pans().size(); ++pan)
        if (rules.Pans()[pan].State == CakePanState::Mixture &&
            std::ranges::find(rules.Ovens(), CakeOvenState::Empty, &CakeOven::State) != rules.Ovens().end())
            press(BakePan, Id(pan));
}

void ServeCakes(const Truck3GameplayRules& rules, const Press& press) {
    // A cake left on the counter would be in the way of TakeCake below.
    if (rules.AssemblyPhase() != CakeAssemblyPhase::Empty) press(Discard, "");
    for (std::size_t oven = 0; oven < rules.Ovens().size(); ++oven) {
        if (rules.Ovens()[oven].State != CakeOvenState::Ready) continue;
        const auto flavor = rules.Pans()[static_cast<std::size_t>(rules.Ovens()[oven].PanIndex)].Flavor;
        bool isSomebodyWaiting = false;
        const auto wanted = std::ranges::find_if(rules.Customers(), [&](const QueuedCustomer& it) {
            const bool waits = it.State == QueuedCustomerState::Waiting && !it.DishDelivered;
            isSomebodyWaiting |= waits;
            return waits && rules.OrderOf(it).Recipe.Flavor == flavor;
        });
        // While nobody waits for a cake, it stays in the oven as stock. If people wait but none of
        // them wants this flavor, it is taken out and thrown away.
        if (!isSomebodyWaiting) continue;
        press(TakeCake, Id(oven));
        if (wanted == rules.Customers().end()) {
            press(Discard, "");
            continue;
        }
        const auto addon = rules.OrderOf(*wanted).Recipe.Addon;
        press(Cream, "");
        if (addon >= 0) press(Addon, std::to_string(addon));
        press(Submit, "");
    }
}

void ServeDrinks(const Truck3GameplayRules& rules, const Press& press) {
    while (std::ranges::find(rules.Drinks(), ChocolateSlotState::Empty, &ChocolateSlot::State) != rules.Drinks().end())
        press(FillCup, "");
    const auto thirsty = std::ranges::find_if(rules.Customers(), [](const QueuedCustomer& it) {
        return it.State == QueuedCustomerState::Waiting && it.WantsSide && !it.SideDelivered;
    });
    const auto cup = std::ranges::find(rules.Drinks(), ChocolateSlotState::Ready, &ChocolateSlot::State);
    if (thirsty == rules.Customers().end() || cup == rules.Drinks().end()) return;
    // What is added goes into the first cup that lacks it.
    const auto wanted = rules.OrderOf(*thirsty).DrinkAddons;
    // `cup` is the first ready cup, and an add-on is pressed only if this cup lacks it. So the
    // add-on goes into the same cup that is served below.
    if (wanted.Has(ChocolateAddon::Addon0) && !cup->Addons.Has(ChocolateAddon::Addon0)) press(DrinkAddon, "0");
    if (wanted.Has(ChocolateAddon::Addon1) && !cup->Addons.Has(ChocolateAddon::Addon1)) press(DrinkAddon, "1");
    press(ServeDrink, Id(static_cast<std::size_t>(cup - rules.Drinks().begin())));
}

}  // namespace

void Act(const Truck3GameplayRules& rules, const Press& press) {
    Bake(rules, press);
    if (rules.Tips().PendingCount() >= 3) press(CollectTips, "");
    ServeCakes(rules, press);
    ServeDrinks(rules, press);
}

}  // namespace Pelmora::Research::CakePlayer
