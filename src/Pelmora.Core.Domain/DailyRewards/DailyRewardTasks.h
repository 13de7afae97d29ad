#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// Saves store the numbers and names of these values. The numbers are also the positions in arrays of daily tasks.
enum class DailyRewardTaskId {
    CheckIn,
    WinFiveRounds,
    ClaimThreePostGameBonuses,
    WinTenThreeStarRounds,
    PermanentTruckStarUpgrade,
};

constexpr auto EnumMembers(DailyRewardTaskId) {
    using enum DailyRewardTaskId;
    return std::array{Platform::EnumMember{CheckIn, "checkin"}, Platform::EnumMember{WinFiveRounds, "win-five-rounds"},
        Platform::EnumMember{ClaimThreePostGameBonuses, "claim-three-postgame-bonuses"},
        Platform::EnumMember{WinTenThreeStarRounds, "win-ten-three-star-rounds"},
        Platform::EnumMember{PermanentTruckStarUpgrade, "permanent-truck-star-upgrade"}};
}
inline constexpr std::size_t DailyRewardTaskCount = EnumMembers(DailyRewardTaskId{}).size();

struct DailyRewardTaskDefinition {
    DailyRewardTaskId TaskId;
    std::int32_t Target;
    std::int64_t RewardGems;
};

// The targets and rewards of the daily tasks. Each day keeps the table that was valid when it began.
struct DailyRewardTasks {
    std::string Id;
    std::array<DailyRewardTaskDefinition, DailyRewardTaskCount> Definitions;

    static const TablesOf<DailyRewardTasks>& Tables();
    static std::shared_ptr<const DailyRewardTasks> Today() { return Tables().Today(); }

    const DailyRewardTaskDefinition& Require(DailyRewardTaskId taskId) const {
        return Definitions[static_cast<std::size_t>(Platform::RequireDefined(taskId, "taskId"))];
    }
};

}  // namespace Pelmora::Core::Domain
