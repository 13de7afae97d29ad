#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardState.h"

namespace Pelmora::Core::Domain {

enum class DailyRewardTransitionStatus {
    Applied,
    Unchanged,
    AlreadyApplied,
    DayMismatch,
    TimeZoneMismatch,
    EventConflict,
    TaskNotReady,
    AlreadyClaimed,
    ClaimConflict,
};

struct DailyRewardTransition {
    DailyRewardTransitionStatus Status;
    std::shared_ptr<const DailyRewardState> NextState;  // the given state unless Applied
    std::int64_t RewardGems = 0;                        // to be credited now

    bool HasMutation() const { return Status == DailyRewardTransitionStatus::Applied; }
};

// The five tasks of a day, at most 7 gems together. As everywhere, a state is extended in place only when its single
// owner moves it in.
class DailyRewardPolicy {
public:
    using State = std::shared_ptr<const DailyRewardState>;

    static constexpr std::int32_t CurrentSchemaVersion = DailyRewardState::SchemaVersion;
    static constexpr std::int32_t MaximumPermanentTruckStars = DailyRewardEvent::MaximumPermanentTruckStars;

    static State Start(DailyRewardDay day, std::shared_ptr<const DailyRewardTasks> terms = DailyRewardTasks::Today());
    static DailyRewardTransition RecordEvent(State state, DailyRewardEvent value);
    static DailyRewardTransition Claim(
        State state, const DailyRewardDay& day, DailyRewardTaskId taskId, const std::string& operationId);
    // Rebuilds a stored day by letting it happen again, so that nothing unearned comes back. The version names its terms.
    static State Restore(std::int32_t schemaVersion, std::string_view policyVersion, DailyRewardDay day,
        std::span<const DailyRewardEvent> events, std::span<const DailyRewardClaim> claims,
        const TablesOf<DailyRewardTasks>& tables = DailyRewardTasks::Tables());
};

}  // namespace Pelmora::Core::Domain
