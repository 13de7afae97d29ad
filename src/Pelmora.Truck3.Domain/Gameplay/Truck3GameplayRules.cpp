/*
 * Runs the kitchen of the bundt-cake truck as a set of small state machines for pans, ovens, the
 * board and the cup slots. A player's command goes through HandleKitchenCommand to one handler,
 * which either rejects it before changing anything or updates the state. Baking and filling also
 * schedule an action, which HandleKitchenAction later uses to mark the device as ready. A cake
 * moves from pan to oven to board to customer, a drink from its slot straight to a customer.
 * TakeOrder decides what customers want, and CaptureOutcomeCanonical writes the resulting state as
 * text.
 */
#include "Pelmora.Truck3.Domain/Gameplay/Truck3GameplayRules.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Core.Domain/Random/OrderCompositionPolicy.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Truck3.Domain/Gameplay/CakeCommands.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Truck3::Domain {

using namespace Core::Domain;
using Phase = CakeAssemblyPhase;
using Handling = CommandHandlingResult;

namespace {

constexpr auto DeviceCompletion = ScheduledActionPriorities::DeviceCompletion;
// CakeLoadout::Canonical names the policy for random-sized waves without reading this flag, so
// changing only the flag would leave that text wrong.
constexpr bool RandomSizedWaves = true;
// The position is both the index in the player's command and the number in the random stream's
// name, so the order matters.
constexpr ChocolateAddon DrinkAddons[] = {ChocolateAddon::Addon0, ChocolateAddon::Addon1};

// The names of the states in recorded runs, in the order of the enums.
constexpr const char* PanNames[] = {"Locked", "Empty", "Mixture", "InOven"};
constexpr const char* OvenNames[] = {"Locked", "Empty", "Baking", "Ready"};
constexpr const char* SlotNames[] = {"Locked", "Empty", "Filling", "Ready"};
constexpr const char* PhaseNames[] = {"Empty", "Cake", "Creamed"};

// Handlers use the result as an unchecked array index, so they must test for an empty result
// first.
std::optional<std::int32_t> ParseIndex(std::string_view target, std::size_t count) {
    return IndexedId::Parse(target, "", static_cast<std::int32_t>(count));
}

// Opens the first count devices and leaves the others as they are. The index is not checked here;
// the ranges in CakeLoadout limit the counts.
template <class Device, class State>
void Unlock(Device& devices, std::int32_t count, State state) {
    for (std::int32_t i = 0; i < count; ++i) devices[static_cast<std::size_t>(i)].State = state;
}

std::size_t At(std::int32_t index) {
    return static_cast<std::size_t>(index);
}

template <class Devices, class Text>
std::string TextOf(const Devices& devices, Text&& text) {
    std::vector<std::string> parts;
    for (const auto& device : devices) parts.push_back(text(device));
    return Platform::Join(parts, ",");
}

}  // namespace

// The base is initialized before the loadout member, so it must read the parameter, which is moved
// from only afterwards. The body must use the member.
Truck3GameplayRules::Truck3GameplayRules(CakeLoadout cakeLoadout)
    : QueuedKitchenRules({.TruckId = "truck3",
          .DishName = "Bundt Cake",
          .ArrivalWaves = ConservedTripletArrivalSequence(
              ArrivalWave::OfMeanInterval(cakeLoadout.ArrivalInterval), RandomSizedWaves),
          .ArrivalInterval = cakeLoadout.ArrivalInterval,
          .Patience = cakeLoadout.Patience,
          .BaseOrderScoreUnits = cakeLoadout.BaseOrderScoreUnits,
          .TimeoutDebtUnits = cakeLoadout.TimeoutDebtUnits,
          .HasHalfCoins = true}),
      loadout(std::move(cakeLoadout)) {
    Unlock(pans, loadout.PanCount, CakePanState::Empty);
    Unlock(ovens, loadout.OvenCount, CakeOvenState::Empty);
    Unlock(drinks, loadout.DrinkSlotCount, ChocolateSlotState::Empty);
}

// The hash covers the version of the rules and every setting in the loadout's text, so a change to
// either gives a different configuration.
RunConfiguration Truck3GameplayRules::Configuration() const {
    return {"truck3-research-v2", Platform::Sha256Hex(Version + ("\n" + loadout.Canonical()))};
}

Handling Truck3GameplayRules::HandleKitchenCommand(const GameplayCommand& command) {
    using Rules = Truck3GameplayRules;
    // A new command needs an entry here. CollectTips has none, so this method would reject it as
    // unsupported.
    static constexpr std::pair<std::string_view, Handling (Rules::*)(const std::string&)> handlers[] = {
        {CakeCommands::FillPan, &Rules::FillPan},
        {CakeCommands::BakePan, &Rules::BakePan},
        {CakeCommands::TakeCake, &Rules::TakeCake},
        {CakeCommands::Cream, &Rules::AddCream},
        {CakeCommands::Addon, &Rules::AddTopping},
        {CakeCommands::Submit, &Rules::Submit},
        {CakeCommands::Discard, &Rules::Discard},
        {CakeCommands::FillCup, &Rules::FillCup},
        {CakeCommands::DrinkAddon, &Rules::AddToDrink},
        {CakeCommands::ServeDrink, &Rules::ServeDrink},
    };
    for (const auto& [kind, handler] : handlers)
        if (command.Kind == kind) return (this->*handler)(command.TargetId);
    return Handling::Rejected("unsupported-command");
}

// The kinds must equal the texts that BakePan and FillCup pass to Schedule, and the index is the
// device's position that they pass as its id.
bool Truck3GameplayRules::HandleKitchenAction(std::string_view kind, std::int32_t index, Effects& effects) {
    if (kind == "oven") {
        ovens.at(At(index)).State = CakeOvenState::Ready;
        // Counts a cake when it is done, not when it is taken, so a cake left in the oven is in
        // bakedCakes but not in takenCakes.
        ++bakedCakes;
        effects.Emit("truck3.oven.ready", std::to_string(index));
    } else if (kind == "chocolate") {
        drinks.at(At(index)).State = ChocolateSlotState::Ready;
        ++filledChocolates;
        effects.Emit("truck3.chocolate.ready", std::to_string(index));
    } else {
        return false;  // unknown kind
    }
    return true;
}

// Pans and ovens

Handling Truck3GameplayRules::FillPan(const std::string& target) {
    const auto flavor = ParseIndex(target, 2);
    if (!flavor) return Handling::Rejected("invalid-flavor");
    if (*flavor == 1 && !loadout.ChocolateUnlocked) return Handling::Rejected("ingredient-locked");
    // The player chooses only the flavor; the first empty pan gets the mixture.
    const auto pan = std::ranges::find(pans, CakePanState::Empty, &CakePan::State);
    if (pan == pans.end()) return Handling::Rejected("no-empty-pan");
    *pan = {CakePanState::Mixture, *flavor};
    return Handling::Accepted({"truck3.pan.filled", std::to_string(pan - pans.begin())});
}

Handling Truck3GameplayRules::BakePan(const std::string& target) {
    const auto index = ParseIndex(target, pans.size());
    if (!index) return Handling::Rejected("invalid-pan");
    auto& pan = pans[At(*index)];
    if (pan.State != CakePanState::Mixture) return Handling::Rejected("pan-not-filled");
    const auto oven = std::ranges::find(ovens, CakeOvenState::Empty, &CakeOven::State);
    if (oven == ovens.end()) return Handling::Rejected("no-empty-oven");
    // Pan and oven now refer to each other by index. TakeCake needs the oven's PanIndex to find
    // the flavor and to free the right pan.
    pan.State = CakePanState::InOven;
    pan.OvenIndex = static_cast<std::int32_t>(oven - ovens.begin());
    *oven = {CakeOvenState::Baking, *index, Now() + loadout.BakingMilliseconds()};
    const auto ovenId = std::to_string(pan.OvenIndex);
    Effects effects;
    effects.Emit("truck3.oven.started", ovenId);
    // The action is due exactly at EndsAt: a start at 10'000 ends at 14'000 with the fast oven and
    // at 16'000 without it.
    effects.Schedule(oven->EndsAt, DeviceCompletion, "oven", ovenId);
    return Handling::Accepted(std::move(effects));
}

Handling Truck3GameplayRules::TakeCake(const std::string& target) {
    const auto index = ParseIndex(target, ovens.size());
    if (!index) return Handling::Rejected("invalid-oven");
    auto& oven = ovens[At(*index)];
    if (oven.State != CakeOvenState::Ready) return Handling::Rejected("oven-not-ready");
    // While the board is occupied, the finished cake stays where it is and blocks both its oven
    // and its pan.
    if (assemblyPhase != Phase::Empty) return Handling::Rejected("assembly-occupied");
    auto& pan = pans[At(oven.PanIndex)];
    assemblyPhase = Phase::Cake;
    // The flavor must be copied before the pan is reset on the next line.
    assemblyFlavor = pan.Flavor;
    pan = {CakePanState::Empty};
    // Sets single fields rather than the whole oven, so that EndsAt keeps its value for the
    // outcome text.
    oven.State = CakeOvenState::Empty;
    oven.PanIndex = -1;
    ++takenCakes;
    return Handling::Accepted({"truck3.cake.taken", target});
}

// The board

Handling Truck3GameplayRules::AddCream(const std::string&) {
    // This also rejects a second layer of cream, because the phase is then already Creamed.
    if (assemblyPhase != Phase::Cake) return Handling::Rejected("cream-requires-cake");
    assemblyPhase = Phase::Creamed;
    return Handling::Accepted({"truck3.cream.added"});
}

Handling Truck3GameplayRules::AddTopping(const std::string& target) {
    const auto addon = ParseIndex(target, 3);
    if (!addon) return Handling::Rejected("invalid-addon");
    // Comes before the phase check, so a locked topping gives "ingredient-locked" even if the
    // board is empty.
    if (!loadout.IsAddonUnlocked(*addon)) return Handling::Rejected("ingredient-locked");
    if (assemblyPhase != Phase::Creamed) return Handling::Rejected("cream-required");
    if (assemblyAddon >= 0) return Handling::Rejected("addon-already-added");
    assemblyAddon = *addon;
    return Handling::Accepted({"truck3.cake.addon", target});
}

Handling Truck3GameplayRules::Submit(const std::string&) {
    if (assemblyPhase != Phase::Creamed) return Handling::Rejected("incomplete");
    // Must come before ClearAssembly, which sets the flavor to -1, a value that CakeRecipe
    // refuses.
    const CakeRecipe cake(assemblyFlavor, assemblyAddon);
    ClearAssembly();
    // Flavor and topping must both match: a plain cake does not satisfy an order with a topping,
    // nor the reverse. Without a match the cake is still gone, so the command is accepted and
    // counts as a mistake.
    if (auto* customer = FindForDish([&](const auto& it) { return OrderOf(it).Recipe == cake; }))
        return DeliverDish(
            *customer, loadout.SalePrices.CakePriceHalfUnits(cake, loadout.AddonTiers), "cake.delivered");
    ++discardedCakes;
    RecordMistake(RunMistakeKind::UnmatchedDelivery, "truck3.cake.unmatched");
    return Handling::Accepted({"truck3.cake.unmatched"});
}

Handling Truck3GameplayRules::Discard(const std::string&) {
    constexpr const char* Event = "truck3.assembly.discarded";
    // Discarding from an empty board must not count as a cake or a mistake.
    if (assemblyPhase == Phase::Empty) return Handling::Rejected("empty-assembly");
    ClearAssembly();
    ++discardedCakes;
    RecordMistake(RunMistakeKind::PlayerTrash, Event);
    return Handling::Accepted({Event});
}

void Truck3GameplayRules::ClearAssembly() {
    assemblyPhase = Phase::Empty;
    assemblyFlavor = assemblyAddon = -1;
}

// Hot chocolate

Handling Truck3GameplayRules::FillCup(const std::string&) {
    // The cup belongs to no customer yet; ServeDrink looks for a matching one later.
    const auto slot = std::ranges::find(drinks, ChocolateSlotState::Empty, &ChocolateSlot::State);
    if (slot == drinks.end()) return Handling::Rejected("no-empty-cup-slot");
    *slot = {ChocolateSlotState::Filling, {}, Now() + ChocolateMilliseconds};
    const auto slotId = std::to_string(slot - drinks.begin());
    Effects effects;
    effects.Emit("truck3.chocolate.started", slotId);
    effects.Schedule(slot->EndsAt, DeviceCompletion, "chocolate", slotId);
    return Handling::Accepted(std::move(effects));
}

Handling Truck3GameplayRules::AddToDrink(const std::string& target) {
    const auto index = ParseIndex(target, std::size(DrinkAddons));
    if (!index) return Handling::Rejected("invalid-addon");
    const auto addon = DrinkAddons[*index];
    if (!loadout.DrinkAddons.Has(addon)) return Handling::Rejected("ingredient-locked");
    // Takes the first ready cup that lacks this add-on. If cups 0 and 1 are ready and plain,
    // choosing marshmallows twice puts them in cup 0, then in cup 1.
    const auto slot = std::ranges::find_if(
        drinks, [&](const auto& it) { return it.State == ChocolateSlotState::Ready && !it.Addons.Has(addon); });
    if (slot == drinks.end()) return Handling::Rejected("no-eligible-ready-cup");
    slot->Addons.Add(addon);
    return Handling::Accepted({"truck3.chocolate.addon", std::to_string(slot - drinks.begin())});
}

Handling Truck3GameplayRules::ServeDrink(const std::string& target) {
    const auto index = ParseIndex(target, drinks.size());
    if (!index) return Handling::Rejected("invalid-cup");
    auto& slot = drinks[At(*index)];
    if (slot.State != ChocolateSlotState::Ready) return Handling::Rejected("cup-not-ready");
    // Takes the add-ons out and frees the slot before looking for a customer, so the slot is empty
    // whether or not the drink matches.
    const auto drink = std::exchange(slot.Addons, {});
    slot.State = ChocolateSlotState::Empty;
    // Includes drinks that match nobody; those are counted in discardedChocolates as well.
    ++servedChocolates;
    // The sets must be equal, so an extra add-on spoils the match. An order without a drink can
    // have an empty set too, so this test alone does not tell it from an order for a plain drink.
    if (auto* customer = FindForSide([&](const auto& it) { return OrderOf(it).DrinkAddons == drink; }))
        return DeliverSide(
            *customer, loadout.SalePrices.DrinkPriceHalfUnits(drink, loadout.CupTier()), "chocolate.delivered");
    ++discardedChocolates;
    RecordMistake(RunMistakeKind::UnmatchedDelivery, "truck3.chocolate.unmatched");
    return Handling::Accepted({"truck3.chocolate.unmatched", target});
}

// Orders

bool Truck3GameplayRules::TakeOrder(std::int64_t sequence) {
    using namespace OrderRandomSampler;
    if (const auto& script = loadout.ScriptedOrders; !script.empty()) {
        // The sequence starts at 1 and the script repeats: with three scripted orders, customer 4
        // gets index (4 - 1) % 3 = 0, the first order again.
        orders.push_back(script[static_cast<std::size_t>(sequence - 1) % script.size()]);
        return orders.back().WantsDrink;
    }

    // While chocolate is locked, nothing is drawn from this stream.
    const auto flavor = loadout.ChocolateUnlocked ? RejectionIndex(Random("order.flavor"), 2) : 0;
    // Lists the possible choices, so that a locked topping cannot be drawn. Tiers {-1, 0, 1} give
    // {-1, 1, 2}, and a drawn index of 1 then means topping 1.
    std::vector<std::int32_t> toppings{-1};  // -1: no topping
    for (std::int32_t addon = 0; addon < 3; ++addon)
        if (loadout.IsAddonUnlocked(addon)) toppings.push_back(addon);
    const auto topping = RejectionIndex(Random("order.cake-addon"), static_cast<std::int32_t>(toppings.size()));
    auto& order = orders.emplace_back(CakeOrder{CakeRecipe(flavor, toppings[At(topping)])});

    const auto permille = [this](std::string_view stream) { return RejectionPermille(Random(stream)); };
    // Converts percent to permille: two drink slots give 60 percent, which is passed as 600.
    order.WantsDrink =
        OrderCompositionPolicy::IncludeIndependently(10 * loadout.DrinkProbabilityPercent(), "order.drink", permille);
    if (!order.WantsDrink) return false;
    constexpr std::int32_t AddonPermille = 300;
    // Each add-on has its own stream and its own chance of 300 in 1000, so an order can have none,
    // one or both. A draw of 299 adds it, 300 does not. A locked add-on is skipped before its
    // draw.
    for (std::size_t i = 0; i < std::size(DrinkAddons); ++i)
        if (loadout.DrinkAddons.Has(DrinkAddons[i]) &&
            permille("order.drink-addon." + std::to_string(i)) < AddonPermille)
            order.DrinkAddons.Add(DrinkAddons[i]);
    return true;
}

// Counts what goes beyond a plain creamed cake: one for a topping, one for a drink and one for
// each add-on in it. The order "1:0:True:3" gives 1 + 1 + 2 = 4.
std::int32_t Truck3GameplayRules::ExtraComponents(const QueuedCustomer& customer) const {
    const auto& order = OrderOf(customer);
    return (order.Recipe.Addon >= 0) + (order.WantsDrink ? 1 + order.DrinkAddons.Count() : 0);
}

// Empties the kitchen at the end of a run. Keeps the times in EndsAt, because recorded runs contain them.
void Truck3GameplayRules::ClearKitchen() {
    // Changes no counters and records no mistake, so food left at the end is not counted as
    // discarded.
    ClearAssembly();
    // Locked devices are skipped in all three loops, since setting them to Empty would unlock
    // them.
    for (auto& pan : pans)
        if (pan.State != CakePanState::Locked) pan = {CakePanState::Empty};
    for (auto& oven : ovens)
        if (oven.State != CakeOvenState::Locked) oven = {CakeOvenState::Empty, -1, oven.EndsAt};
    for (auto& slot : drinks)
        if (slot.State != ChocolateSlotState::Locked) slot = {ChocolateSlotState::Empty, {}, slot.EndsAt};
}

// Joins fields with "|", devices or customers with ",", and the parts of one with ":". The order
// of the fields is part of the result, so a moved or added field changes the text of every run.
std::string Truck3GameplayRules::CaptureOutcomeCanonical() const {
    using Platform::ToText;
    const auto flag = [](bool value) { return value ? "True" : "False"; };
    const auto join = [](std::initializer_list<std::string> parts) {
        return Platform::Join({parts.begin(), parts.size()}, ":");
    };
    // The lookup has no range check, so a new state needs a name at the same position in its
    // array.
    const auto name = [](const auto& names, auto state) { return names[static_cast<std::size_t>(state)]; };
    const auto& tips = Tips();
    // Until there is a settlement, the field for the total coins contains "pending".
    const std::string fields[] = {Version, loadout.Canonical(), name(PhaseNames, assemblyPhase), ToText(assemblyFlavor),
        ToText(assemblyAddon),
        TextOf(pans,
            [&](const auto& it) { return join({name(PanNames, it.State), ToText(it.Flavor), ToText(it.OvenIndex)}); }),
        TextOf(ovens,
            [&](const auto& it) { return join({name(OvenNames, it.State), ToText(it.PanIndex), ToText(it.EndsAt)}); }),
        TextOf(drinks,
            [&](const auto& it) { return join({name(SlotNames, it.State), it.Addons.Names(), ToText(it.EndsAt)}); }),
        ToText(bakedCakes), ToText(takenCakes), ToText(filledChocolates), ToText(servedChocolates),
        ToText(discardedCakes), ToText(discardedChocolates), ToText(OrderIncome()), ToText(CompletedOrders()),
        ToText(TimedOutOrders()), ToText(UnresolvedOrders()), ToText(GrossScoreUnits()), ToText(FailureDebtUnits()),
        ToText(tips.PendingCount()), ToText(tips.PendingCoins()), ToText(tips.CollectedCoins()),
        ToText(tips.LostCoins()), Settlement() ? ToText(Settlement()->TotalCoins) : "pending",
        TextOf(Customers(), [&](const auto& it) {
            const auto& order = OrderOf(it);
            // The recipe's text contains a colon itself, so flavor and topping take two places in
            // a customer's entry.
            return join({it.Id(), Platform::EnumName(it.State), order.Recipe.Text(), ToText(order.DrinkAddons.Bits()),
                flag(it.WantsSide), ToText(it.Slot), ToText(it.WaitingSince), flag(it.DishDelivered),
                flag(it.SideDelivered)});
        })};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck3::Domain
