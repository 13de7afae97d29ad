#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardEvent.h"
#include "Platform.Base/Records.h"

namespace Pelmora::Core::Domain {

// Saves hold the numbers; a task's place in every list is its number.
enum class DailyRewardTaskId {
    CheckIn,
    WinFiveRounds,
    ClaimThreePostGameBonuses,
    WinTenThreeStarRounds,
    PermanentTruckStarUpgrade,
};
inline constexpr std::size_t DailyRewardTaskCount = 5;

struct DailyRewardTaskDefinition {
    DailyRewardTaskId TaskId;
    std::string_view StableId;
    std::int32_t Target;
    std::int64_t RewardGems;
};

// A task's gems, claimed.
struct DailyRewardClaim {
    DailyRewardDay Day;
    std::string OperationId;
    DailyRewardTaskId TaskId;
    std::int64_t RewardGems;
    std::int32_t RecordedEventCount;  // events of the day so far: the claim's place among them

    DailyRewardClaim(DailyRewardDay day, std::string operationId, DailyRewardTaskId taskId, std::int64_t rewardGems,
        std::int32_t recordedEventCount);
};

enum class DailyRewardTaskStatus { Locked, Available, Claimed };

struct DailyRewardTaskSnapshot {
    DailyRewardTaskId TaskId;
    std::string_view StableId;
    std::int32_t Progress;
    std::int32_t Target;
    std::int64_t RewardGems;
    DailyRewardTaskStatus Status;
};

// One day's tasks with all that was counted and claimed for them. DailyRewardPolicy makes the next state.
class DailyRewardState {
public:
    static constexpr std::int32_t SchemaVersion = 1;
    static constexpr std::string_view PolicyVersion = "daily-rewards.v1";
    using EventList = Platform::RecordList<DailyRewardEvent, &DailyRewardEvent::Id>;
    using ClaimList = Platform::RecordList<DailyRewardClaim, &DailyRewardClaim::OperationId>;

    const DailyRewardDay& Day() const { return day; }
    const std::array<DailyRewardTaskSnapshot, DailyRewardTaskCount>& Tasks() const { return tasks; }
    const DailyRewardTaskSnapshot& GetTask(DailyRewardTaskId taskId) const;
    const EventList& Events() const { return events; }
    const ClaimList& Claims() const { return claims; }
    bool HasAvailableReward() const;

private:
    friend class DailyRewardPolicy;
    explicit DailyRewardState(DailyRewardDay day);
    void Count(DailyRewardTaskId taskId);

    DailyRewardDay day;
    std::array<DailyRewardTaskSnapshot, DailyRewardTaskCount> tasks;
    EventList events;
    ClaimList claims;
};

}  // namespace Pelmora::Core::Domain
