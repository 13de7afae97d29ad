#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/CommandResult.h"
#include "Pelmora.Core.Domain/Gameplay/RunMistakeLedger.h"
#include "Pelmora.Core.Domain/Gameplay/RunSettlement.h"
#include "Pelmora.Core.Domain/Gameplay/TipJar.h"

namespace Pelmora::Core::Domain {

// Keeps the score of a run: orders that were served in full, mistakes, and the tips with the jar's reminders.
class RunScorekeeper {
public:
    // `reminderAction` is the truck's own name for the action that reminds the player of a full jar.
    RunScorekeeper(ProductLossDebtMode lossMode, std::int32_t timeoutDebtUnits, std::string reminderAction);

    // A customer has everything, after waiting for some of the time that they had.
    void CompleteOrder(const std::string& customerId, std::int32_t scoreUnits, std::int64_t waitedMilliseconds,
        std::int64_t patienceMilliseconds, SessionTime now, RunRuleEffects& effects);
    // Refuses with this reason when the jar is empty.
    CommandHandlingResult CollectTips(const char* refusal);
    void RemindOfTips(SessionTime now, RunRuleEffects& effects);
    // At the end. What is still in the jar is lost.
    RunSettlement Settle(std::int32_t orderIncomeCoins, std::int32_t unresolvedCustomerCount);

    RunMistakeLedger& Mistakes() { return mistakes; }
    const RunMistakeLedger& Mistakes() const { return mistakes; }
    const TipJar& Tips() const { return tips; }
    std::int32_t GrossScoreUnits() const { return grossScoreUnits; }
    std::int32_t Satisfaction() const;  // 0 to 100
    std::int32_t StarRating() const;

private:
    void ScheduleReminder(RunRuleEffects& effects) const;

    const std::string reminderAction;
    RunMistakeLedger mistakes;
    TipJar tips;
    std::int32_t grossScoreUnits = 0;
};

}  // namespace Pelmora::Core::Domain
