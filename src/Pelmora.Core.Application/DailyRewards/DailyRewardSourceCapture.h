#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Platform.Base/Tasks/AsyncGate.h"

namespace Pelmora::Core::Application {

// Remembers on which day each run, purchase or rewarded ad was first attempted, so that a retry after midnight does not
// count for a day on which nothing was played.
class DailyRewardSourceCapture {
public:
    explicit DailyRewardSourceCapture(std::shared_ptr<IDailyRewardDaySource> days);

    // None when there was no trusted day at the first attempt. A failing source is no trusted day either.
    Platform::Task<std::optional<DailyRewardSourceContext>> GetContextAsync(
        std::string operationId, Platform::CancellationToken token = {});

private:
    struct State {
        std::shared_ptr<IDailyRewardDaySource> Days;
        Platform::AsyncGate Gate;
        std::map<std::string, std::optional<DailyRewardDaySnapshot>> Originals;  // by operation id
    };

    static Platform::Task<std::optional<DailyRewardDaySnapshot>> ReadAvailableDayAsync(
        std::shared_ptr<State> state, Platform::CancellationToken token, Platform::CancellationToken limit);
    static Platform::Task<std::optional<DailyRewardDaySnapshot>> GetOriginalDayAsync(std::shared_ptr<State> state,
        std::string operationId, Platform::CancellationToken token, Platform::CancellationToken limit);

    std::shared_ptr<State> state = std::make_shared<State>();
};

}  // namespace Pelmora::Core::Application
