#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// The daily tasks. Never reorder or rename them: saves contain their numbers and names.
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

// The targets and rewards of the daily tasks. A new table is valid only from the next day on.
struct DailyRewardTasks {
    std::string Id;
    std::array<DailyRewardTaskDefinition, DailyRewardTaskCount> Definitions;

    static const TablesOf<DailyRewardTasks>& Tables();
    static std::shared_ptr<const DailyRewardTasks> Newest() { return Tables().Newest(); }

    const DailyRewardTaskDefinition& Require(DailyRewardTaskId taskId) const {
        return Definitions[static_cast<std::size_t>(Platform::RequireDefined(taskId, "taskId"))];
    }
};

}  // namespace Pelmora::Core::Domain
