#pragma once

#include <string>

#include "Platform.Base/SharedText.h"

namespace Pelmora::Core::Domain {

// A trusted calendar day and the time zone it was computed in. Days of one time zone are ordered by their key.
struct DailyRewardDay {
    Platform::SharedText Key;  // "yyyy-MM-dd", of which ParseDate makes a date
    Platform::SharedText LockedTimeZoneIdentity;

    DailyRewardDay(std::string key, std::string lockedTimeZoneIdentity);
    bool operator==(const DailyRewardDay&) const = default;
};

}  // namespace Pelmora::Core::Domain
