/*
 * Tells the general kitchen player what a simulated person could do next in the cake truck. The
 * overrides answer its questions: which customers want the same dish, who can be served now, what
 * the next step for a customer is, and which preparations are worth offering. They press nothing
 * themselves but return actions or add them to a work list, judged afresh from the present state
 * of the kitchen. Play hands the run over and lets the base class do the playing.
 */
#include "Pelmora.Research/Truck3/Truck3Player.h"

#include <algorithm>
#include <array>

#include "Pelmora.Research/Simulation/QueuedKitchenPlayer.h"
#include "Pelmora.Truck3.Domain/Gameplay/CakeCommands.h"
#include "Pelmora.Truck3.Domain/Gameplay/Truck3GameplayRules.h"

namespace Pelmora::Research {

using namespace Truck3::Domain;
using namespace CakeCommands;
using enum SimulationWorkKind;
using Phase = CakeAssemblyPhase;

namespace {

class Player final : public QueuedKitchenPlayer {
public:
    // `rules` is taken from the base's `run`, because `cakeRun` has been moved away by then. The
    // cast is unchecked, so the run must be one of the cake truck.
    Player(std::unique_ptr<Core::Domain::TruckRun> cakeRun, const SharedVisibleAbilityProfile& hands,
        const PlayerStrategy& habits)
        : QueuedKitchenPlayer(std::move(cakeRun), hands, habits, CollectTips, Submit),
          rules(static_cast<const Truck3GameplayRules&>(run->Rules())) {}

private:
    // Drinks are left out of the comparison, since they are delivered independently of the cake.
    bool WantSameDish(const Customer& a, const Customer& b) const override {
        return rules.OrderOf(a).Recipe == rules.OrderOf(b).Recipe;
    }

    bool IsPossible(const Customer& customer) const override {
        const auto flavor = rules.OrderOf(customer).Recipe.Flavor;
        // The add-on isn't looked at: a cake of the right flavor with the wrong add-on still makes
        // the customer possible, and NextStep then begins with Discard.
        if (rules.AssemblyPhase() != Phase::Empty) return rules.AssemblyFlavor() == flavor;
        return TakeFromOven(flavor).has_value();
    }

    // Tested before the comparison of flavors, so it matches any ready cake and is not looked up
    // as a flavor.
    static constexpr std::int32_t AnyFlavor = -1;

    // Returns the action that takes a ready cake of this flavor from an oven; none if there is no such cake.
    std::optional<HumanAction> TakeFromOven(std::int32_t flavor) const {
        for (std::size_t oven = 0; oven < rules.Ovens().size(); ++oven) {
            // These names are bound by position, so they depend on the order of the fields in
            // CakeOven.
            const auto& [state, pan, endsAt] = rules.Ovens()[oven];
            if (state != CakeOvenState::Ready) continue;
            if (flavor == AnyFlavor || rules.Pans()[static_cast<std::size_t>(pan)].Flavor == flavor)
                return HumanAction{TakeCake, std::to_string(oven)};
        }
        return std::nullopt;
    }

    // Gives one step per call and relies on being asked again once the kitchen has changed. For a
    // cake with add-on 0 the calls yield TakeCake, Cream, Addon "0" and Submit. With an empty
    // counter and no fitting cake ready, there is no step.
    std::optional<HumanAction> NextStep(const Customer& wanted) const override {
        const auto& cake = rules.OrderOf(wanted).Recipe;
        if (rules.AssemblyPhase() == Phase::Empty) return TakeFromOven(cake.Flavor);
        const auto addon = rules.AssemblyAddon();
        // An add-on that is already on the cake is not taken off again, so a wrong one costs the
        // whole cake. A missing one is no mistake yet and is added further down.
        const bool hasWrongAddon = addon >= 0 && addon != cake.Addon;
        if (rules.AssemblyFlavor() != cake.Flavor || hasWrongAddon) return HumanAction{Discard, ""};
        if (rules.AssemblyPhase() == Phase::Cake) return HumanAction{Cream, ""};
        if (addon != cake.Addon) return HumanAction{Addon, std::to_string(cake.Addon)};
        return HumanAction{Submit, ""};
    }

    void AddPreparations(
        Work& work, const std::vector<const Customer*>& dishCustomers, const Customer* sideCustomer) const override {
        AddBaking(work, dishCustomers);
        AddDrinks(work, sideCustomer);
    }

    void AddBaking(Work& work, const std::vector<const Customer*>& customers) const {
        const auto& pans = rules.Pans();
        std::array<int, 2> begun{};  // cakes in pans and on the counter, by flavor
        for (const auto& pan : pans)
            if (pan.Flavor >= 0) ++begun[static_cast<std::size_t>(pan.Flavor)];
        // The cake on the counter counts too, or a second one would be started for the same
        // customer.
        if (rules.AssemblyFlavor() >= 0) ++begun[static_cast<std::size_t>(rules.AssemblyFlavor())];
        const bool isPanFree = std::ranges::find(pans, CakePanState::Empty, &CakePan::State) != pans.end();

        const auto flavorOf = [&](const Customer* customer) {
            return static_cast<std::size_t>(rules.OrderOf(*customer).Recipe.Flavor);
        };
        const Customer* next = nullptr;  // the first customer for whom no cake is begun yet
        // A copy is used up here, because the full counts in `begun` are needed again below. With
        // one cake of flavor 0 begun and two customers who want flavor 0, the first takes it from
        // the copy and the second becomes `next`.
        auto unassigned = begun;
        for (const auto* customer : customers) {
            auto& cakes = unassigned[flavorOf(customer)];
            if (cakes == 0) {
                next = customer;
                break;
            }
            --cakes;
        }
        if (isPanFree && next)
            work.push_back({next->Id(), StartAutomatic, {FillPan, std::to_string(rules.OrderOf(*next).Recipe.Flavor)}});
        // Baking ahead keeps the two flavors level: counts of 2 and 1 ask for flavor 1, counts of
        // 1 and 1 for flavor 0. Until flavor 1 is unlocked, the stock is all flavor 0.
        const bool needsChocolate = rules.Loadout().ChocolateUnlocked && begun[1] < begun[0];
        if (isPanFree && preproduces) work.push_back({{}, Preproduction, {FillPan, needsChocolate ? "1" : "0"}});
        // Each pan of mixture becomes an offer of its own, so two pans are listed even if a single
        // oven is empty.
        if (std::ranges::find(rules.Ovens(), CakeOvenState::Empty, &CakeOven::State) != rules.Ovens().end())
            for (std::size_t pan = 0; pan < pans.size(); ++pan)
                if (pans[pan].State == CakePanState::Mixture)
                    work.push_back({{}, ReserveStock, {BakePan, std::to_string(pan)}});

        // If all pans are full of cakes that no customer wants, throw one away.
        const bool isAnyWanted =
            std::ranges::any_of(customers, [&](const auto* customer) { return begun[flavorOf(customer)] > 0; });
        // Without customers the cakes are kept, as the next one to come may want them. Otherwise
        // full pans without a wanted flavor would leave no room to bake the right one.
        if (isPanFree || isAnyWanted || customers.empty()) return;
        // Throwing away takes two steps: an oven's cake is first taken to the counter, and a cake
        // that lies there is discarded.
        if (rules.AssemblyPhase() != Phase::Empty) work.push_back({{}, Housekeeping, {Discard, ""}});
        else if (auto take = TakeFromOven(AnyFlavor)) work.push_back({{}, Housekeeping, *std::move(take)});
    }

    void AddDrinks(Work& work, const Customer* customer) const {
        const auto& cups = rules.Drinks();
        const bool canFillCup = std::ranges::find(cups, ChocolateSlotState::Empty, &ChocolateSlot::State) != cups.end();
        if (canFillCup && preproduces) work.push_back({{}, Preproduction, {FillCup, ""}});
        if (!customer) return;
        const auto cup = std::ranges::find(cups, ChocolateSlotState::Ready, &ChocolateSlot::State);
        // Nothing can be served yet. A cup is begun for this customer if there is room; otherwise
        // the cups in use have to get ready first.
        if (cup == cups.end()) {
            if (canFillCup) work.push_back({customer->Id(), StartAutomatic, {FillCup, ""}});
            return;
        }
        const auto wanted = rules.OrderOf(*customer).DrinkAddons;
        const auto lacks = [&](ChocolateAddon addon) { return wanted.Has(addon) && !cup->Addons.Has(addon); };
        // Serving is the default and gives way to a missing add-on. A plain cup for somebody who
        // wants both add-ons thus takes three calls: add-on 0, add-on 1, then ServeDrink.
        HumanAction step{ServeDrink, std::to_string(cup - cups.begin())};
        // The command for an add-on names no cup: the truck chooses the first ready cup that lacks it.
        if (lacks(ChocolateAddon::Addon0)) step = {DrinkAddon, "0"};
        else if (lacks(ChocolateAddon::Addon1)) step = {DrinkAddon, "1"};
        work.push_back({customer->Id(), DeliverIndependent, std::move(step)});
    }

    // Refers into the run that the base class holds, so it is valid as long as that run is.
    const Truck3GameplayRules& rules;
};

}  // namespace

SimulatedRun Truck3Player::Play(std::unique_ptr<Core::Domain::TruckRun> run, const SharedVisibleAbilityProfile& ability,
    const PlayerStrategy& habits, const ObserveRun& observe) {
    return Player(std::move(run), ability, habits).Play(observe);
}

}  // namespace Pelmora::Research
