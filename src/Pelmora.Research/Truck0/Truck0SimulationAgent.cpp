#include "Pelmora.Research/Truck0/Truck0SimulationAgent.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Research::Truck0SimulationAgent {

using namespace Truck0::Domain;
using namespace Truck0CommandKinds;
using Core::Domain::IndexedId::Make;
using Recipe = Truck0RamenRecipeFixture;
using enum BaseRamenCustomerState;
using enum SimulationWorkKind;

namespace {

const HumanAction CollectTips{CollectTipJar, Truck0TargetIds::TipJar};
const HumanAction StartTea{StartTeaBatch, Truck0TargetIds::TeaMachine};
const HumanAction ThrowAway{DiscardPlate, Truck0TargetIds::Plate};
const HumanAction Serve{SubmitPlate, Truck0TargetIds::Plate};

// Returns the customer's open order for a ramen or a tea; null if there is none.
const BaseRamenDemand* FindDemand(const BaseRamenCustomer& customer, std::string_view itemId) {
    const auto found =
        std::ranges::find_if(customer.Demands, [&](const auto& demand) { return demand.IsFor(itemId, std::nullopt); });
    return found == customer.Demands.end() ? nullptr : &*found;
}

Recipe RamenOf(const BaseRamenCustomer& customer) {
    return FindDemand(customer, Truck0ItemIds::BaseRamen)->Recipe().value_or(Recipe::CreateBasic());
}

bool WantsRamen(const BaseRamenCustomer& customer) {
    return FindDemand(customer, Truck0ItemIds::BaseRamen);
}

bool WantsTea(const BaseRamenCustomer& customer) {
    return FindDemand(customer, Truck0ItemIds::Tea);
}

// Returns the ids from prefix + 0 to prefix + (count - 1) that pass the test.
std::vector<std::string> ListIds(const char* prefix, std::size_t count, auto&& test) {
    std::vector<std::string> ids;
    for (std::size_t i = 0; i < count; ++i)
        if (auto id = Make(prefix, static_cast<std::int32_t>(i)); test(id)) ids.push_back(std::move(id));
    return ids;
}

// Returns the ids of the stations or cups in this state.
template <class State, std::size_t Count>
std::vector<std::string> ListUnits(const char* prefix, const std::array<State, Count>& units, State state) {
    std::vector<std::string> ids;
    for (std::size_t i = 0; i < Count; ++i)
        if (units[i] == state) ids.push_back(Make(prefix, static_cast<std::int32_t>(i)));
    return ids;
}

// The unlocked choices for each part of a ramen.
struct Pantry {
    std::vector<std::string> Bowls, Sides, Addons;

    explicit Pantry(const BaseRamenRunFixture& truck) {
        const auto* const recipes = truck.RecipeLoadout().get();
        if (!recipes) return;
        Bowls = ListIds("bowl", 2, [&](const auto& id) { return recipes->IsBowlUnlocked(id); });
        Sides = ListIds("side", 3, [&](const auto& id) { return recipes->IsSideUnlocked(id); });
        Addons = ListIds("addon", 4, [&](const auto& id) { return recipes->IsAddonUnlocked(id); });
    }
};

// Returns all targets that a kind of command can have, right or wrong for the current order.
std::vector<std::string> ListTargets(std::string_view kind, const BaseRamenRunFixture& truck) {
    const auto any = [](const auto&) { return true; };
    if (kind == PlaceBowl) return Pantry(truck).Bowls;
    if (kind == AddSide) return Pantry(truck).Sides;
    if (kind == AddAddon) return Pantry(truck).Addons;
    if (kind == StartNoodles || kind == TakeNoodles)
        return ListIds(
            Truck0TargetIds::StationPrefix, static_cast<std::size_t>(truck.UnlockedNoodleStationCount()), any);
    if (kind == SubmitTea)
        return ListIds(Truck0TargetIds::TeaCupPrefix, static_cast<std::size_t>(truck.Tea()->UnlockedCupCount), any);
    return {};
}

// Plays one run of the ramen truck as a profile says.
class Player final : public SimulatedPlayer {
public:
    Player(std::unique_ptr<Core::Domain::TruckRun> ramenRun, const Truck0SimulationAgentProfile& player)
        : SimulatedPlayer(std::move(ramenRun), player.Ability, player.Strategy, player.StreamKey(),
              // Before the first press, the player needs time to read an order. If the player has a scheduler, the
              // scheduler adds this time itself.
              {.FirstDecisionAt =
                      player.Strategy.UsesSharedResourceSchedule ? 0 : player.Ability.RecognitionMilliseconds,
                  .PressDelay = 1}),
          rules(static_cast<const Truck0BaseRamenRules&>(run->Rules())), profile(player),
          concurrency(static_cast<std::size_t>(std::min(usesAdditionalStations ? player.MaximumConcurrentTasks : 1,
              rules.Fixture().UnlockedNoodleStationCount()))),
          choiceRandom(CreateStream("choice", player.StreamKey())) {}

private:
    using Recipe = Truck0RamenRecipeFixture;
    using Customer = BaseRamenCustomer;

    std::vector<HumanAction> Plan(std::int64_t now) override {
        if (!scheduler) return ListUsefulActions();
        if (auto action = SelectScheduledAction(now)) return {*std::move(action)};
        return {};
    }

    const HumanAction& Choose(const std::vector<HumanAction>& candidates) override {
        return candidates[profile.RandomizeEquivalentChoices ? choiceRandom->NextUInt64() % candidates.size() : 0];
    }

    // Returns all useful actions, the best first, for a player who sees everything at once.
    std::vector<HumanAction> ListUsefulActions() const {
        const auto& customers = rules.Customers();
        std::vector<HumanAction> actions;
        if (rules.PendingTipEventCount() >= profile.Ability.TipCollectThreshold) actions.push_back(CollectTips);

        const auto isWaitingForTea = [](const auto& it) { return it.State == Waiting && WantsTea(it); };
        if (std::ranges::any_of(customers, isWaitingForTea))
            for (auto& cup : ListUnits(Truck0TargetIds::TeaCupPrefix, rules.TeaCups(), TeaCupState::Full))
                actions.push_back({SubmitTea, std::move(cup)});

        const auto ramenCustomer = std::ranges::find_if(customers,
            [&](const auto& it) { return it.State == Waiting && WantsRamen(it) && CanPlateBecome(RamenOf(it)); });
        if (ramenCustomer == customers.end()) {
            if (!rules.Plate().IsEmpty()) actions.push_back(ThrowAway);
        } else if (auto step = NextStep(RamenOf(*ramenCustomer))) {
            actions.push_back(*std::move(step));
        }

        const auto expected =
            std::ranges::count_if(customers, [&](const auto& it) { return IsExpected(it) && WantsRamen(it); });
        std::ranges::move(StartNoodlesFor(static_cast<std::size_t>(expected)), std::back_inserter(actions));
        const auto expectsTea = [&](const auto& it) { return IsExpected(it) && WantsTea(it); };
        if (CanStartTea() && std::ranges::any_of(customers, expectsTea)) actions.push_back(StartTea);
        return actions;
    }

    // Returns the next action of a player who looks at one order after the other; none if there is nothing to do.
    std::optional<HumanAction> SelectScheduledAction(std::int64_t now) {
        std::vector<SimulationVisibleOrder> visible;
        std::vector<const Customer*> ramenCustomers;
        const Customer* teaCustomer = nullptr;
        for (const auto& customer : rules.Customers()) {
            if (customer.State != Waiting || customer.DemandCompleted()) continue;
            visible.push_back({customer.CustomerId(), WantsRamen(customer)});
            if (WantsRamen(customer)) ramenCustomers.push_back(&customer);
            if (!teaCustomer && WantsTea(customer)) teaCustomer = &customer;
        }

        std::vector<SimulationWork> work;
        if (teaCustomer) {
            for (auto& cup : ListUnits(Truck0TargetIds::TeaCupPrefix, rules.TeaCups(), TeaCupState::Full))
                work.push_back({teaCustomer->CustomerId(), DeliverIndependent, {SubmitTea, std::move(cup)}});
            if (CanStartTea()) work.push_back({teaCustomer->CustomerId(), StartAutomatic, StartTea});
        }
        // Each busy station cooks for one customer, from the front of the queue. With two busy stations, for example,
        // the next noodles are for the third customer. If there is no third customer, StartNoodlesFor returns none.
        for (auto& start : StartNoodlesFor(ramenCustomers.size()))
            work.push_back({ramenCustomers[BusyStationCount()]->CustomerId(), StartAutomatic, std::move(start)});

        if (ramenCustomers.empty()) {
            // No customer waits for ramen. Only a player who cooks ahead keeps the ramen on the plate.
            if (!rules.Plate().IsEmpty() && !preproduces) work.push_back({{}, Housekeeping, ThrowAway});
        } else if (const auto recipe = ReadOrder(ramenCustomers, now); !CanPlateBecome(recipe)) {
            work.push_back({{}, Housekeeping, ThrowAway});
        } else if (auto step = NextStep(recipe)) {
            work.push_back({ramenCustomers.front()->CustomerId(), AssembleMain, *std::move(step)});
        }
        if (rules.PendingTipEventCount() >= ability.TipCollectThreshold)
            work.push_back({{}, Housekeeping, CollectTips});
        if (preproduces) AddPreproduction(work, ramenCustomers.empty());
        return scheduler->Select(now, visible, work);
    }

    void AddPreproduction(std::vector<SimulationWork>& work, bool isPlateFree) const {
        // The player does this work before a customer orders, so its order id is empty.
        if (CanStartTea()) work.push_back({{}, Preproduction, StartTea});
        if (BusyStationCount() < concurrency)
            for (auto& station :
                ListUnits(Truck0TargetIds::StationPrefix, rules.NoodleStations(), NoodleStationState::Empty))
                work.push_back({{}, Preproduction, {StartNoodles, std::move(station)}});

        // If all customers order the same kind of bowl, starts a ramen before a customer orders it. Adds a side to the
        // ramen if the truck sells only one side.
        const auto& order = rules.Fixture().DynamicOrder();
        const bool allGetTheSameBowl = order && (order->Bowl1Permille == 0 || order->Bowl1Permille == 1000);
        if (!isPlateFree || !allGetTheSameBowl) return;
        const auto& sides = order->UnlockedSideIds;
        const Recipe usual(order->Bowl1Permille == 0 ? "bowl0" : "bowl1", sides.size() == 1 ? sides.front() : "");
        if (!CanPlateBecome(usual)) return;
        if (auto step = NextStep(usual); step && *step != Serve) work.push_back({{}, Preproduction, *std::move(step)});
    }

    // Returns the first customer's ramen as the player has read it, perhaps wrongly.
    Recipe ReadOrder(const std::vector<const Customer*>& ramenCustomers, std::int64_t now) {
        const auto& customer = *ramenCustomers.front();
        const auto recipe = RamenOf(customer);
        const bool hasRead = scheduler->HasRecognized(customer.CustomerId(), now);
        // Nothing is misread if the player makes no mistakes (`human` is empty) or has not read the order yet.
        if (!human || !hasRead) return recipe;
        std::optional<Recipe> otherOrder;
        for (const auto* other : ramenCustomers)
            if (auto theirs = RamenOf(*other); !otherOrder && theirs.CanonicalKey != recipe.CanonicalKey)
                otherOrder = std::move(theirs);
        return human->Perceive(now, customer.CustomerId(), recipe, otherOrder ? &*otherOrder : nullptr,
            [&] { return ListMisreadings(recipe); });
    }

    // Returns the recipes that the player could read by mistake: with another bowl, with another side or none, or
    // without one of the add-ons.
    std::vector<Recipe> ListMisreadings(const Recipe& recipe) const {
        const Pantry pantry(rules.Fixture());
        std::vector<Recipe> misreadings;
        if (pantry.Bowls.empty()) return misreadings;  // the truck sells only the basic ramen
        for (const auto& bowl : pantry.Bowls)
            if (bowl != recipe.BowlId) misreadings.emplace_back(bowl, recipe.SideId, recipe.AddonIds);
        if (!recipe.SideId.empty()) misreadings.emplace_back(recipe.BowlId, "", recipe.AddonIds);
        for (const auto& side : pantry.Sides)
            if (side != recipe.SideId) misreadings.emplace_back(recipe.BowlId, side, recipe.AddonIds);
        for (const auto& forgotten : recipe.AddonIds) {
            auto addons = recipe.AddonIds;
            std::erase(addons, forgotten);
            misreadings.emplace_back(recipe.BowlId, recipe.SideId, std::move(addons));
        }
        return misreadings;
    }

    HumanSlips SlipsFor(const HumanAction& planned) const override {
        HumanSlips slips(planned, ListTargets(planned.Kind, rules.Fixture()),
            rules.Plate().IsEmpty() ? std::nullopt : std::optional(Serve));
        if (planned.Kind == PlaceBowl) slips.OmittedFollowup = {AddBroth, Truck0TargetIds::Plate};
        return slips;
    }

    bool IsExpected(const Customer& customer) const {
        const bool isComing = customer.State == Spawning || customer.State == WalkingIn;
        return customer.State == Waiting || (isComing && !profile.VisibleDemandOnly);
    }

    bool CanPlateBecome(const Recipe& recipe) const {
        const auto& plate = rules.Plate();
        return (!plate.HasBowl() || plate.BowlId == recipe.BowlId) &&
            (!plate.HasSide() || plate.SideId == recipe.SideId) &&
            std::ranges::includes(recipe.AddonIds, plate.AddonIds);
    }

    // Returns the next step towards this recipe; none while no noodles are ready.
    std::optional<HumanAction> NextStep(const Recipe& recipe) const {
        const auto& plate = rules.Plate();
        if (!plate.HasBowl()) return HumanAction{PlaceBowl, recipe.BowlId};
        if (!plate.HasBroth) return HumanAction{AddBroth, Truck0TargetIds::Plate};
        if (!plate.HasNoodles) {
            auto ready = ListUnits(Truck0TargetIds::StationPrefix, rules.NoodleStations(), NoodleStationState::Ready);
            if (ready.empty()) return std::nullopt;
            return HumanAction{TakeNoodles, std::move(ready.front())};
        }
        if (!recipe.SideId.empty() && !plate.HasSide()) return HumanAction{AddSide, recipe.SideId};
        for (const auto& addon : recipe.AddonIds)
            if (!plate.HasAddon(addon)) return HumanAction{AddAddon, addon};
        return Serve;
    }

    bool CanStartTea() const {
        return !rules.IsTeaBatchRunning() &&
            std::ranges::find(rules.TeaCups(), TeaCupState::Empty) != rules.TeaCups().end();
    }

    std::size_t BusyStationCount() const {
        return static_cast<std::size_t>(std::ranges::count_if(rules.NoodleStations(),
            [](auto state) { return state == NoodleStationState::Cooking || state == NoodleStationState::Ready; }));
    }

    // Returns the commands that can start the next noodles, one for each empty station. Empty if the busy
    // stations are enough for `orderCount` orders, or if this player does not use more stations at once.
    std::vector<HumanAction> StartNoodlesFor(std::size_t orderCount) const {
        std::vector<HumanAction> actions;
        const auto lookahead = static_cast<std::size_t>(profile.LookaheadOrders);
        if (BusyStationCount() >= std::min({orderCount, lookahead, concurrency})) return actions;
        for (auto& station :
            ListUnits(Truck0TargetIds::StationPrefix, rules.NoodleStations(), NoodleStationState::Empty))
            actions.push_back({StartNoodles, std::move(station)});
        return actions;
    }

    const Truck0BaseRamenRules& rules;
    const Truck0SimulationAgentProfile profile;
    const std::size_t concurrency;
    const std::unique_ptr<Core::Domain::IRandomSource> choiceRandom;
};

}  // namespace

SimulatedRun Run(std::unique_ptr<Core::Domain::TruckRun> run, const Truck0SimulationAgentProfile& profile,
    const ObserveRun& observe) {
    return Player(std::move(run), profile).Play(observe);
}

}  // namespace Pelmora::Research::Truck0SimulationAgent
