/*
 * Runs a queue of customers as a chain of scheduled actions, in which handling one step schedules
 * the next: "arrival", "waiting", "timeout", "release", "queue-release". Completing an order
 * leaves this chain early and schedules the same "release". Nothing here cancels an action, so
 * BeginWaiting and TimeOut check the customer's state and ignore outdated ones. Initialize must
 * come first, because it stores the context that supplies the time and the random streams.
 */
#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/ArrivalCapacityPolicy.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

using Platform::CheckedAdd;
using enum QueuedCustomerState;

namespace {

// HandleScheduledAction parses this text back into a number, which Id() with its "customer-"
// prefix would not allow.
std::string SubjectOf(const QueuedCustomer& customer) {
    return std::to_string(customer.Sequence);
}

}  // namespace

// The later initializers read `setup`, not the moved-from `kitchen`. This relies on `setup` being
// declared before `collectTips` and `scorekeeper`.
QueuedKitchenRules::QueuedKitchenRules(QueuedKitchenSetup kitchen)
    : setup(std::move(kitchen)), collectTips(Named("tip.collect")),
      scorekeeper(ProductLossDebtMode::TimeoutOnly, setup.TimeoutDebtUnits, "tip-reminder") {}

RunRuleEffects QueuedKitchenRules::Initialize(IRunRuleContext& runContext) {
    context = &runContext;
    RunRuleEffects effects;
    effects.Schedule(
        CustomerArrivalTimeline::FirstArrivalAtMilliseconds, ScheduledActionPriorities::Arrival, "arrival");
    return effects;
}

// In a preview the tip command gets no special treatment and goes to the truck's own handler like
// other commands.
CommandHandlingResult QueuedKitchenRules::HandleCommand(const GameplayCommand& command, IRunRuleContext&) {
    return setup.KeepsScore && command.Kind == collectTips ? scorekeeper.CollectTips("empty-tip-jar")
                                                           : HandleKitchenCommand(command);
}

RunRuleEffects QueuedKitchenRules::HandleScheduledAction(const ScheduledAction& action, IRunRuleContext&) {
    RunRuleEffects effects;
    // The action concerns a customer, numbered from 1, or a station, numbered from 0.
    const auto number = Platform::ParseInteger<std::int32_t>(action.SubjectId).value_or(0);
    // A lambda delays the lookup until a customer action needs it, since a station number such as
    // 0 may match no customer. For a customer action, 0 wraps around to a huge index and at()
    // throws.
    const auto customer = [&]() -> QueuedCustomer& { return customers.at(static_cast<std::size_t>(number) - 1); };
    if (action.Kind == "arrival") Arrive(effects);
    else if (action.Kind == "tip-reminder") scorekeeper.RemindOfTips(context->Now(), effects);
    else if (action.Kind == "waiting") BeginWaiting(customer(), effects);
    else if (action.Kind == "timeout") TimeOut(customer(), effects);
    else if (action.Kind == "release") Depart(customer(), effects);
    else if (action.Kind == "queue-release") Release(customer(), effects);
    else if (!HandleKitchenAction(action.Kind, number, effects))
        throw Platform::InvalidOperationException("Unknown scheduled " + setup.DishName + " action: " + action.Kind);
    return effects;
}

// Customers

void QueuedKitchenRules::Arrive(RunRuleEffects& effects) {
    const auto interval = setup.ArrivalWaves
        ? setup.ArrivalWaves->SampleNextIntervalMilliseconds(Random("arrival.interval"))
        : setup.ArrivalInterval;
    // Scheduled before the check for a free slot, so that a full queue turns away one customer
    // without ending the arrivals.
    effects.Schedule(Now() + interval, ScheduledActionPriorities::Arrival, "arrival");

    // Customers who are reacting or have departed still count, because they hold their slot until
    // Release. As Release closes the gaps, the occupied slots run from 0 and this count is also
    // the next free slot.
    const auto queueLength = static_cast<std::int32_t>(
        std::ranges::count_if(customers, [](const auto& it) { return it.State != Released; }));
    const bool hasFreeSlot = ArrivalCapacityPolicy::CanSpawn(queueLength, CustomerCapacity);
    if (!hasFreeSlot) return;  // this customer does not come
    const auto slot = queueLength;
    // Customers are never removed from the deque, so customer 3 stays at index 2, where
    // HandleScheduledAction looks for it.
    const auto sequence = std::ssize(customers) + 1;
    // The order is chosen only once a slot is certain, so a customer who is turned away takes
    // none.
    const bool wantsSide = TakeOrder(sequence);
    const auto& customer = customers.emplace_back(
        QueuedCustomer{sequence, slot, wantsSide, {slot, Now(), CustomerArrivalTimeline::BaseWalkMilliseconds}});
    effects.Schedule(
        customer.Arrival.ArrivalAtMilliseconds(), ScheduledActionPriorities::Arrival, "waiting", SubjectOf(customer));
    effects.Emit(Named("customer.arrived"), customer.Id());
}

void QueuedKitchenRules::BeginWaiting(QueuedCustomer& customer, RunRuleEffects& effects) {
    if (customer.State != WalkingIn) return;
    // If a slot nearer the front has become free, the customer walks further and arrives later than planned.
    if (const auto arrival = customer.Arrival.ArrivalAtMilliseconds(); Now() < arrival)
        return effects.Schedule(arrival, ScheduledActionPriorities::Arrival, "waiting", SubjectOf(customer));
    customer.State = Waiting;
    customer.WaitingSince = Now();
    effects.Schedule(
        Now() + setup.Patience, ScheduledActionPriorities::PatienceTimeout, "timeout", SubjectOf(customer));
    effects.Emit(Named("customer.waiting"), customer.Id());
}

// The action stays scheduled after a customer has been served; the state check then makes it do
// nothing.
void QueuedKitchenRules::TimeOut(QueuedCustomer& customer, RunRuleEffects& effects) {
    if (customer.State != Waiting) return;
    customer.State = TimedOut;
    customer.ReactionSince = Now();
    ++timedOutOrders;
    RecordMistake(RunMistakeKind::Timeout, customer.Id());
    effects.Schedule(Now() + CustomerArrivalTimeline::ReactionVisibleMilliseconds,
        ScheduledActionPriorities::CustomerRelease, "release", SubjectOf(customer));
    effects.Emit(Named("customer.timedout"), customer.Id());
}

// Served and timed-out customers both come here. The slot stays occupied until the "queue-release"
// action.
void QueuedKitchenRules::Depart(QueuedCustomer& customer, RunRuleEffects& effects) {
    customer.State = Departed;
    effects.Schedule(Now() + CustomerArrivalTimeline::ReflowDelayAfterReactionMilliseconds,
        ScheduledActionPriorities::CustomerRelease, "queue-release", SubjectOf(customer));
    effects.Emit(Named("customer.departed"), customer.Id());
}

// Frees the slot of a customer who has left, and moves up the customers behind.
void QueuedKitchenRules::Release(QueuedCustomer& released, RunRuleEffects& effects) {
    // Set before the loop, so that this customer is skipped when the slots are numbered again.
    released.State = Released;
    std::int32_t slot = 0;
    for (auto& customer : customers) {
        if (customer.State == Released) continue;
        // The deque is in order of arrival, so nobody overtakes: if slot 0 is freed, the customers
        // in 1 and 2 move to 0 and 1.
        customer.Slot = slot++;
        if (customer.State != WalkingIn) continue;
        customer.Arrival.RetargetEarlierSlot(customer.Slot, Now());
        // The customer's earlier "waiting" action remains scheduled. That does no harm, because BeginWaiting ignores
        // customers who already wait.
        effects.Schedule(std::max(Now(), customer.Arrival.ArrivalAtMilliseconds()), ScheduledActionPriorities::Arrival,
            "waiting", SubjectOf(customer));
    }
    effects.Emit(Named("customer.released"), released.Id());
}

// Orders

CommandHandlingResult QueuedKitchenRules::DeliverDish(
    QueuedCustomer& customer, std::int32_t price, std::string_view event) {
    // Must be set before Deliver, whose IsComplete check reads it.
    customer.DishDelivered = true;
    return Deliver(customer, price, event);
}

CommandHandlingResult QueuedKitchenRules::DeliverSide(
    QueuedCustomer& customer, std::int32_t price, std::string_view event) {
    customer.SideDelivered = true;
    return Deliver(customer, price, event);
}

CommandHandlingResult QueuedKitchenRules::Deliver(
    QueuedCustomer& customer, std::int32_t price, std::string_view event) {
    // Each part is paid on delivery: a dish for 5 and a side for 2 add 5, then 2. If the customer
    // times out in between, the 5 remain in the income, but the order isn't counted as completed.
    orderIncome = CheckedAdd(orderIncome, price);
    RunRuleEffects effects;
    effects.Emit(Named(event), customer.Id());
    // With a part still missing, the customer stays Waiting and the original timeout continues to
    // run.
    if (!customer.IsComplete()) return Handling::Accepted(std::move(effects));
    customer.State = Completed;
    customer.ReactionSince = Now();
    ++completedOrders;
    effects.Emit(Named("order.completed"), customer.Id());
    effects.Schedule(Now() + CustomerArrivalTimeline::ReactionVisibleMilliseconds,
        ScheduledActionPriorities::CustomerRelease, "release", SubjectOf(customer));
    if (setup.KeepsScore) {
        const SessionTime now = context->Now();
        // The wait covers the whole order: a customer waiting since 4000 whose last part comes at
        // 9000 has waited 5000 ms, compared with the full patience.
        scorekeeper.CompleteOrder(customer.Id(),
            SharedRunScoringPolicy::CompletedOrderScoreUnits(ExtraComponents(customer), setup.BaseOrderScoreUnits),
            now.Milliseconds - customer.WaitingSince, setup.Patience, now, effects);
    }
    return Handling::Accepted(std::move(effects));
}

void QueuedKitchenRules::RecordMistake(RunMistakeKind kind, std::string_view source) {
    if (setup.KeepsScore) scorekeeper.Mistakes().Record(kind, std::string(source));
}

// Score and end

RunScore QueuedKitchenRules::Score() const {
    // With half coins, an income of 7 gives 3 coins and a true half flag; with whole coins the
    // remainder is 0, so the flag is false.
    const auto perCoin = setup.HasHalfCoins ? 2 : 1;
    return {orderIncome / perCoin, Satisfaction(), StarRating(), orderIncome % perCoin != 0};
}

RunRuleEffects QueuedKitchenRules::HandleRunEnded(IRunRuleContext&) {
    std::vector<RunEndCustomerObservation> left;
    for (const auto& customer : customers) {
        const bool walksIn = customer.State == WalkingIn, waits = customer.State == Waiting;
        const bool hasActiveDemand = waits;  // waiting customers always lack a part of their order
        // Completion changes the state, so a waiting customer with one part delivered still lacks
        // the other.
        const bool isPartlyServed = waits && (customer.DishDelivered || customer.SideDelivered);
        left.emplace_back(walksIn, waits, hasActiveDemand, isPartlyServed);
    }
    runEndSummary = RunEndCustomerSummary::Count(left);
    unresolvedOrders = runEndSummary.UnresolvedCount();
    // In a preview (a run that earns nothing), customers who are still walking in also count as unserved.
    if (!setup.KeepsScore) unresolvedOrders += runEndSummary.WalkingInCount;
    // Comes before the preview branch, so the kitchen is cleared in both kinds of run.
    ClearKitchen();

    RunRuleEffects effects;
    if (!setup.KeepsScore) {
        // A preview returns without a settlement, so Settlement() stays empty.
        effects.Emit(Named("preview.finished"), setup.TruckId, EventData("income", orderIncome));
        return effects;
    }
    const auto score = Score();
    // The half coin is rounded up in the player's favour: 7 half coins settle as 4 coins.
    const auto roundedUpIncome = CheckedAdd(score.Coins, score.AndHalfACoin ? 1 : 0);
    const auto& earned = settlement.emplace(scorekeeper.Settle(roundedUpIncome, unresolvedOrders));
    // The order amount is reported before rounding, so 7 half coins appear as
    // "order-half-units=7", while the settlement was calculated from 4 coins.
    effects.Emit("settlement.created", setup.TruckId,
        EventData(setup.HasHalfCoins ? "order-half-units" : "order", orderIncome, "tip", earned.CollectedTipCoins,
            "star", earned.StarRewardCoins, "total", earned.TotalCoins));
    return effects;
}

}  // namespace Pelmora::Core::Domain
