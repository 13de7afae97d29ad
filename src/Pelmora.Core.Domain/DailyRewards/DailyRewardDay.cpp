#include "Pelmora.Core.Domain/DailyRewards/DailyRewardDay.h"

#include <algorithm>
#include <chrono>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

namespace {

bool IsCalendarDay(std::string_view key) {
    if (key.size() != 10 || key[4] != '-' || key[7] != '-') return false;
    const auto number = [&](std::size_t start, std::size_t length) {
        const auto digits = key.substr(start, length);
        const bool areDigits = std::ranges::all_of(digits, [](char c) { return c >= '0' && c <= '9'; });
        return areDigits ? ParseInteger<int>(digits).value_or(0) : 0;
    };
    const int year = number(0, 4);
    const std::chrono::year_month_day day{std::chrono::year(year),
        std::chrono::month(static_cast<unsigned>(number(5, 2))), std::chrono::day(static_cast<unsigned>(number(8, 2)))};
    return year >= 1 && day.ok();
}

}  // namespace

DailyRewardDay::DailyRewardDay(std::string key, std::string lockedTimeZoneIdentity)
    : Key(key), LockedTimeZoneIdentity(lockedTimeZoneIdentity) {
    if (!IsCalendarDay(Key)) throw ArgumentException("A canonical yyyy-MM-dd day key is required.", "key");
    if (IsBlank(LockedTimeZoneIdentity) || Utf16Length(LockedTimeZoneIdentity) > 128)
        throw ArgumentException("A locked player timezone identity is required.", "lockedTimeZoneIdentity");
    if (HasWhiteSpace(LockedTimeZoneIdentity) || HasControl(LockedTimeZoneIdentity))
        throw ArgumentException("Timezone identities cannot contain whitespace or controls.", "lockedTimeZoneIdentity");
}

}  // namespace Pelmora::Core::Domain
