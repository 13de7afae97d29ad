/*
 * Tracks how far the player has come with each task of one day. The constructor copies the targets
 * and rewards of the day's terms into the snapshots, Locked and with progress 0, and Count then
 * moves one task a step nearer its target. GetTask and Count use a task's enum number as the array
 * index, so the definitions must be in enum order.
 */
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardState.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

DailyRewardClaim::DailyRewardClaim(DailyRewardDay claimDay, std::string operationId, DailyRewardTaskId taskId,
    std::int64_t rewardGems, std::int32_t recordedEventCount)
    : Day(std::move(claimDay)), OperationId(StableIdentifier::Require(std::move(operationId), "operationId")),
      TaskId(RequireDefined(taskId, "taskId")), RewardGems(RequireAtLeast(rewardGems, 1, "rewardGems")),
      RecordedEventCount(RequireAtLeast(recordedEventCount, 0, "recordedEventCount")) {}

DailyRewardState::DailyRewardState(DailyRewardDay stateDay, std::shared_ptr<const DailyRewardTasks> dayTerms)
    : day(std::move(stateDay)), terms(std::move(dayTerms)) {
    std::ranges::transform(terms->Definitions, tasks.begin(), [](const auto& task) {
        return DailyRewardTaskSnapshot{task.TaskId, 0, task.Target, task.RewardGems, DailyRewardTaskStatus::Locked};
    });
}

const DailyRewardTaskSnapshot& DailyRewardState::GetTask(DailyRewardTaskId taskId) const {
    return tasks[static_cast<std::size_t>(RequireDefined(taskId, "taskId"))];
}

bool DailyRewardState::HasAvailableReward() const {
    return std::ranges::find(tasks, DailyRewardTaskStatus::Available, &DailyRewardTaskSnapshot::Status) != tasks.end();
}

void DailyRewardState::Count(DailyRewardTaskId taskId) {
    auto& task = tasks[static_cast<std::size_t>(taskId)];
    // At the target, further counts change nothing, so Count sets Available just once. For a
    // target of 5, the fifth call does it.
    if (task.Progress == task.Target) return;
    if (++task.Progress == task.Target) task.Status = DailyRewardTaskStatus::Available;
}

}  // namespace Pelmora::Core::Domain
