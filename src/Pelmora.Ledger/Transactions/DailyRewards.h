#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

// How the daily tasks and the ledger hang together: each claim is a credit of its own, under an id made from its day
// and task.
namespace DailyRewards {

inline constexpr std::string_view ClaimPrefix = "daily.claim.v1.";

std::string ClaimOperationId(const Core::Domain::DailyRewardDay& day, Core::Domain::DailyRewardTaskId taskId);
// Names the terms by which the claim is paid.
std::string ClaimReason(const Core::Domain::DailyRewardTasks& terms, Core::Domain::DailyRewardTaskId taskId);

// The stored day as an operation of the given day finds it.
struct DailyContext {
    Core::Domain::DailyRewardPolicy::State State;
    std::int64_t Revision;
    Core::Domain::DailyRewardTransitionStatus DayStatus;

    // Another day begins; what was not claimed is gone.
    bool NeedsDaySave() const { return DayStatus == Core::Domain::DailyRewardTransitionStatus::Applied; }
    // The given day lies in another time zone than the stored one: nothing may be counted for it.
    bool IsDayRejected() const { return DayStatus == Core::Domain::DailyRewardTransitionStatus::TimeZoneMismatch; }
};
// Fails with an InvalidDataException when the claims do not agree with the ledger.
DailyContext PrepareDaily(const LedgerTransaction& save, const Core::Domain::DailyRewardDay& day);

// Whether each claim has its credit and each credit, from the given position on, its claim.
void ValidateDailyCredits(const Core::Domain::DailyRewardState* state, const LedgerHistory& economy,
    const LedgerConfiguration& configuration, std::size_t firstEntry = 0);

}  // namespace DailyRewards

}  // namespace Pelmora::Ledger
