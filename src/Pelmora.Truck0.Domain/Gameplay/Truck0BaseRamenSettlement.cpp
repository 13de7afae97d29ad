/*
 * Handles the money side of a ramen run and turns its state into results. Completed orders put
 * tips into a jar, which the player must empty in time: a full jar loses further tips and sends
 * reminders until it is collected. At the end HandleRunEnded withdraws open demands, drops the
 * tips still in the jar and creates the settlement once. CaptureOutcomeCanonical then writes the
 * state as text in a fixed order; it only reads, so it can also be called during the run.
 */
#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0EquipmentWorkloadProjection.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Text.h"

// The ramen truck's tips, what happens when a run ends, and reports about the run.
namespace Pelmora::Truck0::Domain {

using namespace Core::Domain;
using Platform::ToLowerAscii;

namespace {

// These names end up in the outcome text, so renaming an enumerator of a station, cup, customer or
// demand state changes that text.
std::string StateName(auto state) {
    return ToLowerAscii(Platform::EnumName(state));
}

// Keeps the order of the array, so the position in the list is the index: stations that are Empty,
// Cooking and Locked give "empty,cooking,locked".
std::string StateNames(const auto& states) {
    std::vector<std::string> names;
    for (const auto state : states) names.push_back(StateName(state));
    return Platform::Join(names, ",");
}

const char* Flag(bool value) {
    return value ? "1" : "0";
}

// Totals of all completely served orders: orders, components, sides, add-ons and teas.
struct CompletedOrders {
    std::int32_t Count = 0, Components = 0, Sides = 0, Addons = 0, Teas = 0;

    // Expects a customer whose order is complete. An order of one ramen with a side and two
    // add-ons, plus a tea, adds 1 to Count, Sides and Teas and 2 to Addons.
    void Add(const BaseRamenCustomer& customer) {
        ++Count;
        Components += BaseRamenRunFixture::CalculateOrderComponentCount(customer.Fixture);
        for (const auto& demand : customer.Demands) {
            // The comparison yields 0 or 1, so it can be added directly.
            Teas += demand.ItemId() == Truck0ItemIds::Tea;
            // A demand without a recipe has no side or add-ons to count; reading them would
            // dereference an empty value.
            if (!demand.Recipe()) continue;
            Sides += !demand.Recipe()->SideId.empty();
            Addons += static_cast<std::int32_t>(demand.Recipe()->AddonIds.size());
        }
    }
};

}  // namespace

// Works out the tip for an order that was just completed and tries to put it into the jar, which
// answers whether the tip was lost, filled the jar or simply fitted.
void Truck0BaseRamenRules::AddTipForCompletedOrder(const BaseRamenCustomer& customer, RunRuleEffects& effects) {
    // The tip depends on how long the customer has waited since activation, compared with that
    // customer's own patience.
    const auto coins = SharedRunScoringPolicy::TipCoins(Now() - customer.ActivatedAtMs, customer.PatienceMilliseconds);
    if (coins == 0) return;  // the customer has waited too long and gives no tip
    const auto added = tipJar.Add(coins, runContext->Now());
    // A full jar takes nothing more. The customer's tip is reported as lost, and no new reminder
    // is started.
    if (added == TipJar::Added::Lost) {
        effects.Emit("tip.lost", customer.CustomerId(), EventData("coins", coins, "reason", "jar-full"));
        return;
    }
    effects.Emit("tip.added", customer.CustomerId(),
        EventData("coins", coins, "jar-events", tipJar.PendingCount(), "jar-coins", tipJar.PendingCoins()));
    // Only the tip that fills the jar starts the reminders. Later ones are lost above, so a second
    // chain does not begin while the jar is full.
    if (added == TipJar::Added::Filled)
        effects.Schedule(tipJar.NextReminder().Milliseconds, ScheduledActionPriorities::DeviceCompletion,
            "tip-jar.reminder", Truck0TargetIds::TipJar);
}

// Continues the chain begun by the tip that filled the jar: each reminder schedules the next one.
RunRuleEffects Truck0BaseRamenRules::RemindFullTipJar(const std::string&) {
    RunRuleEffects effects;
    const bool isStillFull = tipJar.Remind(runContext->Now());
    // If the player has emptied the jar in the meantime, the chain ends here without an event. The
    // next tip that fills the jar starts a new one.
    if (!isStillFull) return effects;
    // Asked after Remind, so that it is the time of the following reminder. One at or after the
    // end of the run is not scheduled, but the current reminder is still emitted.
    if (tipJar.NextReminder().Milliseconds < RunProtocol::DurationMilliseconds)
        effects.Schedule(tipJar.NextReminder().Milliseconds, ScheduledActionPriorities::DeviceCompletion,
            "tip-jar.reminder", Truck0TargetIds::TipJar);
    effects.Emit(
        "tip-jar.reminder", Truck0TargetIds::TipJar, EventData("sequence", tipJar.ReminderCount(), "swings", 3));
    return effects;
}

// Moves all waiting tips to the player's collected coins in one go. Tips cannot be taken singly.
CommandHandlingResult Truck0BaseRamenRules::CollectTipJar(const std::string& target) {
    if (!fixture.SupportsRecipesTipsAndSettlement())
        return CommandResult::Rejected(Truck0RejectionReasons::TipJarUnavailable);
    if (!target.empty() && target != Truck0TargetIds::TipJar)
        return CommandResult::Rejected(Truck0RejectionReasons::WrongTarget);
    const auto tips = tipJar.PendingCount();
    if (tips == 0) return CommandResult::Rejected(Truck0RejectionReasons::TipJarEmpty);
    // The pending amounts are read before Collect for the event, while the collected total is read
    // afterwards so that it includes them.
    const auto coins = tipJar.PendingCoins();
    tipJar.Collect();
    RunRuleEffects effects;
    effects.Emit("tip-jar.collected", Truck0TargetIds::TipJar,
        EventData("events", tips, "coins", coins, "collected-total", tipJar.CollectedCoins()));
    return CommandResult::Accepted(std::move(effects));
}

// Closes the books in a fixed order: observe customers, withdraw their open demands, clear the
// jar, then settle.
RunRuleEffects Truck0BaseRamenRules::HandleRunEnded(IRunRuleContext&) {
    RunRuleEffects effects;
    // Runs without recipes and tips are never settled. The second condition keeps a repeated call
    // from paying out twice.
    if (!fixture.SupportsRecipesTipsAndSettlement() || settlement) return effects;

    std::vector<RunEndCustomerObservation> observations;
    for (auto& customer : customers) {
        const bool waiting = customer.State == BaseRamenCustomerState::Waiting;
        const bool walkingIn = customer.State == BaseRamenCustomerState::WalkingIn;
        // Has to be determined before the loop below removes the active demands, or the customer
        // would look as if nothing were open.
        const bool hasActiveDemand = customer.HasActiveDemand();
        // For example, a waiting customer who has received the ramen but not yet the tea is partly
        // served.
        const bool isPartlyServed =
            waiting && hasActiveDemand && customer.HasDemandInState(BaseRamenDemandState::Delivered);
        observations.emplace_back(walkingIn, waiting, hasActiveDemand, isPartlyServed);
        // Only waiting customers lose their open demands; those still walking in are observed but
        // left unchanged.
        if (!waiting) continue;
        for (auto& demand : customer.Demands) {
            // Demands already delivered keep their state, so the outcome still shows what the
            // customer received.
            if (demand.State != BaseRamenDemandState::Active) continue;
            demand.State = BaseRamenDemandState::Removed;
            effects.Emit("demand.removed", customer.CustomerId(),
                EventData("demand-sequence", demand.DemandSequence(), "item", demand.ItemId(), "reason",
                    "run-end-unresolved"));
        }
    }
    runEndSummary = RunEndCustomerSummary::Count(observations);

    // Must be read before Clear, because the settlement reports this amount.
    const auto discardedTips = tipJar.PendingCoins();
    if (tipJar.PendingCount() > 0)
        effects.Emit("tip-jar.cleared", Truck0TargetIds::TipJar,
            EventData("events", tipJar.PendingCount(), "coins", discardedTips, "reason", "run-ended"));
    tipJar.Clear();

    // Only collected tips are paid. If 12 coins were collected and 5 are still in the jar, the
    // settlement gets 12 as tips and 5 as discarded.
    const auto& result = settlement.emplace(
        deliveredIncomeCoins, tipJar.CollectedCoins(), StarRating(), runEndSummary.UnresolvedCount(), discardedTips);
    // The total appears twice, as "total" and as "rewarded-base"; both come from TotalCoins.
    effects.Emit("settlement.created", "settlement",
        EventData("order", result.OrderIncomeCoins, "tip", result.CollectedTipCoins, "star", result.StarRewardCoins,
            "total", result.TotalCoins, "rewarded-base", result.TotalCoins, "advance", result.AdvancesLevel(),
            "unresolved", result.UnresolvedCustomerCount));
    return effects;
}

std::int32_t Truck0BaseRamenRules::RunEndUnresolvedCount() const {
    // The test for a context comes first, because Now() would otherwise follow a null pointer if
    // Initialize has not run.
    if (!runContext || Now() < RunProtocol::DurationMilliseconds) return 0;
    // After the settlement the stored summary must be used: the open demands have been removed by
    // then, so counting again would miss those customers.
    if (settlement) return runEndSummary.UnresolvedCount();
    // Small test runs without recipes have no settlement, so their customers are counted here.
    return static_cast<std::int32_t>(std::ranges::count_if(customers, [](const auto& customer) {
        return customer.State == BaseRamenCustomerState::Waiting && !customer.DemandCompleted() &&
            !customer.DemandRemoved();
    }));
}

// Replays are compared by this text: never change its names, order or conditions.
std::string Truck0BaseRamenRules::CaptureOutcomeCanonical() const {
    // Collected in this fixed order, so timeouts and discarded tea give "timeout,tea-discard". The
    // list is written only if the run is not free of mistakes; with discards alone, a mode other
    // than LegacyPenalized writes "none".
    std::vector<std::string> reasons;
    if (timedOutOrderCount > 0) reasons.emplace_back("timeout");
    if (discardedRamenCount > 0) reasons.emplace_back("ramen-discard");
    if (discardedTeaCount > 0) reasons.emplace_back("tea-discard");

    // Recounted from the customers on each call, which works because those who have left stay in
    // the list.
    CompletedOrders completed;
    for (const auto& customer : customers)
        if (customer.DemandCompleted()) completed.Add(customer);

    EventData text("income", deliveredIncomeCoins, "score-model", BaseRamenRunFixture::SatisfactionModelVersion,
        "score-completed-orders", completed.Count, "score-completed-components", completed.Components,
        "score-completed-sides", completed.Sides, "score-completed-addons", completed.Addons, "score-completed-tea",
        completed.Teas, "score-timeouts", timedOutOrderCount, "score-gross-units", grossScoreUnits, "score-debt-units",
        FailureDebtUnits(), "score-raw-units", RawScoreUnits(), "score-mistake-free", IsMistakeFree(),
        "score-mistake-reasons", IsMistakeFree() ? "none" : Platform::Join(reasons, ","), "satisfaction",
        Satisfaction(), "stars", StarRating(), "star-reward", StarRewardCoins(), "discarded", discardedRamenCount);
    // The two flags decide which optional fields appear, so a fixture without tea or recipes gets
    // a shorter text.
    const bool hasTea = fixture.SupportsTea();
    const bool hasRecipes = fixture.SupportsRecipesTipsAndSettlement();
    if (hasTea) text.Add("discarded-tea", discardedTeaCount);
    if (hasRecipes)
        text.Add("tip-pending-events", tipJar.PendingCount(), "tip-pending-coins", tipJar.PendingCoins(),
            "tip-collected", tipJar.CollectedCoins(), "tip-lost", tipJar.LostCoins(), "tip-reminders",
            tipJar.ReminderCount());
    text.Add("run-end-unresolved", RunEndUnresolvedCount());
    // A run with fixed customers and one unlocked station writes just that station, under the name
    // "station". All others list every station, locked ones included.
    if (fixture.UsesDynamicArrival() || fixture.UnlockedNoodleStationCount() > 1)
        text.Add("blocked-arrival", blockedArrival, "active-customers", ActiveCustomerCount(), "stations",
            StateNames(noodleStations));
    else text.Add("station", StateName(noodleStations.front()));
    // Three digits for bowl, broth and noodles: a bowl with noodles but no broth gives "101".
    text.Add("plate", std::string(Flag(plate.HasBowl())) + Flag(plate.HasBroth) + Flag(plate.HasNoodles));
    // The field is present even without a bowl, but its value is then empty.
    if (hasRecipes) text.Add("plate-recipe", plate.HasBowl() ? plate.CaptureRecipeCanonical() : "");
    if (hasTea) text.Add("tea-batch", IsTeaBatchRunning(), "tea-cups", StateNames(teaCups));
    for (const auto& customer : customers) {
        std::vector<std::string> entry{customer.CustomerId(), StateName(customer.State),
            std::to_string(customer.ActivatedAtMs), Flag(customer.DemandCompleted()), Flag(customer.DemandRemoved())};
        // The position is written only with dynamic arrival, so the number of parts in a
        // customer's entry depends on the fixture.
        if (fixture.UsesDynamicArrival()) entry.push_back(std::to_string(customer.PositionIndex));
        if (hasTea) {
            std::vector<std::string> demands;
            // Each demand is written as sequence, item and state with colons between them, and
            // demands are separated by "|", because the comma already separates the parts of the
            // entry.
            for (const auto& demand : customer.Demands)
                demands.push_back(
                    std::to_string(demand.DemandSequence()) + ":" + demand.ItemId() + ":" + StateName(demand.State));
            entry.push_back("demands=" + Platform::Join(demands, "|"));
            entry.push_back(std::string("order-completions=") + Flag(customer.DemandCompleted()));
        }
        text.Add("customer", Platform::Join(entry, ","));
    }
    // Written only after HandleRunEnded has settled the run, so a text captured earlier ends with
    // the customers.
    if (settlement)
        text.Add("settlement-order", settlement->OrderIncomeCoins, "settlement-tip", settlement->CollectedTipCoins,
            "settlement-star", settlement->StarRewardCoins, "settlement-total", settlement->TotalCoins,
            "settlement-rewarded-base", settlement->TotalCoins, "settlement-advance", settlement->AdvancesLevel(),
            "settlement-unresolved", settlement->UnresolvedCustomerCount, "settlement-discarded-tip",
            settlement->DiscardedPendingTipCoins);
    return std::move(text);  // an EventData converts to std::string only if it is moved
}

// The report is made from the ledger together with the events that the caller passes in; the run's
// state does not change.
RunMistakeReport Truck0BaseRamenRules::CaptureMistakeReport(const RunEventList& events) const {
    return mistakeLedger.Report(events, 0);
}

// Uses only the fixture and the given events, not the current state of stations and cups.
EquipmentWorkloadReport Truck0BaseRamenRules::CaptureEquipmentWorkloadReport(
    const RunEventList& events, std::int64_t observedUntilMilliseconds) const {
    return Truck0EquipmentWorkloadProjection::Capture(fixture, events, observedUntilMilliseconds);
}

}  // namespace Pelmora::Truck0::Domain
