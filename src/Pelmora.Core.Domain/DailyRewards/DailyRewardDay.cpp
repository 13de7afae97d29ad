/*
 * Checks a day key and its time zone when a day is built. DailyRewardPolicy compares both as text,
 * so each date must have a single spelling.
 */
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardDay.h"

#include "Platform.Base/Date.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

DailyRewardDay::DailyRewardDay(std::string key, std::string lockedTimeZoneIdentity)
    : Key(key), LockedTimeZoneIdentity(lockedTimeZoneIdentity) {
    if (!ParseDate(Key)) throw ArgumentException("A canonical yyyy-MM-dd day key is required.", "key");
    // A name of exactly 128 UTF-16 units still passes. Blank names are caught here, before the
    // whitespace check, and so get this message.
    if (IsBlank(LockedTimeZoneIdentity) || Utf16Length(LockedTimeZoneIdentity) > 128)
        throw ArgumentException("A locked player timezone identity is required.", "lockedTimeZoneIdentity");
    if (HasWhiteSpace(LockedTimeZoneIdentity) || HasControl(LockedTimeZoneIdentity))
        throw ArgumentException("Timezone identities cannot contain whitespace or controls.", "lockedTimeZoneIdentity");
}

}  // namespace Pelmora::Core::Domain
