#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Commerce/WalletSnapshot.h"
#include "Pelmora.Core.Application/DailyRewards/IDailyRewardDaySource.h"
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"

namespace Pelmora::Core::Application {

struct DailyRewardLedgerSnapshot {
    std::shared_ptr<const Domain::DailyRewardState> State;
    std::int64_t Revision;  // how often the daily tasks in the save have changed
    WalletSnapshot Wallet;
    Domain::DailyRewardTransitionStatus DayStatus;
};

struct DailyRewardLedgerResult {
    Domain::DailyRewardTransitionStatus Status;
    DailyRewardLedgerSnapshot Snapshot;
    std::int64_t RewardGems = 0;
    std::string OperationId = {};  // only for claims
};

// Returns the check-in event of a day. It always has the same id, so it counts only once.
inline Domain::DailyRewardEvent DailyCheckIn(const Domain::DailyRewardDay& day) {
    return Domain::DailyRewardEvent::CheckIn(day, "daily.checkin." + day.Key);
}

// The ledger's functions for daily tasks. Every call needs a day for which IsFresh() is true.
class IDailyRewardLedger {
public:
    virtual ~IDailyRewardLedger() = default;

    // Returns the progress of the daily tasks. Never changes the save: the functions below save that a new day has
    // begun.
    virtual Platform::Task<DailyRewardLedgerSnapshot> LoadDailyRewardsAsync(
        DailyRewardDaySnapshot day, Platform::CancellationToken token = {}) = 0;
    virtual Platform::Task<DailyRewardLedgerResult> RecordDailyRewardEventAsync(
        DailyRewardDaySnapshot day, Domain::DailyRewardEvent value, Platform::CancellationToken token = {}) = 0;
    virtual Platform::Task<DailyRewardLedgerResult> ClaimDailyRewardAsync(
        DailyRewardDaySnapshot day, Domain::DailyRewardTaskId taskId, Platform::CancellationToken token = {}) = 0;
};

enum class DailyPageRecoveryOutcome { Unresolved, Applied, NotApplied };

struct DailyPageRecoveryResult {
    DailyPageRecoveryOutcome Outcome;
    std::optional<DailyRewardLedgerSnapshot> Snapshot;
};

// Helps the daily rewards page if the ledger's answer was lost: tells whether the save contains the operation.
class IDailyRewardPageRecovery {
public:
    virtual ~IDailyRewardPageRecovery() = default;

    // Tells whether the save contains the reward for `claimTask` or, if `claimTask` is none, the day's check-in.
    virtual Platform::Task<DailyPageRecoveryResult> ResolveDailyPageOperationAsync(Domain::DailyRewardDay originalDay,
        std::optional<Domain::DailyRewardTaskId> claimTask, std::int64_t minimumObservedSaveRevision,
        Platform::CancellationToken token = {}) = 0;
};

}  // namespace Pelmora::Core::Application
