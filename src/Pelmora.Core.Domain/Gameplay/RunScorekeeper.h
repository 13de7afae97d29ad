#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/CommandResult.h"
#include "Pelmora.Core.Domain/Gameplay/RunMistakeLedger.h"
#include "Pelmora.Core.Domain/Gameplay/RunSettlement.h"
#include "Pelmora.Core.Domain/Gameplay/TipJar.h"

namespace Pelmora::Core::Domain {

// Keeps the score of a run: completed orders, mistakes and tips. Also reminds the player to empty the tip jar.
class RunScorekeeper {
public:
    // `reminderAction` is the truck's name for the scheduled action that reminds the player of a full tip jar.
    RunScorekeeper(ProductLossDebtMode lossMode, std::int32_t timeoutDebtUnits, std::string reminderAction);

    // Scores a completed order. The sooner the customer was served, the higher the tip.
    void CompleteOrder(const std::string& customerId, std::int32_t scoreUnits, std::int64_t waitedMilliseconds,
        std::int64_t patienceMilliseconds, SessionTime now, RunRuleEffects& effects);
    // Moves the tips from the jar to the player. If the jar is empty, rejects the command with the reason `refusal`.
    CommandHandlingResult CollectTips(const char* refusal);
    void RemindOfTips(SessionTime now, RunRuleEffects& effects);
    // Returns what the finished run has earned. Tips that are still in the jar are lost.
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
