/*
 * Runs the burger kitchen: the grill, the board on which one burger at a time is built, the fryer
 * and the orders. Each command goes through HandleKitchenCommand to a handler, which either
 * refuses it and changes nothing, or changes the state and returns events. Work that takes time is
 * scheduled, and HandleKitchenAction completes it. A burger goes from bottom bun to patty to top
 * bun, with optional lettuce below the patty and tomato above it; Submit then looks for a customer
 * who ordered exactly that.
 */
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Core.Domain/Random/OrderCompositionPolicy.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Truck2.Domain/Gameplay/BurgerCommands.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Truck2::Domain {

using namespace Core::Domain;
using Phase = BurgerAssemblyPhase;
using Handling = CommandHandlingResult;

namespace {

constexpr auto DeviceCompletion = ScheduledActionPriorities::DeviceCompletion;

// The names of the states in recorded runs, in the order of the enums.
constexpr const char* PattyNames[] = {"Locked", "Empty", "Cooking", "Cooked", "MeltingCheese", "CheeseReady"};
constexpr const char* TrayNames[] = {"Full", "TopOnly", "Replenishing"};
constexpr const char* PhaseNames[] = {"Empty", "Bottom", "Lettuce", "Patty", "Tomato", "Closed"};

// Callers refuse the command if this returns nothing, so a bad target never becomes an array
// index.
std::optional<std::size_t> ParseIndex(std::string_view target, std::int32_t count) {
    const auto index = IndexedId::Parse(target, "", count);
    return index ? std::optional(static_cast<std::size_t>(*index)) : std::nullopt;
}

// Joins the names with commas: a full classic tray and an opened potato tray give "Full,TopOnly".
template <class States, class Names>
std::string NamesOf(const States& states, const Names& names) {
    std::string text;
    for (const auto state : states) {
        if (!text.empty()) text += ',';
        text += names[static_cast<std::size_t>(state)];
    }
    return text;
}

}  // namespace

// C++ builds the base class before the members, so the settings above are read before
// `burgerLoadout` is moved from.
Truck2GameplayRules::Truck2GameplayRules(BurgerLoadout burgerLoadout)
    : QueuedKitchenRules({.TruckId = "truck2",
          .DishName = "Burger",
          .ArrivalWaves = burgerLoadout.ArrivalWaves(),
          .ArrivalInterval = burgerLoadout.ArrivalInterval,
          .Patience = burgerLoadout.Patience,
          .BaseOrderScoreUnits = burgerLoadout.BaseOrderScoreUnits,
          .TimeoutDebtUnits = burgerLoadout.TimeoutDebtUnits,
          .KeepsScore = burgerLoadout.Production}),  // a preview earns nothing
      loadout(std::move(burgerLoadout)) {
    // Opens only the slots that the truck has; the others keep their initial state. The loadout
    // limits the number to 4, the same limit that TakePatty uses.
    std::fill_n(patties.begin(), loadout.CookingSlots, PattyState::Empty);
}

// Gives 1 for fixed arrivals, 2 for waves in the old economy and 3 for the new economy. Fixed
// arrivals must be tested first: they also have the old economy and would otherwise give 2.
std::int32_t Truck2GameplayRules::Generation() const {
    return loadout.ArrivalMode == BurgerArrivalMode::LegacyFixed ? 1 : loadout.LegacyEconomy ? 2 : 3;
}

// The number in this text is 1 higher than Generation(). Never correct that, because recorded runs contain the text.
std::string Truck2GameplayRules::RulesVersion() const {
    return std::string("truck2-burger.") + Kind() + ".v" + std::to_string(Generation() + 1);
}

// The id contains Generation() itself, but the hashed text contains the higher number: generation
// 3 has an id that ends in "-v3" and hashes a version that ends in ".v4". A change to any part of
// the loadout's canonical text changes the hash.
RunConfiguration Truck2GameplayRules::Configuration() const {
    return {std::string("truck2-") + Kind() + "-v" + std::to_string(Generation()),
        Platform::Sha256Hex(RulesVersion() + "\n" + loadout.Canonical())};
}

Handling Truck2GameplayRules::HandleKitchenCommand(const GameplayCommand& command) {
    using Rules = Truck2GameplayRules;
    // A new command needs a constant in BurgerCommands and a row here. `CollectTips` has no row,
    // so this method would refuse it.
    static constexpr std::pair<std::string_view, Handling (Rules::*)(const std::string&)> handlers[] = {
        {BurgerCommands::Cook, &Rules::Cook},
        {BurgerCommands::Cheese, &Rules::AddCheese},
        {BurgerCommands::Take, &Rules::TakePatty},
        {BurgerCommands::Bun, &Rules::PlaceBun},
        {BurgerCommands::Lettuce, &Rules::AddLettuce},
        {BurgerCommands::Tomato, &Rules::AddTomato},
        {BurgerCommands::Submit, &Rules::Submit},
        {BurgerCommands::Discard, &Rules::Discard},
        {BurgerCommands::Fry, &Rules::Fry},
        {BurgerCommands::ServeFries, &Rules::ServeFries},
    };
    for (const auto& [kind, handler] : handlers)
        if (command.Kind == kind) return (this->*handler)(command.TargetId);
    return Handling::Rejected("unsupported-command");
}

// Completes the work that Heat, PlaceBun and Fry scheduled. The kinds must match the texts that
// they pass to `Schedule`. For patties and cheese the index is the grill slot, for a refill it is
// the bun, and for fries it is not used.
bool Truck2GameplayRules::HandleKitchenAction(std::string_view kind, std::int32_t index, Effects& effects) {
    const auto position = static_cast<std::size_t>(index);
    if (kind == "patty") {
        // `at` throws if the index is outside the array.
        patties.at(position) = PattyState::Cooked;
        ++cookedPatties;
        effects.Emit("truck2.patty.ready", std::to_string(index));
    } else if (kind == "cheese") {
        patties.at(position) = PattyState::CheeseReady;
        effects.Emit("truck2.cheese.ready", std::to_string(index));
    } else if (kind == "bun-refill") {
        // A refill is silent: it emits no event.
        trays.at(position) = BunTrayState::Full;
    } else if (kind == "fries") {
        fryer = FryerState::Idle;
        // Counts every portion, including those that find no room on the shelf.
        ++friedFriesTotal;
        // At shelf tier 0 there is room for 1 portion: if it is still there when the next one is
        // done, the new one is lost and counted as overflow. The fryer becomes idle in both cases.
        const bool hasRoom = friesInventory < loadout.ShelfCapacity();
        if (hasRoom) ++friesInventory;
        else ++friesOverflow;
        effects.Emit(hasRoom ? "truck2.fries.ready" : "truck2.fries.overflow");
    } else {
        return false;  // unknown kind
    }
    return true;
}

// The grill

// Starts to cook a patty or to melt its cheese: the first slot in the state `from` changes to `to`. If there is none,
// refuses the command with the reason `refusal`.
Handling Truck2GameplayRules::Heat(
    PattyState from, PattyState to, std::int64_t duration, const char* device, const char* refusal) {
    const auto patty = std::ranges::find(patties, from);
    if (patty == patties.end()) return Handling::Rejected(refusal);
    *patty = to;
    const auto slot = patty - patties.begin();
    // The scheduled action below must have the same end time.
    pattyEnds[static_cast<std::size_t>(slot)] = Now() + duration;
    Effects effects;
    effects.Emit(Named(device) + ".started", std::to_string(slot));
    effects.Schedule(Now() + duration, DeviceCompletion, device, std::to_string(slot));
    return Handling::Accepted(std::move(effects));
}

Handling Truck2GameplayRules::Cook(const std::string&) {
    return Heat(PattyState::Empty, PattyState::Cooking, PattyMilliseconds, "patty", "no-empty-slot");
}

Handling Truck2GameplayRules::AddCheese(const std::string&) {
    // Tested before the grill, so a locked topping gives this reason even if no patty is cooked.
    if (!loadout.AvailableAddons.Has(BurgerAddon::Cheese)) return Handling::Rejected("ingredient-locked");
    return Heat(PattyState::Cooked, PattyState::MeltingCheese, CheeseMilliseconds, "cheese", "no-cooked-patty");
}

// Moves a patty from the grill to the board, which must hold a bottom bun, with or without
// lettuce.
Handling Truck2GameplayRules::TakePatty(const std::string& target) {
    const auto slot = ParseIndex(target, 4);
    if (!slot) return Handling::Rejected("invalid-slot");
    auto& patty = patties[*slot];
    // While its cheese melts, a patty can't be taken.
    if (patty != PattyState::Cooked && patty != PattyState::CheeseReady) return Handling::Rejected("not-ready");
    if (assemblyPhase != Phase::Bottom && assemblyPhase != Phase::Lettuce)
        return Handling::Rejected("invalid-sequence");
    // Cheese becomes part of the burger only here, because a patty on the grill doesn't belong to
    // a burger yet. The state must be read before the slot is emptied.
    if (patty == PattyState::CheeseReady) assemblyAddons.Add(BurgerAddon::Cheese);
    patty = PattyState::Empty;
    assemblyPhase = Phase::Patty;
    ++takenPatties;
    return Handling::Accepted({"truck2.patty.taken", target});
}

// The board

Handling Truck2GameplayRules::PlaceBun(const std::string& target) {
    const auto bun = ParseIndex(target, 2);
    if (!bun) return Handling::Rejected("invalid-bun");
    // Bun 1 is the potato bun; the classic bun needs no unlocking.
    if (*bun == 1 && !loadout.PotatoBunUnlocked) return Handling::Rejected("ingredient-locked");
    auto& tray = trays[*bun];
    // The first bun is the bottom of the burger, the second its top.
    if (assemblyPhase == Phase::Empty) {
        // After a burger is closed, its tray is replenishing, so the next burger with that bun has
        // to wait for the refill.
        if (tray != BunTrayState::Full) return Handling::Rejected("bun-not-ready");
        tray = BunTrayState::TopOnly;
        assemblyBun = static_cast<std::int32_t>(*bun);
        assemblyPhase = Phase::Bottom;
        return Handling::Accepted({"truck2.bun.bottom", target});
    }
    // The board isn't empty here, so `assemblyBun` is 0 or 1. Both halves must be of the same
    // kind.
    if (assemblyBun != static_cast<std::int32_t>(*bun)) return Handling::Rejected("bun-mismatch");
    // Tomato is optional, but without a patty the burger can't be closed.
    if (assemblyPhase != Phase::Patty && assemblyPhase != Phase::Tomato) return Handling::Rejected("invalid-sequence");
    assemblyPhase = Phase::Closed;
    // The refill starts with the top bun, not with the bottom one, and the action below makes the
    // tray full again.
    tray = BunTrayState::Replenishing;
    Effects effects;
    effects.Emit("truck2.bun.top", target);
    effects.Schedule(Now() + BunRefillMilliseconds, DeviceCompletion, "bun-refill", target);
    return Handling::Accepted(std::move(effects));
}

// Adds a topping if the board is exactly in the phase `below`. Because the phase moves on to
// `then`, the same topping can't be added twice: a second lettuce finds the phase Lettuce and not
// Bottom.
Handling Truck2GameplayRules::AddOnTop(BurgerAddon addon, Phase below, Phase then, const char* event) {
    if (!loadout.AvailableAddons.Has(addon)) return Handling::Rejected("ingredient-locked");
    if (assemblyPhase != below) return Handling::Rejected("invalid-sequence");
    assemblyAddons.Add(addon);
    assemblyPhase = then;
    return Handling::Accepted({event});
}

Handling Truck2GameplayRules::AddLettuce(const std::string&) {
    return AddOnTop(BurgerAddon::Lettuce, Phase::Bottom, Phase::Lettuce, "truck2.lettuce.added");
}

Handling Truck2GameplayRules::AddTomato(const std::string&) {
    return AddOnTop(BurgerAddon::Tomato, Phase::Patty, Phase::Tomato, "truck2.tomato.added");
}

Handling Truck2GameplayRules::Submit(const std::string&) {
    if (assemblyPhase != Phase::Closed) return Handling::Rejected("incomplete");
    // Copy the burger before the board is cleared: ClearAssembly sets the bun to -1, which
    // BurgerRecipe refuses. The board is cleared even if nobody wants the burger.
    const BurgerRecipe burger(assemblyBun, assemblyAddons);
    ClearAssembly();
    // The bun and toppings must match exactly: "0:3" doesn't satisfy an order for "0:1", although
    // it only has lettuce in addition.
    if (auto* customer = FindForDish([&](const auto& it) { return RecipeOf(it) == burger; }))
        return DeliverDish(*customer, loadout.BurgerPrice(burger), "burger.delivered");
    // A burger that nobody ordered is lost: it counts as discarded and as a mistake.
    ++discardedBurgers;
    RecordMistake(RunMistakeKind::UnmatchedDelivery, "truck2.maindish.unmatched");
    return Handling::Accepted({"truck2.maindish.unmatched"});
}

Handling Truck2GameplayRules::Discard(const std::string&) {
    constexpr const char* Event = "truck2.assembly.discarded";
    // On an empty board the command is accepted and emits its event, but it costs nothing.
    if (assemblyPhase != Phase::Empty) {
        ++discardedBurgers;
        RecordMistake(RunMistakeKind::PlayerTrash, Event);
    }
    ClearAssembly();
    return Handling::Accepted({Event});
}

// Empties the board. If the burger has no top bun yet, its bottom bun returns to the tray.
void Truck2GameplayRules::ClearAssembly() {
    // On an empty board `assemblyBun` is -1, which must not be used as an index.
    if (assemblyPhase != Phase::Empty) {
        auto& tray = trays[static_cast<std::size_t>(assemblyBun)];
        // For a closed burger the tray is replenishing or full again, so it stays as it is.
        if (tray == BunTrayState::TopOnly) tray = BunTrayState::Full;
    }
    assemblyPhase = Phase::Empty;
    assemblyBun = -1;
    assemblyAddons = {};
}

// Fries

Handling Truck2GameplayRules::Fry(const std::string&) {
    if (fryer != FryerState::Idle) return Handling::Rejected("fryer-busy");
    fryer = FryerState::Cooking;
    // Takes 4000 ms with the fast fryer and 6000 ms without it.
    fryerEnds = Now() + loadout.FryMilliseconds();
    Effects effects;
    effects.Emit("truck2.fries.started");
    effects.Schedule(fryerEnds, DeviceCompletion, "fries");
    return Handling::Accepted(std::move(effects));
}

Handling Truck2GameplayRules::ServeFries(const std::string&) {
    if (friesInventory == 0) return Handling::Rejected("empty-shelf");
    // The portion leaves the shelf before a customer is found. If nobody wants it, it is lost, but
    // `servedFries` still counts it.
    --friesInventory;
    ++servedFries;
    const auto wantsThese = [](const auto&) { return true; };  // all fries are alike
    if (auto* customer = FindForSide(wantsThese))
        return DeliverSide(*customer, loadout.FriesPrice(), "fries.delivered");
    RecordMistake(RunMistakeKind::UnmatchedDelivery, "truck2.fries.unmatched");
    return Handling::Accepted({"truck2.fries.unmatched"});
}

// Orders

bool Truck2GameplayRules::TakeOrder(std::int64_t sequence) {
    using namespace OrderRandomSampler;
    // The script repeats: with three orders, sequence 4 gives (4 - 1) % 3 = 0, the first one
    // again. Only the burger is scripted; the fries are drawn below in either case.
    if (const auto& script = loadout.ScriptedOrders; !script.empty()) {
        orderedRecipes.push_back(script[static_cast<std::size_t>(sequence - 1) % script.size()]);
    } else {
        // Without the potato bun, no number is drawn for the bun.
        const auto bun = loadout.PotatoBunUnlocked ? RejectionIndex(Random("order.bun"), 2) : 0;
        constexpr std::int32_t AddonPermille = 500;
        BurgerAddons addons;
        for (const auto& addon : EnumMembers(BurgerAddon{})) {
            const auto stream = "order.addon." + std::to_string(static_cast<std::int32_t>(addon.Value));
            // Each unlocked topping has its own stream, such as "order.addon.4" for tomato, and a
            // chance of 500 in 1000, so a burger can also come without toppings. A locked topping
            // draws no number. Changing the names or conditions changes which numbers are drawn.
            if (loadout.AvailableAddons.Has(addon.Value) && RejectionPermille(Random(stream)) < AddonPermille)
                addons.Add(addon.Value);
        }
        orderedRecipes.emplace_back(bun, addons);
    }
    // The chance of fries grows with the shelf: 300, 600 or 900 in 1000 for tiers 0 to 2.
    const bool wantsFries = OrderCompositionPolicy::IncludeIndependently(
        loadout.FriesPermille(), "order.fries", [this](auto stream) { return RejectionPermille(Random(stream)); });
    return wantsFries;
}

std::int32_t Truck2GameplayRules::ExtraComponents(const QueuedCustomer& customer) const {
    // The fries count as one more component: cheese, tomato and fries give 3.
    return RecipeOf(customer).Addons.Count() + customer.WantsSide;
}

// Throws away the food without recording a mistake or changing the totals. A tray that is
// replenishing stays so.
void Truck2GameplayRules::ClearKitchen() {
    ClearAssembly();
    friesInventory = 0;
    fryer = FryerState::Idle;
    // Locked slots must stay locked, or the truck would get slots that its loadout doesn't have.
    for (auto& patty : patties)
        if (patty != PattyState::Locked) patty = PattyState::Empty;
}

// Writes the final state of the kitchen, the totals and the customers as one text. The order of
// the fields is part of its format.
std::string Truck2GameplayRules::CaptureOutcomeCanonical() const {
    using Platform::ToText;
    const auto flag = [](bool value) { return value ? "True" : "False"; };
    std::vector<std::string> guests;
    // A recipe contains a colon itself, so "0:3" fills two of the places between the colons.
    for (const auto& it : Customers())
        guests.push_back(it.Id() + ":" + Platform::EnumName(it.State) + ":" + RecipeOf(it).Text() + ":" +
            ToText(it.Slot) + ":" + flag(it.DishDelivered) + ":" + flag(it.SideDelivered));
    // The loadout's text contains bars too, and their number varies, so the later fields have no
    // fixed position.
    const std::string fields[] = {RulesVersion(), loadout.Canonical(),
        PhaseNames[static_cast<std::size_t>(assemblyPhase)], ToText(assemblyBun), assemblyAddons.Names(),
        NamesOf(patties, PattyNames), NamesOf(trays, TrayNames), fryer == FryerState::Idle ? "Idle" : "Cooking",
        ToText(friesInventory), ToText(friesOverflow), ToText(cookedPatties), ToText(takenPatties),
        ToText(friedFriesTotal), ToText(servedFries), ToText(discardedBurgers), ToText(OrderIncome()),
        ToText(CompletedOrders()), ToText(TimedOutOrders()), ToText(UnresolvedOrders()), Platform::Join(guests, ",")};
    auto text = Platform::Join(fields, "|");
    // A preview earns nothing, so its text ends here, without score, debt or tips.
    if (!loadout.Production) return text;
    const auto& tips = Tips();
    // The four numbers for tips are the pending count, then the pending, collected and lost coins.
    // Until the run is settled, the last part is "pending".
    return text + "|score=" + ToText(GrossScoreUnits()) + "|debt=" + ToText(FailureDebtUnits()) +
        "|tips=" + ToText(tips.PendingCount()) + ":" + ToText(tips.PendingCoins()) + ":" +
        ToText(tips.CollectedCoins()) + ":" + ToText(tips.LostCoins()) +
        "|settled=" + (Settlement() ? ToText(Settlement()->TotalCoins) : "pending");
}

}  // namespace Pelmora::Truck2::Domain
