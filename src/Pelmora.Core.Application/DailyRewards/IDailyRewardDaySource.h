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
    std::string SourceVersion;  // names the source of the date

    // Whether the server has confirmed the day. Otherwise nothing counts for the daily tasks.
    bool IsFresh() const { return State == TrustedTimeState::Fresh && Day && !Platform::IsBlank(SourceVersion); }
};

class IDailyRewardDaySource {
public:
    virtual ~IDailyRewardDaySource() = default;
    // Returns the trusted day. Cancelling ends only the caller's wait: the request to the server goes on.
    virtual Platform::Task<DailyRewardDaySnapshot> GetSnapshotAsync(Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
