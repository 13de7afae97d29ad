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
    std::shared_ptr<const DailyRewardState> NextState;  // the old state if Status is not Applied
    std::int64_t RewardGems = 0;                        // gems that the caller must credit now

    bool HasMutation() const { return Status == DailyRewardTransitionStatus::Applied; }
};

// The rules of the five daily tasks. Each function returns a new state and does not change the old one. Pass the old
// state with std::move if you no longer need it: this avoids a copy.
class DailyRewardPolicy {
public:
    using State = std::shared_ptr<const DailyRewardState>;

    static constexpr std::int32_t CurrentSchemaVersion = DailyRewardState::SchemaVersion;
    static constexpr std::int32_t MaximumPermanentTruckStars = DailyRewardEvent::MaximumPermanentTruckStars;

    static State Start(DailyRewardDay day, std::shared_ptr<const DailyRewardTasks> terms = DailyRewardTasks::Newest());
    static DailyRewardTransition RecordEvent(State state, DailyRewardEvent value);
    static DailyRewardTransition Claim(
        State state, const DailyRewardDay& day, DailyRewardTaskId taskId, const std::string& operationId);
    // Replays the events and claims of a stored day. Throws if they break the rules. `policyVersion` is the id of the
    // day's DailyRewardTasks.
    static State Restore(std::int32_t schemaVersion, std::string_view policyVersion, DailyRewardDay day,
        std::span<const DailyRewardEvent> events, std::span<const DailyRewardClaim> claims,
        const TablesOf<DailyRewardTasks>& tables = DailyRewardTasks::Tables());
};

}  // namespace Pelmora::Core::Domain
