/*
 * Turns a queue of waiting customers into a list of work and lets the scheduler pick one action
 * from it. Plan gathers the customers, asks the subclass for preparations and for the next step of
 * one dish, and adds the collecting of tips. An empty plan tells the base class that there is
 * nothing to press now. Plan uses `scheduler` without a check, so the habits must turn on the
 * shared resource schedule.
 */
#include "Pelmora.Research/Simulation/QueuedKitchenPlayer.h"

#include <algorithm>

namespace Pelmora::Research {

using Core::Domain::QueuedCustomerState;
using enum SimulationWorkKind;

// The rules are reached through `run`, because `truckRun` has already been moved from. The cast is
// unchecked: the run's rules must be QueuedKitchenRules.
QueuedKitchenPlayer::QueuedKitchenPlayer(std::unique_ptr<Core::Domain::TruckRun> truckRun,
    const SharedVisibleAbilityProfile& hands, const PlayerStrategy& habits, const char* collect, const char* serve)
    : SimulatedPlayer(std::move(truckRun), hands.Ability, habits, hands.Id, {.FirstDecisionAt = 0, .PressDelay = 0}),
      rules(static_cast<const Core::Domain::QueuedKitchenRules&>(run->Rules())), collectTips{collect, ""},
      submit{serve, ""} {}

std::vector<HumanAction> QueuedKitchenPlayer::Plan(std::int64_t now) {
    std::vector<SimulationVisibleOrder> visible;
    std::vector<const Customer*> dishCustomers, possibleCustomers;
    const Customer* sideCustomer = nullptr;
    for (const auto& customer : rules.Customers()) {
        if (customer.State != QueuedCustomerState::Waiting || customer.IsComplete()) continue;
        if (!sideCustomer && customer.WantsSide && !customer.SideDelivered) sideCustomer = &customer;
        if (!customer.DishDelivered) dishCustomers.push_back(&customer);
        // A customer whose dish is impossible now stays visible, but without a pending main. The
        // scheduler's first main is therefore the same customer as possibleCustomers.front().
        const bool canMakeDish = !customer.DishDelivered && IsPossible(customer);
        if (canMakeDish) possibleCustomers.push_back(&customer);
        visible.push_back({customer.Id(), canMakeDish});
    }
    Work work;
    AddPreparations(work, dishCustomers, sideCustomer);
    // The simulated player works for the first customer in the queue, but sometimes confuses two orders: ReadOrder then
    // returns a customer who wants another dish.
    if (!possibleCustomers.empty())
        if (auto step = NextStep(ReadOrder(possibleCustomers, now)))
            work.push_back({possibleCustomers.front()->Id(), AssembleMain, *std::move(step)});
    if (rules.Tips().PendingCount() >= ability.TipCollectThreshold) work.push_back({{}, Housekeeping, collectTips});
    if (auto action = scheduler->Select(now, visible, work)) return {*std::move(action)};
    return {};
}

// The player may press the wrong one of several stations, or serve a dish too early.
HumanSlips QueuedKitchenPlayer::SlipsFor(const HumanAction& planned) const {
    // An action without a target has no station to confuse, so its list of stations stays empty.
    return {
        planned, planned.TargetId.empty() ? std::vector<std::string>() : std::vector<std::string>{"0", "1"}, submit};
}

const QueuedKitchenPlayer::Customer& QueuedKitchenPlayer::ReadOrder(
    const std::vector<const Customer*>& customers, std::int64_t now) {
    const auto* const first = customers.front();
    // Until the first order has been read there is nothing to mix up. The first customer's step
    // still goes into the work, which lets the scheduler begin the reading.
    if (!human || !scheduler->HasRecognized(first->Id(), now)) return *first;
    // The candidate for a mix-up is the next customer in the queue who wants a different dish, or
    // null if all want the same.
    const auto other = std::ranges::find_if_not(customers, [&](const auto* it) { return WantSameDish(*it, *first); });
    return *human->Perceive(now, first->Id(), first, other == customers.end() ? nullptr : &*other,
        [] { return std::vector<const Customer*>(); });
}

}  // namespace Pelmora::Research
