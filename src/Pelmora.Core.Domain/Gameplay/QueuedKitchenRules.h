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

// A place in the queue is free again once its customer is released.
enum class QueuedCustomerState : std::int32_t { WalkingIn, Waiting, Completed, TimedOut, Departed, Released };

constexpr auto EnumMembers(QueuedCustomerState) {
    using enum QueuedCustomerState;
    using Member = Platform::EnumMember<QueuedCustomerState>;
    return std::array{Member{WalkingIn, "WalkingIn"}, Member{Waiting, "Waiting"}, Member{Completed, "Completed"},
        Member{TimedOut, "TimedOut"}, Member{Departed, "Departed"}, Member{Released, "Released"}};
}

// A customer who wants a dish and perhaps something beside it. What exactly, the truck knows.
struct QueuedCustomer {
    std::int64_t Sequence;  // from 1, in the order in which they came
    std::int32_t Slot;      // place in the queue, from 0
    bool WantsSide;
    CustomerArrivalTimeline Arrival;
    QueuedCustomerState State = QueuedCustomerState::WalkingIn;
    std::int64_t WaitingSince = 0;
    std::int64_t ReactionSince = 0;  // served, or out of patience
    bool DishDelivered = false, SideDelivered = false;

    std::string Id() const { return "customer-" + std::to_string(Sequence); }
    bool IsComplete() const { return DishDelivered && (!WantsSide || SideDelivered); }
};

struct QueuedKitchenSetup {
    std::string TruckId;  // the truck's events begin with it
    // How customers come: in waves or, without them, at even intervals.
    std::optional<ConservedTripletArrivalSequence> ArrivalWaves;
    std::int64_t ArrivalInterval;
    std::int64_t Patience;
    std::int32_t BaseOrderScoreUnits;
    std::int32_t TimeoutDebtUnits;
    bool KeepsScore = true;  // else the run is a preview: no satisfaction, no tips, no settlement
    bool HasHalfCoins = false;  // prices are in half coins; the whole run is rounded up once, at its end
};

// The kitchen of trucks whose customers queue for a dish with or without something beside it: who comes and waits, is
// served or leaves, pays and tips. A truck adds its equipment, its orders and its prices.
class QueuedKitchenRules : public ITruckRules {
public:
    static constexpr std::int32_t CustomerCapacity = CustomerArrivalTimeline::SlotCount;

    QueuedKitchenRules(const QueuedKitchenRules&) = delete;
    QueuedKitchenRules& operator=(const QueuedKitchenRules&) = delete;

    RunRuleEffects Initialize(IRunRuleContext& context) final;
    CommandHandlingResult HandleCommand(const GameplayCommand& command, IRunRuleContext& context) final;
    RunRuleEffects HandleScheduledAction(const ScheduledAction& action, IRunRuleContext& context) final;
    RunRuleEffects HandleRunEnded(IRunRuleContext& context) final;

    // The customers, in the order in which they came; those who left stay in the list.
    const std::deque<QueuedCustomer>& Customers() const { return customers; }
    std::int64_t Patience() const { return setup.Patience; }

    RunScore Score() const final;
    // In half coins where the truck has them.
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

    // What the player does in the kitchen.
    virtual Handling HandleKitchenCommand(const GameplayCommand& command) = 0;
    // What its equipment does by itself, and which piece of it. False for an unknown kind.
    virtual bool HandleKitchenAction(std::string_view kind, std::int32_t index, RunRuleEffects& effects) = 0;
    // Someone new decides what to order. Tells whether it is something beside the dish, too.
    virtual bool TakeOrder(std::int64_t sequence) = 0;
    // How much more the customer wants than the simplest order has.
    virtual std::int32_t ExtraComponents(const QueuedCustomer& customer) const = 0;
    virtual void ClearKitchen() = 0;
    // What the equipment made for nobody.
    virtual std::int32_t WastedDishes() const { return 0; }

    // The first who waits for such a dish, or for such a thing beside it; null for nobody.
    template <class Wants>
    QueuedCustomer* FindForDish(Wants&& wants) {
        return FindWaiting([&](const auto& it) { return !it.DishDelivered && wants(it); });
    }
    template <class Wants>
    QueuedCustomer* FindForSide(Wants&& wants) {
        return FindWaiting([&](const auto& it) { return it.WantsSide && !it.SideDelivered && wants(it); });
    }
    Handling DeliverDish(QueuedCustomer& customer, std::int32_t price, std::string_view event);
    Handling DeliverSide(QueuedCustomer& customer, std::int32_t price, std::string_view event);

    void RecordMistake(RunMistakeKind kind, std::string_view source);
    std::int64_t Now() const { return context->Now().Milliseconds; }
    IRandomSource& Random(std::string_view streamId) { return context->GetRandomStream(streamId); }
    // "truck2.order.completed"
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
    const std::string collectTips;          // the command
    IRunRuleContext* context = nullptr;     // from Initialize on
    std::deque<QueuedCustomer> customers;
    RunScorekeeper scorekeeper;
    std::int32_t orderIncome = 0, completedOrders = 0, timedOutOrders = 0, unresolvedOrders = 0;
    RunEndCustomerSummary runEndSummary;
    std::optional<RunSettlement> settlement;
};

}  // namespace Pelmora::Core::Domain
