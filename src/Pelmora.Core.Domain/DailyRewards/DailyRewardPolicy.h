#pragma once

#include <array>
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
    static constexpr std::string_view CurrentPolicyVersion = DailyRewardState::PolicyVersion;
    static constexpr std::int32_t MaximumPermanentTruckStars = DailyRewardEvent::MaximumPermanentTruckStars;
    // Every claim in a save is judged by them: more tasks may follow, but these figures stay.
    static constexpr std::array<DailyRewardTaskDefinition, DailyRewardTaskCount> Definitions{{
        {DailyRewardTaskId::CheckIn, "checkin", 1, 1},
        {DailyRewardTaskId::WinFiveRounds, "win-five-rounds", 5, 1},
        {DailyRewardTaskId::ClaimThreePostGameBonuses, "claim-three-postgame-bonuses", 3, 1},
        {DailyRewardTaskId::WinTenThreeStarRounds, "win-ten-three-star-rounds", 10, 1},
        {DailyRewardTaskId::PermanentTruckStarUpgrade, "permanent-truck-star-upgrade", 1, 3},
    }};
    static const DailyRewardTaskDefinition& GetDefinition(DailyRewardTaskId taskId);

    static State Start(DailyRewardDay day);
    static DailyRewardTransition RecordEvent(State state, DailyRewardEvent value);
    static DailyRewardTransition Claim(
        State state, const DailyRewardDay& day, DailyRewardTaskId taskId, const std::string& operationId);
    // Rebuilds a stored day by letting it happen again, so that nothing unearned comes back.
    static State Restore(std::int32_t schemaVersion, std::string_view policyVersion, DailyRewardDay day,
        std::span<const DailyRewardEvent> events, std::span<const DailyRewardClaim> claims);
};

}  // namespace Pelmora::Core::Domain
