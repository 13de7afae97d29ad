#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"
#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Core.Domain/Gameplay/RunEndCustomerSummary.h"
#include "Pelmora.Core.Domain/Gameplay/RunScorekeeper.h"
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"

namespace Pelmora::Core::Domain {

// The states of a customer. Only Released frees the customer's slot in the queue.
enum class QueuedCustomerState : std::int32_t { WalkingIn, Waiting, Completed, TimedOut, Departed, Released };

constexpr auto EnumMembers(QueuedCustomerState) {
    using enum QueuedCustomerState;
    using Member = Platform::EnumMember<QueuedCustomerState>;
    return std::array{Member{WalkingIn, "WalkingIn"}, Member{Waiting, "Waiting"}, Member{Completed, "Completed"},
        Member{TimedOut, "TimedOut"}, Member{Departed, "Departed"}, Member{Released, "Released"}};
}

// A customer who orders a dish and sometimes a side. The rules of each truck store the parts of the order.
struct QueuedCustomer {
    std::int64_t Sequence;  // number of the customer in order of arrival, from 1
    std::int32_t Slot;      // position in the queue, 0 at the front
    bool WantsSide;
    CustomerArrivalTimeline Arrival;
    QueuedCustomerState State = QueuedCustomerState::WalkingIn;
    std::int64_t WaitingSince = 0;
    std::int64_t ReactionSince = 0;  // time when the customer was served or lost patience
    bool DishDelivered = false, SideDelivered = false;

    std::string Id() const { return "customer-" + std::to_string(Sequence); }
    bool IsComplete() const { return DishDelivered && (!WantsSide || SideDelivered); }
};

struct QueuedKitchenSetup {
    std::string TruckId;  // also the start of event names, as in "truck2.order.completed"
    std::string DishName;  // for error messages
    // The waves in which customers arrive. If none, one customer comes every ArrivalInterval milliseconds.
    std::optional<ConservedTripletArrivalSequence> ArrivalWaves;
    std::int64_t ArrivalInterval;
    std::int64_t Patience;
    std::int32_t BaseOrderScoreUnits;
    std::int32_t TimeoutDebtUnits;
    bool KeepsScore = true;  // false for a preview, a run that earns nothing
    bool HasHalfCoins = false;  // if true, prices are in half coins
};

// The rules that trucks with a queue of customers share: arrival, patience, delivery, payment and tips. Each truck adds
// its own equipment, orders and prices.
class QueuedKitchenRules : public ITruckRules {
public:
    static constexpr std::int32_t CustomerCapacity = CustomerArrivalTimeline::SlotCount;

    QueuedKitchenRules(const QueuedKitchenRules&) = delete;
    QueuedKitchenRules& operator=(const QueuedKitchenRules&) = delete;

    RunRuleEffects Initialize(IRunRuleContext& context) final;
    CommandHandlingResult HandleCommand(const GameplayCommand& command, IRunRuleContext& context) final;
    RunRuleEffects HandleScheduledAction(const ScheduledAction& action, IRunRuleContext& context) final;
    RunRuleEffects HandleRunEnded(IRunRuleContext& context) final;

    // All customers in order of arrival, including those who have left.
    const std::deque<QueuedCustomer>& Customers() const { return customers; }
    std::int64_t Patience() const { return setup.Patience; }

    RunScore Score() const final;
    // The price of all delivered dishes and sides; in half coins if HasHalfCoins is true.
    std::int32_t OrderIncome() const { return orderIncome; }
    std::int32_t GrossScoreUnits() const { return scorekeeper.GrossScoreUnits(); }
    std::int32_t FailureDebtUnits() const { return scorekeeper.Mistakes().DebtUnits(); }
    std::int32_t Satisfaction() const { return scorekeeper.Satisfaction(); }
    std::int32_t StarRating() const { return scorekeeper.StarRating(); }
    std::int32_t CompletedOrders() const { return completedOrders; }
    std::int32_t TimedOutOrders() const { return timedOutOrders; }
    std::int32_t UnresolvedOrders() const { return unresolvedOrders; }
    const TipJar& Tips() const { return scorekeeper.Tips(); }

    const std::optional<RunSettlement>& Settlement() const final { return settlement; }
    const RunEndCustomerSummary& RunEndSummary() const { return runEndSummary; }
    RunMistakeReport MistakeReport(const RunEventList& events) const {
        return scorekeeper.Mistakes().Report(events, WastedDishes());
    }

protected:
    using Handling = CommandHandlingResult;

    explicit QueuedKitchenRules(QueuedKitchenSetup setup);

    // Handles the player's commands for the truck's own equipment.
    virtual Handling HandleKitchenCommand(const GameplayCommand& command) = 0;
    // Handles a scheduled action of the truck's equipment, such as a finished dish. `index` is the number of the
    // station. Returns false if the kind is unknown.
    virtual bool HandleKitchenAction(std::string_view kind, std::int32_t index, RunRuleEffects& effects) = 0;
    // Chooses the order of a new customer at random. Returns whether it includes a side.
    virtual bool TakeOrder(std::int64_t sequence) = 0;
    // Returns how many parts the order has more than the truck's simplest order.
    virtual std::int32_t ExtraComponents(const QueuedCustomer& customer) const = 0;
    virtual void ClearKitchen() = 0;
    // The number of portions that the equipment made but had no room for.
    virtual std::int32_t WastedDishes() const { return 0; }

    // Returns the first customer who still needs a dish and for whom `wants` is true; null if there is none.
    template <class Wants>
    QueuedCustomer* FindForDish(Wants&& wants) {
        return FindWaiting([&](const auto& it) { return !it.DishDelivered && wants(it); });
    }
    // Returns the first customer who still needs a side and for whom `wants` is true; null if there is none.
    template <class Wants>
    QueuedCustomer* FindForSide(Wants&& wants) {
        return FindWaiting([&](const auto& it) { return it.WantsSide && !it.SideDelivered && wants(it); });
    }
    Handling DeliverDish(QueuedCustomer& customer, std::int32_t price, std::string_view event);
    Handling DeliverSide(QueuedCustomer& customer, std::int32_t price, std::string_view event);

    void RecordMistake(RunMistakeKind kind, std::string_view source);
    std::int64_t Now() const { return context->Now().Milliseconds; }
    IRandomSource& Random(std::string_view streamId) { return context->GetRandomStream(streamId); }
    // Puts the truck's id before the name of an event: "truck2.order.completed".
    std::string Named(std::string_view name) const { return std::string(setup.TruckId).append(".").append(name); }

private:
    template <class Condition>
    QueuedCustomer* FindWaiting(Condition&& condition) {
        for (auto& customer : customers)
            if (customer.State == QueuedCustomerState::Waiting && condition(customer)) return &customer;
        return nullptr;
    }

    void Arrive(RunRuleEffects& effects);
    void BeginWaiting(QueuedCustomer& customer, RunRuleEffects& effects);
    void TimeOut(QueuedCustomer& customer, RunRuleEffects& effects);
    void Depart(QueuedCustomer& customer, RunRuleEffects& effects);
    void Release(QueuedCustomer& customer, RunRuleEffects& effects);

    Handling Deliver(QueuedCustomer& customer, std::int32_t price, std::string_view event);

    QueuedKitchenSetup setup;
    const std::string collectTips;  // the command that empties the tip jar
    IRunRuleContext* context = nullptr;  // null before Initialize
    std::deque<QueuedCustomer> customers;
    RunScorekeeper scorekeeper;
    std::int32_t orderIncome = 0, completedOrders = 0, timedOutOrders = 0, unresolvedOrders = 0;
    RunEndCustomerSummary runEndSummary;
    std::optional<RunSettlement> settlement;
};

}  // namespace Pelmora::Core::Domain
