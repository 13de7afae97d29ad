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
    std::int64_t Revision;  // of the stored day
    WalletSnapshot Wallet;
    Domain::DailyRewardTransitionStatus DayStatus;
};

struct DailyRewardLedgerResult {
    Domain::DailyRewardTransitionStatus Status;
    DailyRewardLedgerSnapshot Snapshot;
    std::int64_t RewardGems = 0;
    std::string OperationId = {};  // of claims
};

// The check-in of a day. Sent again, it is the same event.
inline Domain::DailyRewardEvent DailyCheckIn(const Domain::DailyRewardDay& day) {
    return Domain::DailyRewardEvent::CheckIn(day, "daily.checkin." + day.Key);
}

// The daily tasks' way to the ledger. Every call needs a fresh trusted day.
class IDailyRewardLedger {
public:
    virtual ~IDailyRewardLedger() = default;

    // Writes nothing: a new day begins with the first deed in it.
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

// Tells what became of a claim whose answer was lost, or without one of the day's check-in.
class IDailyRewardPageRecovery {
public:
    virtual ~IDailyRewardPageRecovery() = default;

    virtual Platform::Task<DailyPageRecoveryResult> ResolveDailyPageOperationAsync(Domain::DailyRewardDay originalDay,
        std::optional<Domain::DailyRewardTaskId> claimTask, std::int64_t minimumObservedSaveRevision,
        Platform::CancellationToken token = {}) = 0;
};

}  // namespace Pelmora::Core::Application
