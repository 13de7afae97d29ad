#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Core::Application {

// Remembers on which day each run, purchase or rewarded ad was first attempted, so that a retry after midnight does not
// count for a day on which nothing was played.
class DailyRewardSourceCapture : public std::enable_shared_from_this<DailyRewardSourceCapture> {
public:
    explicit DailyRewardSourceCapture(std::shared_ptr<IDailyRewardDaySource> days) : days(std::move(days)) {}

    // None when there was no trusted day at the first attempt. A failing source is no trusted day either.
    Platform::Task<std::optional<DailyRewardSourceContext>> GetContextAsync(
        std::string operationId, Platform::CancellationToken token = {});

private:
    Platform::Task<std::optional<DailyRewardDaySnapshot>> ReadAvailableDayAsync(
        Platform::CancellationToken token, Platform::CancellationToken limit);
    Platform::Task<std::optional<DailyRewardDaySnapshot>> GetOriginalDayAsync(
        std::string operationId, Platform::CancellationToken token, Platform::CancellationToken limit);

    const std::shared_ptr<IDailyRewardDaySource> days;
    const Platform::AsyncLock lock;
    std::map<std::string, std::optional<DailyRewardDaySnapshot>> originals;  // by operation id
};

}  // namespace Pelmora::Core::Application
