/*
 * Supplies the burger knowledge for a simulated player, while the shared queued-kitchen base class
 * runs the game. The player offers work that can go on beside the burger, such as frying and
 * grilling, and names the next single press for a wanted burger. Both answers come from the
 * current state of the rules, so no plan is stored and a half-made burger is judged afresh each
 * time. An empty answer means that there is nothing to do but wait.
 */
#include "Pelmora.Research/Truck2/Truck2Player.h"

#include <algorithm>

#include "Pelmora.Research/Simulation/QueuedKitchenPlayer.h"
#include "Pelmora.Truck2.Domain/Gameplay/BurgerCommands.h"
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"

namespace Pelmora::Research {

using namespace Truck2::Domain;
using namespace BurgerCommands;
using enum PattyState;
using enum SimulationWorkKind;
using Phase = BurgerAssemblyPhase;

namespace {

class Player final : public QueuedKitchenPlayer {
public:
    // The base class takes over the run first, and `rules` is then bound to the rules inside it.
    // The cast is unchecked, so the run must be one of the burger truck.
    Player(std::unique_ptr<Core::Domain::TruckRun> burgerRun, const SharedVisibleAbilityProfile& hands,
        const PlayerStrategy& habits)
        : QueuedKitchenPlayer(std::move(burgerRun), hands, habits, CollectTips, Submit),
          rules(static_cast<const Truck2GameplayRules&>(run->Rules())) {}

private:
    bool WantSameDish(const Customer& a, const Customer& b) const override {
        return rules.RecipeOf(a) == rules.RecipeOf(b);
    }

    std::size_t Count(PattyState state) const {
        return static_cast<std::size_t>(std::ranges::count(rules.Patties(), state));
    }

    void AddPreparations(
        Work& work, const std::vector<const Customer*>& dishCustomers, const Customer* sideCustomer) const override {
        // The fryer counts as free only while the shelf has room for more fries.
        const bool isFryerFree =
            rules.Fryer() == FryerState::Idle && rules.FriesInventory() < rules.Loadout().ShelfCapacity();
        if (sideCustomer && rules.FriesInventory() > 0)
            work.push_back({sideCustomer->Id(), DeliverIndependent, {ServeFries, ""}});
        else if (sideCustomer && isFryerFree) work.push_back({sideCustomer->Id(), StartAutomatic, {Fry, ""}});
        // Preproduction belongs to no customer, hence the empty id.
        if (preproduces && isFryerFree) work.push_back({{}, Preproduction, {Fry, ""}});

        // With four places, of which two are Locked and one is Empty, one patty is on the grill. A
        // player who does not use additional stations then stops here and cooks one patty at a
        // time.
        const auto onGrill = rules.Patties().size() - Count(Locked) - Count(Empty);
        if (Count(Empty) == 0 || (onGrill > 0 && !usesAdditionalStations)) return;
        // The patties on the grill are for the first customers, so the next one is for the customer behind them.
        if (onGrill < dishCustomers.size()) work.push_back({dishCustomers[onGrill]->Id(), StartAutomatic, {Cook, ""}});
        if (preproduces) work.push_back({{}, Preproduction, {Cook, ""}});
    }

    // Whether the unfinished burger can still become this one. Ingredients can only be added on top.
    bool CanBecome(const BurgerRecipe& burger) const {
        // The comparison with `tooLate` relies on the phases being declared in building order. If
        // lettuce is wanted but missing in phase Patty, Patty < Patty is false and the burger is
        // lost. An addon that nobody ordered rules the burger out in any phase. Cheese arrives
        // with the patty, so its limit is Patty as well.
        const auto phase = rules.AssemblyPhase();
        const auto agrees = [&](BurgerAddon addon, Phase tooLate) {
            const bool isWanted = burger.Addons.Has(addon), isAdded = rules.AssemblyAddons().Has(addon);
            const bool canBeAdded = phase < tooLate;
            return isWanted == isAdded || (isWanted && canBeAdded);
        };
        return phase == Phase::Empty ||
            (rules.AssemblyBun() == burger.Bun && agrees(BurgerAddon::Lettuce, Phase::Patty) &&
                agrees(BurgerAddon::Cheese, Phase::Patty) && agrees(BurgerAddon::Tomato, Phase::Closed));
    }

    // Returns one press at a time. A burger with lettuce and tomato goes through Bun, Lettuce,
    // Take, Tomato, Bun and Submit, one per call. The check for a wrong burger must come first,
    // because the phases below assume that everything added so far is wanted.
    std::optional<HumanAction> NextStep(const Customer& wanted) const override {
        const auto& burger = rules.RecipeOf(wanted);
        const HumanAction bun{Bun, std::to_string(burger.Bun)};
        if (!CanBecome(burger)) return HumanAction{Discard, ""};
        switch (rules.AssemblyPhase()) {
            case Phase::Empty:
                if (rules.Trays()[static_cast<std::size_t>(burger.Bun)] == BunTrayState::Full) return bun;
                return std::nullopt;
            // Without lettuce the patty goes straight onto the bun, so this case continues into
            // the next one.
            case Phase::Bottom:
                if (burger.Addons.Has(BurgerAddon::Lettuce)) return HumanAction{Lettuce, ""};
                [[fallthrough]];
            case Phase::Lettuce: return TakePatty(burger.Addons.Has(BurgerAddon::Cheese));
            case Phase::Patty:
                if (burger.Addons.Has(BurgerAddon::Tomato)) return HumanAction{Tomato, ""};
                [[fallthrough]];
            case Phase::Tomato: return bun;
            case Phase::Closed: break;
        }
        return HumanAction{Submit, ""};
    }

    std::optional<HumanAction> TakePatty(bool withCheese) const {
        const auto& patties = rules.Patties();
        // Needs a patty in the given state, as the index would otherwise lie past the last place.
        // The callers below count first.
        const auto take = [&](PattyState state) {
            const auto index = std::ranges::find(patties, state) - patties.begin();
            return HumanAction{Take, std::to_string(index)};
        };
        const auto wanted = withCheese ? CheeseReady : Cooked;
        if (Count(wanted) > 0) return take(wanted);
        // Cheese goes onto a cooked patty, and only while no other is melting. Until it is ready,
        // the result is empty and the player waits.
        if (withCheese && Count(MeltingCheese) == 0 && Count(Cooked) > 0) return HumanAction{Cheese, ""};
        // If unwanted cheese patties block the whole grill, take one. The player then throws the wrong burger away.
        if (!withCheese && Count(CheeseReady) > 0 && Count(Empty) + Count(Cooking) == 0) return take(CheeseReady);
        return std::nullopt;
    }

    // Refers to the run that the base class owns, so it shows the state after each command.
    const Truck2GameplayRules& rules;
};

}  // namespace

SimulatedRun Truck2Player::Play(std::unique_ptr<Core::Domain::TruckRun> run, const SharedVisibleAbilityProfile& ability,
    const PlayerStrategy& habits, const ObserveRun& observe) {
    return Player(std::move(run), ability, habits).Play(observe);
}

}  // namespace Pelmora::Research
