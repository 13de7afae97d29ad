#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

// Connects the daily tasks with the ledger. Each claimed reward is a credit whose operation id
// consists of the day and the task.
namespace DailyRewards {

inline constexpr std::string_view ClaimPrefix = "daily.claim.v1.";

std::string ClaimOperationId(const Core::Domain::DailyRewardDay& day, Core::Domain::DailyRewardTaskId taskId);
// The LedgerEntry::Reason of the gems for a claim. It names the table of rewards that was valid.
std::string ClaimReason(const Core::Domain::DailyRewardTasks& terms, Core::Domain::DailyRewardTaskId taskId);

// The daily tasks for the day of an operation, and how this day relates to the day in the save.
struct DailyContext {
    Core::Domain::DailyRewardPolicy::State State;
    std::int64_t Revision;
    Core::Domain::DailyRewardTransitionStatus DayStatus;

    // Whether a new day has begun. Saving it deletes the unclaimed rewards of the day before.
    bool NeedsDaySave() const { return DayStatus == Core::Domain::DailyRewardTransitionStatus::Applied; }
    // Whether the day is in another time zone than the day in the save. Then nothing may be counted for it.
    bool IsDayRejected() const { return DayStatus == Core::Domain::DailyRewardTransitionStatus::TimeZoneMismatch; }
};
// Returns the daily tasks for this day. Throws an InvalidDataException if the claims do not match the ledger.
DailyContext PrepareDaily(const LedgerTransaction& save, const Core::Domain::DailyRewardDay& day);

// Throws an InvalidDataException if a claim has no credit in the ledger, or a credit has no claim. Skips the
// credits before `firstEntry`.
void ValidateDailyCredits(const Core::Domain::DailyRewardState* state, const LedgerHistory& economy,
    const LedgerConfiguration& configuration, std::size_t firstEntry = 0);

}  // namespace DailyRewards

}  // namespace Pelmora::Ledger
