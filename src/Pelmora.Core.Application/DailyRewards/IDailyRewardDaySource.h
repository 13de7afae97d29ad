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
    // The token ends the wait.
    virtual Platform::Task<DailyRewardDaySnapshot> GetSnapshotAsync(Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
