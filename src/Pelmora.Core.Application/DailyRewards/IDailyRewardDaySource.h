#pragma once

#include <optional>
#include <string>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardDay.h"
#include "Platform.Base/Tasks/Cancellation.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

enum class TrustedTimeState { Unknown, Fresh, Stale, Unavailable };

// The trusted day: today's date from the server, because the computer's clock may be wrong.
struct DailyRewardDaySnapshot {
    TrustedTimeState State = TrustedTimeState::Unknown;
    std::optional<Domain::DailyRewardDay> Day;
    std::string SourceVersion;  // name of the service that the date comes from

    // Whether the day can be trusted. Otherwise nothing counts for the daily tasks.
    bool IsFresh() const { return State == TrustedTimeState::Fresh && Day && !Platform::IsBlank(SourceVersion); }
};

class IDailyRewardDaySource {
public:
    virtual ~IDailyRewardDaySource() = default;
    // Returns the trusted day. `token` cancels the wait for the server, but not the request itself.
    virtual Platform::Task<DailyRewardDaySnapshot> GetSnapshotAsync(Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
