#include "Pelmora.Research/Truck1/Truck1SimulationAgent.h"

#include <algorithm>
#include <deque>

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"

namespace Pelmora::Research::Truck1SimulationAgent {

using namespace Core::Domain;
using namespace Truck1::Domain;
using namespace Truck1CommandKinds;
using enum SimulationWorkKind;

namespace {

constexpr std::int64_t LookMilliseconds = 100;
const HumanAction CollectTips{CollectTipJar, Truck1TargetIds::TipJar};

bool IsWaiting(const Truck1Customer& customer) {
    return customer.State == Truck1CustomerState::Waiting && !customer.IsOrderComplete();
}

bool NeedsSoftserve(const Truck1Customer& customer) {
    return customer.Order.WantsSoftserve() && !customer.SoftserveDelivered;
}

// Returns the steps that turn the unfinished dish `assembly` into `dish` and serve it.
std::vector<HumanAction> ListSteps(const Truck1Recipe& dish, const Truck1Recipe& assembly) {
    std::vector<HumanAction> steps;
    if (!assembly.HasBowl()) steps.push_back({PlaceBowl, dish.BowlId});
    for (auto scoop = assembly.Scoops.size(); scoop < dish.Scoops.size(); ++scoop)
        steps.push_back({AddScoop, dish.Scoops[scoop]});
    if (!dish.SideId.empty() && assembly.SideId.empty()) steps.push_back({AddSide, dish.SideId});
    for (const auto& addon : dish.Addons)
        if (!assembly.Addons.contains(addon)) steps.push_back({AddAddon, addon});
    steps.push_back({SubmitMainDish, Truck1TargetIds::Assembly});
    return steps;
}

// Returns all steps for a dish from the beginning. An unfinished dish on the counter is thrown away first.
std::vector<HumanAction> ListAllSteps(const Truck1Recipe& dish, const Truck1Recipe& assembly) {
    auto steps = ListSteps(dish, {});
    if (assembly.HasBowl()) steps.insert(steps.begin(), {DiscardMainDish, Truck1TargetIds::Assembly});
    return steps;
}

// The part that all simulated players of the ice-cream truck share.
class Player : public SimulatedPlayer {
public:
    Player(std::unique_ptr<TruckRun> gelatoRun, const HumanLatencyProfile& player)
        // This key is the same as on the ramen truck, so that the player draws the same random numbers.
        : SimulatedPlayer(std::move(gelatoRun), player.Ability, player.Strategy, "typical-visible-calibration.v1",
              {.FirstDecisionAt = 0, .PressDelay = 0}),
          rules(static_cast<const Truck1GameplayRules&>(run->Rules())), coneReserveTarget(player.ConeReserveTarget) {}

protected:
    bool AreTipsDue() const { return rules.Tips().PendingCount() >= ability.TipCollectThreshold; }

    // Returns the action that starts a free cone maker; none if all are busy or there are enough cones.
    std::optional<HumanAction> BakeCone() const {
        const auto& makers = rules.ConeMakers();
        const auto isIdle = [](const auto& it) { return it.State == Truck1ConeMakerState::Idle; };
        const auto idle = std::ranges::find_if(makers, isIdle);
        const auto index = idle - makers.begin();
        const auto baking = std::ssize(makers) - std::ranges::count_if(makers, isIdle);
        const bool usesThisMaker = index == 0 || usesAdditionalStations;
        const bool hasEnoughCones = rules.ConeInventory() + baking >= coneReserveTarget;
        if (idle == makers.end() || !usesThisMaker || hasEnoughCones) return std::nullopt;
        return HumanAction{
            StartConeMaker, IndexedId::Make(Truck1TargetIds::MakerPrefix, static_cast<std::int32_t>(index))};
    }

    // Returns the next step for a soft serve; none while it is being filled or if there is no cone.
    std::optional<HumanAction> FillCone(const std::string& flavorId) const {
        const auto outlet = rules.SoftserveOutlets().at(flavorId).State;
        if (outlet == Truck1SoftserveState::Ready) return HumanAction{SubmitSoftserve, flavorId};
        if (outlet == Truck1SoftserveState::Idle && rules.ConeInventory() > 0)
            return HumanAction{StartSoftserve, flavorId};
        return std::nullopt;
    }

    const Truck1Customer* FindFirst() const {
        const auto first = std::ranges::find_if(rules.Customers(), IsWaiting);
        return first == rules.Customers().end() ? nullptr : &*first;
    }

    const Truck1GameplayRules& rules;

private:
    HumanSlips SlipsFor(const HumanAction& planned) const override {
        const HumanAction serve{SubmitMainDish, Truck1TargetIds::Assembly};
        HumanSlips slips(
            planned, ListTargets(planned.Kind), rules.Assembly().HasBowl() ? std::optional(serve) : std::nullopt);
        if (planned.Kind == PlaceBowl) slips.OmittedFollowup = {AddScoop, rules.Loadout().Mains.begin()->first};
        return slips;
    }

    // Returns all targets that a kind of command can have, right or wrong for the current order.
    std::vector<std::string> ListTargets(std::string_view kind) const {
        const auto& truck = rules.Loadout();
        const std::pair<std::string_view, const Truck1Menu&> menus[] = {{PlaceBowl, truck.Bowls},
            {AddScoop, truck.Mains}, {AddSide, truck.Sides}, {AddAddon, truck.Addons},
            {StartSoftserve, truck.Softserves}, {SubmitSoftserve, truck.Softserves}};
        std::vector<std::string> targets;
        for (const auto& [menuKind, menu] : menus)
            if (menuKind == kind)
                for (const auto& [id, tier] : menu) targets.push_back(id);
        if (kind == StartConeMaker)
            for (std::int32_t maker = 0; maker < truck.ConeMakerCount; ++maker)
                targets.push_back(IndexedId::Make(Truck1TargetIds::MakerPrefix, maker));
        return targets;
    }

    const std::int32_t coneReserveTarget;
};

// A simulated player who serves one customer after the other, and bakes cones while reading an order.
class PlainPlayer final : public Player {
public:
    using Player::Player;

private:
    std::int64_t Decide(std::int64_t now) override {
        const auto* const first = FindFirst();
        const auto sequence = first ? first->Sequence : 0;
        const bool mustReadOrder = sequence != focused;
        if (mustReadOrder) {
            focused = sequence;
            recognizedAt = now + ability.RecognitionMilliseconds;
            steps.clear();
        }
        if (now < nextActionAt) return now + LookMilliseconds;
        const auto candidates = Plan(now);
        const auto pressesBefore = CommandCount();
        const auto next = Act(now, candidates);
        // Without candidates, Act presses nothing. The player may then press as soon as there is something to do.
        if (!candidates.empty()) nextActionAt = next;
        const bool hasPressed = CommandCount() > pressesBefore;
        if (hasPressed && !steps.empty()) steps.pop_front();
        return now + LookMilliseconds;
    }

    bool IsReading(std::int64_t now) const override { return now < recognizedAt; }

    std::vector<HumanAction> Plan(std::int64_t now) override {
        const auto* const first = FindFirst();
        const bool hasReadOrder = first && now >= recognizedAt;
        std::optional<HumanAction> action;
        if (hasReadOrder) {
            if (!first->MainDishDelivered) {
                if (steps.empty())
                    std::ranges::copy(ListAllSteps(first->Order.MainDish, rules.Assembly()), std::back_inserter(steps));
                return {steps.front()};
            }
            // A customer who has the main dish and still waits has ordered soft serve.
            action = FillCone(first->Order.SoftserveId);
        }
        if (!action && AreTipsDue()) action = CollectTips;
        if (!action) action = BakeCone();
        if (!action) return {};
        return {*std::move(action)};
    }

    std::int64_t focused = 0, recognizedAt = 0, nextActionAt = 0;
    std::deque<HumanAction> steps;  // remaining steps of the current dish
};

// A player who needs no time: every 100 ms, bakes cones, serves the first customer and collects the tips, all at once.
class ReferencePlayer final : public Player {
public:
    explicit ReferencePlayer(std::unique_ptr<TruckRun> gelatoRun)
        : Player(std::move(gelatoRun), {"reference", {LookMilliseconds, LookMilliseconds, 0, 0, 4}}) {}

private:
    std::int64_t Decide(std::int64_t now) override {
        Act(now, {});  // records that the player is waiting, until one of the next calls presses something
        while (const auto bake = BakeCone()) Act(now, {*bake});
        if (const auto* const first = FindFirst()) {
            if (!first->MainDishDelivered)
                for (const auto& step : ListAllSteps(first->Order.MainDish, rules.Assembly())) Act(now, {step});
            if (NeedsSoftserve(*first))
                if (const auto fill = FillCone(first->Order.SoftserveId)) Act(now, {*fill});
        }
        if (AreTipsDue()) Act(now, {CollectTips});
        return now + LookMilliseconds;
    }
    std::vector<HumanAction> Plan(std::int64_t) override { return {}; }
};

// A player who does one thing at a time, as people do, and may make mistakes.
class ScheduledPlayer final : public Player {
public:
    using Player::Player;

private:
    std::vector<HumanAction> Plan(std::int64_t now) override {
        std::vector<SimulationVisibleOrder> visible;
        std::vector<SimulationWork> work;
        std::vector<const Truck1Customer*> bowlCustomers;
        bool lacksCones = false;
        for (const auto& customer : rules.Customers()) {
            if (!IsWaiting(customer)) continue;
            visible.push_back({customer.CustomerId(), !customer.MainDishDelivered});
            if (!customer.MainDishDelivered) bowlCustomers.push_back(&customer);
            if (!NeedsSoftserve(customer)) continue;
            const auto action = FillCone(customer.Order.SoftserveId);
            if (action)
                work.push_back({customer.CustomerId(),
                    action->Kind == SubmitSoftserve ? DeliverIndependent : StartAutomatic, *action});
            const auto outlet = rules.SoftserveOutlets().at(customer.Order.SoftserveId).State;
            lacksCones |= !action && outlet == Truck1SoftserveState::Idle;
        }
        if (!bowlCustomers.empty())
            work.push_back(
                {bowlCustomers.front()->CustomerId(), AssembleMain, NextStep(ReadOrder(bowlCustomers, now))});
        if (AreTipsDue()) work.push_back({{}, Housekeeping, CollectTips});
        // A player who cooks ahead bakes cones last, unless a waiting customer needs a cone.
        if (const auto bake = BakeCone())
            work.push_back({{}, preproduces && !lacksCones ? ReplenishConsumable : ReserveStock, *bake});
        if (preproduces) AddPreproduction(work, bowlCustomers.empty());
        if (auto action = scheduler->Select(now, visible, work)) return {*std::move(action)};
        return {};
    }

    void AddPreproduction(std::vector<SimulationWork>& work, bool isCounterFree) const {
        for (const auto& [flavorId, outlet] : rules.SoftserveOutlets())
            if (outlet.State == Truck1SoftserveState::Idle && rules.ConeInventory() > 0)
                work.push_back({{}, Preproduction, {StartSoftserve, flavorId}});

        // If the truck sells only one kind of bowl and one flavour, starts a dish before a customer orders it.
        const auto& truck = rules.Loadout();
        if (!isCounterFree || truck.Bowls.size() != 1 || truck.Mains.size() != 1) return;
        Truck1Recipe usual{truck.Bowls.begin()->first, {}, {}, {}};
        usual.Scoops.assign(Truck1Recipe::ScoopCount(usual.BowlId), truck.Mains.begin()->first);
        if (truck.Sides.size() == 1) usual.SideId = truck.Sides.begin()->first;
        if (auto step = NextStep(usual); step.Kind != SubmitMainDish && step.Kind != DiscardMainDish)
            work.push_back({{}, Preproduction, std::move(step)});
    }

    HumanAction NextStep(const Truck1Recipe& dish) const {
        const auto& assembly = rules.Assembly();
        const bool canBecomeDish = assembly.BowlId == dish.BowlId && assembly.Scoops.size() <= dish.Scoops.size() &&
            std::ranges::equal(assembly.Scoops, std::span(dish.Scoops).first(assembly.Scoops.size())) &&
            (assembly.SideId.empty() || assembly.SideId == dish.SideId) &&
            std::ranges::includes(dish.Addons, assembly.Addons);
        if (assembly.HasBowl() && !canBecomeDish) return {DiscardMainDish, Truck1TargetIds::Assembly};
        return ListSteps(dish, assembly).front();
    }

    // Returns the first customer's dish as the player has read it, perhaps wrongly.
    Truck1Recipe ReadOrder(const std::vector<const Truck1Customer*>& bowlCustomers, std::int64_t now) {
        const auto& first = *bowlCustomers.front();
        const auto& dish = first.Order.MainDish;
        const bool hasRead = scheduler->HasRecognized(first.CustomerId(), now);
        // Nothing is misread if the player makes no mistakes (`human` is empty) or has not read the order yet.
        if (!human || !hasRead) return dish;
        const auto other =
            std::ranges::find_if(bowlCustomers, [&](const auto* customer) { return customer->Order.MainDish != dish; });
        return human->Perceive(now, first.CustomerId(), dish,
            other == bowlCustomers.end() ? nullptr : &(*other)->Order.MainDish, [&] { return ListMisreadings(dish); });
    }

    // Returns the dishes that the player could read by mistake: with another first scoop, with another side or none,
    // without one of the add-ons, or in another bowl.
    std::vector<Truck1Recipe> ListMisreadings(const Truck1Recipe& dish) const {
        const auto& truck = rules.Loadout();
        std::vector<Truck1Recipe> misreadings;
        const auto add = [&](auto&& change) { change(misreadings.emplace_back(dish)); };
        for (const auto& [flavorId, tier] : truck.Mains)
            if (flavorId != dish.Scoops.front()) add([&](auto& it) { it.Scoops.front() = flavorId; });
        if (!dish.SideId.empty()) add([](auto& it) { it.SideId.clear(); });
        for (const auto& [sideId, tier] : truck.Sides)
            if (sideId != dish.SideId) add([&](auto& it) { it.SideId = sideId; });
        for (const auto& addon : dish.Addons) add([&](auto& it) { it.Addons.erase(addon); });
        for (const auto& [bowlId, tier] : truck.Bowls)
            if (bowlId != dish.BowlId)
                add([&](auto& it) {
                    it.BowlId = bowlId;
                    it.Scoops.assign(Truck1Recipe::ScoopCount(bowlId), dish.Scoops.front());
                });
        return misreadings;
    }
};

}  // namespace

SimulatedRun Run(std::unique_ptr<TruckRun> run, const ObserveRun& observe) {
    return ReferencePlayer(std::move(run)).Play(observe);
}

SimulatedRun RunWithHumanLatency(
    std::unique_ptr<TruckRun> run, const HumanLatencyProfile& profile, const ObserveRun& observe) {
    if (profile.Strategy.UsesSharedResourceSchedule) return ScheduledPlayer(std::move(run), profile).Play(observe);
    return PlainPlayer(std::move(run), profile).Play(observe);
}

}  // namespace Pelmora::Research::Truck1SimulationAgent
