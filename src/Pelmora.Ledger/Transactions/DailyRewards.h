#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

// Each claimed reward of the daily tasks is a credit in the ledger. Its operation id names the day and the task:
// "daily.claim.v1.2026-03-01.checkin". So each reward is paid only once.
namespace DailyRewards {

inline constexpr std::string_view ClaimPrefix = "daily.claim.v1.";

std::string ClaimOperationId(const Core::Domain::DailyRewardDay& day, Core::Domain::DailyRewardTaskId taskId);
// Returns the LedgerEntry::Reason for a claimed reward. It names the reward table and the task.
std::string ClaimReason(const Core::Domain::DailyRewardTasks& terms, Core::Domain::DailyRewardTaskId taskId);

// The daily tasks of one day, and whether the save already contains them.
struct DailyContext {
    Core::Domain::DailyRewardPolicy::State State;
    std::int64_t Revision;
    Core::Domain::DailyRewardTransitionStatus DayStatus;

    // Whether a new day has begun. Saving it deletes the unclaimed rewards of the day before.
    bool NeedsDaySave() const { return DayStatus == Core::Domain::DailyRewardTransitionStatus::Applied; }
    // Whether the player's time zone has changed. If so, no event counts for the daily tasks of this day.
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
