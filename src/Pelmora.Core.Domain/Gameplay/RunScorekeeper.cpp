/*
 * Turns completed orders into score and tips, and the finished run into a settlement. Score and
 * mistake debt are kept apart and meet only in Satisfaction, from which the stars follow. Events
 * and reminders are not recorded here but returned through the effects or the command result,
 * which RunSession applies.
 */
#include "Pelmora.Core.Domain/Gameplay/RunScorekeeper.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/ScheduledAction.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

namespace {

constexpr const char* JarId = "tip-jar";

}  // namespace

RunScorekeeper::RunScorekeeper(ProductLossDebtMode lossMode, std::int32_t timeoutDebtUnits, std::string reminder)
    : reminderAction(std::move(reminder)), mistakes(lossMode, timeoutDebtUnits) {}

void RunScorekeeper::CompleteOrder(const std::string& customerId, std::int32_t scoreUnits, std::int64_t waited,
    std::int64_t patience, SessionTime now, RunRuleEffects& effects) {
    grossScoreUnits = Platform::CheckedAdd(grossScoreUnits, scoreUnits);
    // A tip of 0 coins skips the jar and emits no tip event.
    if (const auto coins = SharedRunScoringPolicy::TipCoins(waited, patience)) {
        const auto added = tips.Add(coins, now);
        if (added == TipJar::Added::Lost) effects.Emit("tip.lost", customerId);
        else effects.Emit("tip.added", customerId, EventData("coins", coins));
        // Only the tip that fills the jar starts the reminders; RemindOfTips schedules the
        // following ones.
        if (added == TipJar::Added::Filled) ScheduleReminder(effects);
    }
    // Carries the total so far, not this order's units: orders of 40 and then 30 report 70.
    effects.Emit("order.completed", customerId, EventData("score-units", grossScoreUnits));
}

CommandHandlingResult RunScorekeeper::CollectTips(const char* refusal) {
    if (tips.PendingCount() == 0) return CommandHandlingResult::Rejected(refusal);
    // Read before Collect, so that the event reports what was in the jar.
    const auto coins = tips.PendingCoins();
    tips.Collect();
    return CommandHandlingResult::Accepted({"tip.collected", JarId, EventData("coins", coins)});
}

void RunScorekeeper::RemindOfTips(SessionTime now, RunRuleEffects& effects) {
    // A refusal by the jar ends the chain, since no further reminder is scheduled.
    if (!tips.Remind(now)) return;
    effects.Emit("tip-jar.reminder", JarId, EventData("events", tips.PendingCount()));
    ScheduleReminder(effects);
}

void RunScorekeeper::ScheduleReminder(RunRuleEffects& effects) const {
    effects.Schedule(
        tips.NextReminder().Milliseconds, ScheduledActionPriorities::DeviceCompletion, reminderAction, JarId);
}

RunSettlement RunScorekeeper::Settle(std::int32_t orderIncomeCoins, std::int32_t unresolvedCustomerCount) {
    // Built before the jar is cleared, because it reports the pending coins as discarded.
    const RunSettlement settlement(
        orderIncomeCoins, tips.CollectedCoins(), StarRating(), unresolvedCustomerCount, tips.PendingCoins());
    tips.Clear();
    return settlement;
}

std::int32_t RunScorekeeper::Satisfaction() const {
    return SharedRunScoringPolicy::ProjectSatisfaction(grossScoreUnits, mistakes.DebtUnits());
}

std::int32_t RunScorekeeper::StarRating() const {
    return SharedRunScoringPolicy::StarRating(Satisfaction());
}

}  // namespace Pelmora::Core::Domain
