#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/CustomerPatiencePolicy.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Random/OrderCompositionPolicy.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Platform.Base/Checked.h"

// The customers of the ramen truck: how they arrive, order, queue, are served and leave.
namespace Pelmora::Truck0::Domain {

using namespace Core::Domain;
using Platform::CheckedAdd;
using State = BaseRamenCustomerState;

namespace {

constexpr std::int32_t QueueCapacity = CustomerArrivalTimeline::SlotCount;

bool IsWithinRun(std::int64_t time) {
    return time < RunProtocol::DurationMilliseconds;
}

}  // namespace

// Arriving

RunRuleEffects Truck0BaseRamenRules::SpawnFixtureCustomers() {
    RunRuleEffects effects;
    std::int32_t position = 0;
    for (const auto& plan : fixture.Customers()) {
        const auto& customer = AddCustomer(plan, position++);
        effects.Emit(
            "customer.spawned", customer.CustomerId(), EventData("arrival-sequence", customer.ArrivalSequence));
        effects.Emit("customer.walking-in", customer.CustomerId());
        effects.Schedule(
            plan.WaitingAtMs(), ScheduledActionPriorities::Arrival, "customer.activate", customer.CustomerId());
    }
    return effects;
}

BaseRamenCustomer& Truck0BaseRamenRules::AddCustomer(BaseRamenCustomerFixture plan, std::int32_t position) {
    const auto sequence = static_cast<std::int64_t>(customers.size()) + 1;
    auto& customer = customers.emplace_back(std::move(plan), sequence, fixture);
    customer.State = State::WalkingIn;
    customer.PositionIndex = position;
    return customer;
}

// Adds a customer to the queue. If it is full, skips the customer or, in the oldest recorded runs, waits for a free
// position.
RunRuleEffects Truck0BaseRamenRules::HandleArrivalIntent(const std::string&) {
    RunRuleEffects effects;
    const auto position = NextTailPosition();
    const bool canSpawn = ArrivalCapacityPolicy::CanSpawn(position, QueueCapacity);
    if (canSpawn) {
        SpawnCustomer(position, effects);
    } else if (fixture.FullQueueArrivalMode() == FullQueueArrivalMode::SkipAndContinue) {
        effects.Emit("arrival.skipped", "arrival-intent", EventData("reason", "capacity-full"));
    } else if (!blockedArrival) {
        blockedArrival = true;
        effects.Emit("arrival.blocked", "arrival-intent", EventData("reason", "capacity-full"));
    }
    if (ArrivalCapacityPolicy::ShouldAdvanceSchedule(canSpawn, fixture.FullQueueArrivalMode()))
        ScheduleNextArrival(effects);
    return effects;
}

void Truck0BaseRamenRules::SpawnCustomer(std::int32_t position, RunRuleEffects& effects) {
    const auto& arrivals = *fixture.DynamicArrival();
    const auto now = Now();
    std::optional<CustomerArrivalTimeline> timeline;
    if (arrivals.WalkingInMilliseconds > 0) timeline.emplace(position, now, arrivals.WalkingInMilliseconds);
    // Limits the time to the end of the run, because BaseRamenCustomerFixture throws if it is later.
    const auto waitingAt =
        std::min(RunProtocol::DurationMilliseconds, timeline ? timeline->ArrivalAtMilliseconds() : now);

    auto order = ComposeOrder();
    const bool includesTea = order.size() > 1;
    std::optional<std::int64_t> patience;  // none if the patience of the whole run applies
    if (const auto& orders = fixture.DynamicOrder(); orders && orders->HasPatienceBonus())
        patience =
            orders->CalculatePatienceMilliseconds(arrivals.PatienceMilliseconds, *order.front().Recipe, includesTea);
    auto& customer =
        AddCustomer({"customer-" + std::to_string(customers.size()), waitingAt, patience, std::move(order)}, position);
    customer.ArrivalTimeline = timeline;

    effects.Emit("customer.spawned", customer.CustomerId(),
        EventData("arrival-sequence", customer.ArrivalSequence, "position", position));
    effects.Emit("customer.walking-in", customer.CustomerId());
    if (IsWithinRun(waitingAt))
        effects.Schedule(waitingAt, ScheduledActionPriorities::Arrival, "customer.activate", customer.CustomerId());
}

// Returns a random order. Never change how random numbers are drawn: recorded runs would get other orders.
std::vector<BaseRamenDemandFixture> Truck0BaseRamenRules::ComposeOrder() {
    constexpr std::int32_t First = 1, Second = 2;  // positions in the order
    const auto& orders = fixture.DynamicOrder();
    if (!orders) return {{Truck0ItemIds::BaseRamen, First, fixture.DynamicArrival()->DemandRevenueCoins}};
    auto recipe = CreateDynamicRecipe();
    const auto revenue = fixture.RecipeLoadout()->CalculateRevenue(recipe);
    std::vector<BaseRamenDemandFixture> order;
    order.reserve(2);
    order.emplace_back(First, std::move(recipe), revenue);
    const auto draw = [&](std::string_view streamId) {
        return OrderRandomSampler::ModuloPermille(*runContext, streamId);
    };
    if (orders->TeaPermille > 0 &&
        OrderCompositionPolicy::IncludeIndependently(orders->TeaPermille, "order.small-dish", draw))
        order.emplace_back(Truck0ItemIds::Tea, Second, orders->TeaRevenueCoins);
    return order;
}

Truck0RamenRecipeFixture Truck0BaseRamenRules::CreateDynamicRecipe() {
    const auto& orders = *fixture.DynamicOrder();
    const auto draw = [&](std::string_view streamId) {
        return OrderRandomSampler::ModuloPermille(*runContext, streamId);
    };
    const auto drawIndex = [&](std::string_view streamId, std::int32_t count) {
        return OrderRandomSampler::ModuloIndex(*runContext, streamId, count);
    };
    // IncludeIndependently() would draw a random number even if the chance is 0.
    const bool bowl1 = orders.Bowl1Permille > 0 &&
        OrderCompositionPolicy::IncludeIndependently(orders.Bowl1Permille, "order.bowl", draw);
    std::string side;
    if (!orders.UnlockedSideIds.empty())
        side = OrderCompositionPolicy::ChooseUniform(orders.UnlockedSideIds, "order.side", drawIndex);
    std::vector<std::string> addons;
    for (const auto& addon : orders.UnlockedAddonIds)
        if (OrderCompositionPolicy::IncludeIndependently(
                orders.RequireAddonPermille(addon), "order.addon." + addon, draw))
            addons.push_back(addon);
    return {bowl1 ? "bowl1" : "bowl0", std::move(side), std::move(addons)};
}

void Truck0BaseRamenRules::ScheduleNextArrival(RunRuleEffects& effects) {
    const auto now = Now();
    const auto interval = arrivalIntervals->SampleNextIntervalMilliseconds(runContext->GetRandomStream("arrival"), now);
    const auto due = CheckedAdd(now, interval);
    if (IsWithinRun(due))
        effects.Schedule(due, ScheduledActionPriorities::Arrival, "customer.arrival-intent", "arrival-intent",
            EventData("interval-ms", interval));
}

RunRuleEffects Truck0BaseRamenRules::ActivateCustomer(const std::string& customerId) {
    RunRuleEffects effects;
    auto& customer = RequireCustomer(customerId);
    if (customer.State != State::WalkingIn) return effects;
    const auto now = Now();
    const auto arrivalAt = customer.ArrivalTimeline ? customer.ArrivalTimeline->ArrivalAtMilliseconds() : now;
    if (arrivalAt > now) {
        // The customer walks on to a free position nearer the front, and begins to wait only on arrival there.
        if (IsWithinRun(arrivalAt))
            effects.Schedule(arrivalAt, ScheduledActionPriorities::Arrival, "customer.activate", customerId);
        return effects;
    }
    customer.State = State::Waiting;
    customer.ActivatedAtMs = now;
    // Recorded runs contain this data: never change it.
    EventData data;
    if (fixture.RecipeLoadout())
        data.Add("demand", Truck0ItemIds::BaseRamen, "demand-sequence", 1, "recipe",
            customer.Demands.front().Fixture.RecipeKey());
    else if (customer.Demands.size() == 1) data.Add("demand", Truck0ItemIds::BaseRamen, "demand-sequence", 1);
    else data.Add("demands", "base-ramen,tea", "demand-count", 2);
    effects.Emit("customer.waiting", customerId, std::move(data));
    ReflowCustomerPositions(effects);
    const auto deadline = CustomerPatiencePolicy::DeadlineFromWaiting(SessionTime(now), customer.PatienceMilliseconds);
    effects.Schedule(
        deadline.Milliseconds, ScheduledActionPriorities::PatienceTimeout, "customer.patience-timeout", customerId);
    ScheduleBlockedArrivalRefill(effects);  // only has an effect in the oldest recorded runs
    return effects;
}

BaseRamenCustomer& Truck0BaseRamenRules::RequireCustomer(std::string_view customerId) {
    const auto customer = std::ranges::find(customers, customerId, &BaseRamenCustomer::CustomerId);
    if (customer == customers.end())
        throw Platform::InvalidOperationException("Unknown fixture customer: " + std::string(customerId));
    return *customer;
}

std::int32_t Truck0BaseRamenRules::ActiveCustomerCount() const {
    return static_cast<std::int32_t>(
        std::ranges::count_if(customers, [](const auto& customer) { return customer.State != State::Released; }));
}

// Being served

// Returns the longest-waiting customer who wants this dish, whatever the position in the queue.
Truck0BaseRamenRules::DemandMatch Truck0BaseRamenRules::FindFirstMatchingDemand(
    std::string_view itemId, std::optional<std::string_view> recipeKey) {
    DemandMatch best;
    for (auto& customer : customers) {
        if (customer.State != State::Waiting) continue;
        // If two customers began to wait at the same moment, the one earlier in `customers` is served.
        if (best && customer.ActivatedAtMs >= best.Customer->ActivatedAtMs) continue;
        const auto demand =
            std::ranges::find_if(customer.Demands, [&](const auto& wanted) { return wanted.IsFor(itemId, recipeKey); });
        if (demand != customer.Demands.end()) best = {&customer, &*demand};
    }
    return best;
}

bool Truck0BaseRamenRules::CanServePlate() const {
    if (!plate.IsComplete()) return false;
    const auto recipeKey = plate.CaptureRecipeCanonical();
    return std::ranges::any_of(customers, [&](const auto& customer) {
        return customer.State == State::Waiting && std::ranges::any_of(customer.Demands, [&](const auto& demand) {
            return demand.IsFor(Truck0ItemIds::BaseRamen, recipeKey);
        });
    });
}

void Truck0BaseRamenRules::DeliverDemand(const DemandMatch& match, RunRuleEffects& effects) {
    auto& customer = *match.Customer;
    auto& demand = *match.Demand;
    demand.State = BaseRamenDemandState::Delivered;
    deliveredIncomeCoins = CheckedAdd(deliveredIncomeCoins, demand.RevenueCoins());
    EventData data("demand-sequence", demand.DemandSequence(), "item", demand.ItemId());
    // Old recorded runs without recipes do not contain this field. Their replay must give the same events.
    if (fixture.RecipeLoadout() && demand.Recipe()) data.Add("recipe", demand.Recipe()->CanonicalKey);
    effects.Emit("demand.delivered", customer.CustomerId(), std::move(data));
    effects.Emit("income.confirmed", customer.CustomerId(), EventData("coins", demand.RevenueCoins()));
    if (customer.DemandCompleted()) CompleteOrder(customer, effects);
}

void Truck0BaseRamenRules::CompleteOrder(BaseRamenCustomer& customer, RunRuleEffects& effects) {
    customer.State = State::Satisfied;
    grossScoreUnits = CheckedAdd(grossScoreUnits, fixture.CalculateOrderScoreUnits(customer.Fixture));
    effects.Events.push_back(SatisfactionChanged(customer.CustomerId()));
    // Old recorded runs without tea and recipes do not contain this event. Their replay must give the same events.
    if (fixture.Tea() || fixture.RecipeLoadout()) effects.Emit("order.completed", customer.CustomerId());
    if (fixture.RecipeLoadout()) AddTipForCompletedOrder(customer, effects);
    effects.Emit("customer.satisfied", customer.CustomerId());
    ScheduleDeparture(customer, effects);
}

// Leaving

RunRuleEffects Truck0BaseRamenRules::TimeOutCustomer(const std::string& customerId) {
    RunRuleEffects effects;
    auto& customer = RequireCustomer(customerId);
    if (customer.State != State::Waiting) return effects;
    customer.State = State::TimedOut;
    timedOutOrderCount = CheckedAdd(timedOutOrderCount, 1);
    mistakeLedger.Record(RunMistakeKind::Timeout, "truck0.customer");
    for (auto& demand : customer.Demands) {
        if (demand.State != BaseRamenDemandState::Active) continue;
        demand.State = BaseRamenDemandState::Removed;
        EventData data;
        // In recorded runs, this event names the item only if the order has two. A replay must give the same events.
        if (customer.Demands.size() > 1) data.Add("demand-sequence", demand.DemandSequence(), "item", demand.ItemId());
        data.Add("reason", "patience-timeout");
        effects.Emit("demand.removed", customerId, std::move(data));
    }
    effects.Emit("customer.timed-out", customerId);
    effects.Events.push_back(SatisfactionChanged(customerId));
    ScheduleDeparture(customer, effects);
    return effects;
}

// Lets the customer show joy or anger, then walk out. After 2 seconds, the customer's position in the queue is free.
void Truck0BaseRamenRules::ScheduleDeparture(BaseRamenCustomer& customer, RunRuleEffects& effects) {
    const auto now = Now();
    customer.QueueSpaceAvailableAtMs = now + CustomerArrivalTimeline::PlaceKeptMilliseconds;
    effects.Schedule(CheckedAdd(now, fixture.ReactionMilliseconds()), ScheduledActionPriorities::CustomerRelease,
        "customer.start-walking-out", customer.CustomerId());
    if (IsWithinRun(customer.QueueSpaceAvailableAtMs))
        effects.Schedule(customer.QueueSpaceAvailableAtMs, ScheduledActionPriorities::CustomerRelease,
            "customer.refresh-walking-targets", customer.CustomerId());
}

RunRuleEffects Truck0BaseRamenRules::StartWalkingOut(const std::string& customerId) {
    RunRuleEffects effects;
    auto& customer = RequireCustomer(customerId);
    if (customer.State != State::Satisfied && customer.State != State::TimedOut) return effects;
    customer.State = State::WalkingOut;
    effects.Emit("customer.walking-out", customerId);
    effects.Schedule(CheckedAdd(Now(), fixture.WalkingOutMilliseconds()), ScheduledActionPriorities::CustomerRelease,
        "customer.release", customerId);
    return effects;
}

RunRuleEffects Truck0BaseRamenRules::ReleaseCustomer(const std::string& customerId) {
    RunRuleEffects effects;
    auto& customer = RequireCustomer(customerId);
    if (customer.State != State::WalkingOut) return effects;
    customer.PositionIndex = -1;
    customer.State = State::Released;
    effects.Emit("customer.released", customerId);
    // In runs with a fixed list of customers, the queue moves up later: when the next customer begins to wait.
    if (fixture.UsesDynamicArrival()) {
        ReflowCustomerPositions(effects);
        RetargetWalkingCustomers(effects);
        ScheduleBlockedArrivalRefill(effects);
    }
    return effects;
}

// The queue

std::int32_t Truck0BaseRamenRules::NextTailPosition() const {
    const auto now = Now();
    return static_cast<std::int32_t>(
        std::ranges::count_if(customers, [now](const auto& customer) { return customer.HoldsQueueSpace(now); }));
}

// Waiting customers close the gaps in front of them; all other customers keep their positions.
void Truck0BaseRamenRules::ReflowCustomerPositions(RunRuleEffects& effects) {
    std::int32_t next = 0;
    for (auto& customer : customers) {
        if (customer.State == State::Released) continue;
        if (customer.State == State::Waiting && customer.PositionIndex != next) {
            customer.PositionIndex = next;
            effects.Emit("customer.position-changed", customer.CustomerId(), EventData("position", next));
        }
        next = customer.PositionIndex + 1;
    }
}

// Customers who are still walking in go to a position nearer the front if one has become free.
void Truck0BaseRamenRules::RetargetWalkingCustomers(RunRuleEffects& effects) {
    const auto now = Now();
    std::int32_t slot = 0;
    for (auto& customer : customers) {
        if (!customer.HoldsQueueSpace(now)) continue;
        if (customer.State == State::WalkingIn && customer.ArrivalTimeline && customer.PositionIndex > slot) {
            customer.ArrivalTimeline->RetargetEarlierSlot(slot, now);
            customer.PositionIndex = slot;
            effects.Emit("customer.position-changed", customer.CustomerId(),
                EventData("position", slot, "source", "walking-live-target", "arrival-at-ms",
                    customer.ArrivalTimeline->ArrivalAtMilliseconds()));
        }
        ++slot;
    }
}

RunRuleEffects Truck0BaseRamenRules::RefreshWalkingTargets(const std::string&) {
    RunRuleEffects effects;
    if (!fixture.UsesDynamicArrival()) return effects;
    RetargetWalkingCustomers(effects);
    ScheduleBlockedArrivalRefill(effects);
    return effects;
}

// Schedules the customer who found the queue full, once a position is free. Only for the oldest recorded runs: today,
// such a customer never comes.
void Truck0BaseRamenRules::ScheduleBlockedArrivalRefill(RunRuleEffects& effects) {
    if (!blockedArrival || !ArrivalCapacityPolicy::CanSpawn(NextTailPosition(), QueueCapacity)) return;
    blockedArrival = false;
    const auto due = CheckedAdd(Now(), fixture.DynamicArrival()->RefillDelayMilliseconds);
    if (!IsWithinRun(due)) return;
    effects.Emit("arrival.refill-scheduled", "arrival-intent", EventData("due-at-ms", due));
    effects.Schedule(due, ScheduledActionPriorities::Arrival, "customer.arrival-intent", "arrival-intent",
        EventData("source", "blocked-refill"));
}

}  // namespace Pelmora::Truck0::Domain
