#pragma once

#include <optional>
#include <string>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardDay.h"
#include "Platform.Base/Tasks/Cancellation.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

enum class TrustedTimeState { Unknown, Fresh, Stale, Unavailable };

// Today, as far as it can be trusted.
struct DailyRewardDaySnapshot {
    TrustedTimeState State = TrustedTimeState::Unknown;
    std::optional<Domain::DailyRewardDay> Day;
    std::string SourceVersion;  // who said so

    // Only a fresh day counts.
    bool IsFresh() const { return State == TrustedTimeState::Fresh && Day && !Platform::IsBlank(SourceVersion); }
};

class IDailyRewardDaySource {
public:
    virtual ~IDailyRewardDaySource() = default;
    virtual Platform::Task<DailyRewardDaySnapshot> GetSnapshotAsync(Platform::CancellationToken token) = 0;
};

// A source that remembers its last answer.
class IRefreshableDailyRewardDaySource {
public:
    virtual ~IRefreshableDailyRewardDaySource() = default;
    // Without a request; not fresh when there is nothing fresh to remember.
    virtual DailyRewardDaySnapshot CachedSnapshot() const = 0;
    virtual Platform::Task<DailyRewardDaySnapshot> RefreshSnapshotAsync(Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
