#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardEvent.h"
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardTasks.h"
#include "Platform.Base/Records.h"

namespace Pelmora::Core::Domain {

// The player's claim of the gems for one daily task.
struct DailyRewardClaim {
    DailyRewardDay Day;
    std::string OperationId;
    DailyRewardTaskId TaskId;
    std::int64_t RewardGems;
    std::int32_t RecordedEventCount;  // number of the day's events when the player claimed the gems

    DailyRewardClaim(DailyRewardDay day, std::string operationId, DailyRewardTaskId taskId, std::int64_t rewardGems,
        std::int32_t recordedEventCount);
};

enum class DailyRewardTaskStatus { Locked, Available, Claimed };

struct DailyRewardTaskSnapshot {
    DailyRewardTaskId TaskId;
    std::int32_t Progress;
    std::int32_t Target;
    std::int64_t RewardGems;
    DailyRewardTaskStatus Status;
};

// The daily tasks of one day with their progress and claims. Only DailyRewardPolicy creates and changes it.
class DailyRewardState {
public:
    static constexpr std::int32_t SchemaVersion = 1;
    using EventList = Platform::RecordList<DailyRewardEvent, &DailyRewardEvent::Id>;
    using ClaimList = Platform::RecordList<DailyRewardClaim, &DailyRewardClaim::OperationId>;

    const DailyRewardDay& Day() const { return day; }
    // The targets and rewards of this day's tasks.
    const DailyRewardTasks& Terms() const { return *terms; }
    const std::array<DailyRewardTaskSnapshot, DailyRewardTaskCount>& Tasks() const { return tasks; }
    const DailyRewardTaskSnapshot& GetTask(DailyRewardTaskId taskId) const;
    const EventList& Events() const { return events; }
    const ClaimList& Claims() const { return claims; }
    bool HasAvailableReward() const;

private:
    friend class DailyRewardPolicy;
    DailyRewardState(DailyRewardDay day, std::shared_ptr<const DailyRewardTasks> terms);
    void Count(DailyRewardTaskId taskId);

    DailyRewardDay day;
    std::shared_ptr<const DailyRewardTasks> terms;
    std::array<DailyRewardTaskSnapshot, DailyRewardTaskCount> tasks;
    EventList events;
    ClaimList claims;
};

}  // namespace Pelmora::Core::Domain
