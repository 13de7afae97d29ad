#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Core::Application {

// Remembers on which trusted day (the date from the server) each run, purchase or rewarded ad was first sent to the
// ledger, so that a retry after midnight does not count for the new day.
class DailyRewardSourceCapture : public std::enable_shared_from_this<DailyRewardSourceCapture> {
public:
    explicit DailyRewardSourceCapture(std::shared_ptr<IDailyRewardDaySource> days) : days(std::move(days)) {}

    // Returns the server's date at the first call for this operation, and the date now. None if the date was unknown at
    // the first call.
    Platform::Task<std::optional<DailyRewardSourceContext>> GetContextAsync(
        std::string operationId, Platform::CancellationToken token = {});

private:
    // Returns none if the server fails or `timeout` is cancelled. Throws only if `token` is cancelled.
    Platform::Task<std::optional<DailyRewardDaySnapshot>> ReadAvailableDayAsync(
        Platform::CancellationToken token, Platform::CancellationToken timeout);
    Platform::Task<std::optional<DailyRewardDaySnapshot>> GetOriginalDayAsync(
        std::string operationId, Platform::CancellationToken token, Platform::CancellationToken timeout);

    const std::shared_ptr<IDailyRewardDaySource> days;
    const Platform::AsyncLock lock;
    // The server's date when each operation was first sent, by operation id; none if the date was unknown.
    std::map<std::string, std::optional<DailyRewardDaySnapshot>> originals;
};

}  // namespace Pelmora::Core::Application
