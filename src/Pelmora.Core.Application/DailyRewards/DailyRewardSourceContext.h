#pragma once

#include <optional>

#include "Pelmora.Core.Application/DailyRewards/IDailyRewardDaySource.h"

namespace Pelmora::Core::Application {

// Decides whether a run, a purchase or a rewarded ad counts for the daily tasks: not if it is saved on a later day.
struct DailyRewardSourceContext {
    DailyRewardDaySnapshot OriginalDay;
    std::optional<DailyRewardDaySnapshot> CurrentDay;

    DailyRewardSourceContext(DailyRewardDaySnapshot originalDay, std::optional<DailyRewardDaySnapshot> currentDay)
        : OriginalDay(std::move(originalDay)), CurrentDay(std::move(currentDay)) {
        if (!OriginalDay.IsFresh())
            throw Platform::ArgumentException(
                "The original source day needs captured trusted evidence.", "originalDay");
    }

    bool CanRecord() const { return CurrentDay && CurrentDay->IsFresh() && CurrentDay->Day == OriginalDay.Day; }
};

}  // namespace Pelmora::Core::Application
