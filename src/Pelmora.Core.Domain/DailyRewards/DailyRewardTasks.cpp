#include "Pelmora.Core.Domain/DailyRewards/DailyRewardTasks.h"

namespace Pelmora::Core::Domain {

const TablesOf<DailyRewardTasks>& DailyRewardTasks::Tables() {
    using enum DailyRewardTaskId;
    // Each row: the task, how often the player must do it, and the reward in gems.
    static const TablesOf<DailyRewardTasks> tables{
        {"daily-rewards.v1",
            {{
                {CheckIn, 1, 1},
                {WinFiveRounds, 5, 1},
                {ClaimThreePostGameBonuses, 3, 1},
                {WinTenThreeStarRounds, 10, 1},
                {PermanentTruckStarUpgrade, 1, 3},
            }}},
    };
    return tables;
}

}  // namespace Pelmora::Core::Domain
