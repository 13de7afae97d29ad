#pragma once

#include <string>

#include "Platform.Base/SharedText.h"

namespace Pelmora::Core::Domain {

// A trusted day: a date from the server, not from the computer's clock.
struct DailyRewardDay {
    Platform::SharedText Key;  // "yyyy-MM-dd", always an existing date
    Platform::SharedText LockedTimeZoneIdentity;

    DailyRewardDay(std::string key, std::string lockedTimeZoneIdentity);
    bool operator==(const DailyRewardDay&) const = default;
};

}  // namespace Pelmora::Core::Domain
