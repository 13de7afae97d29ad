#include "Platform.Services/TrustedDays.h"

#include <chrono>
#include <cstdio>
#include <memory>

#include <unicode/ucal.h>
#include <unicode/unistr.h>

namespace Platform {

namespace {

struct CloseCalendar {
    void operator()(UCalendar* calendar) const { ucal_close(calendar); }
};

std::int64_t Now() {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
        .count();
}

// The time of the services, which only goes forward. It is written down once a minute: no midnight is missed, and most
// questions leave the disk alone.
std::int64_t Advance(Database& database) {
    constexpr std::int64_t Minute = 60'000;
    const auto stored = database.Find("SELECT value FROM facts WHERE name = 'time'");
    const auto shift = ServiceStore::Trouble(database, "days.shift");
    const auto known = stored ? std::stoll(*stored) : 0;
    const auto now = std::max<std::int64_t>(Now() + (shift ? std::stoll(*shift) : 0), known);
    if (now / Minute > known / Minute)
        database.Query("INSERT OR REPLACE INTO facts VALUES ('time', ?)", {std::to_string(now)});
    return now;
}

ServiceDay DayAt(std::int64_t now, const std::string& timeZone) {
    const auto name = icu::UnicodeString::fromUTF8(timeZone);
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<UCalendar, CloseCalendar> calendar(
        ucal_open(name.getBuffer(), name.length(), "en", UCAL_GREGORIAN, &error));
    ucal_setMillis(calendar.get(), static_cast<double>(now), &error);
    const auto field = [&](UCalendarDateFields which) { return ucal_get(calendar.get(), which, &error); };
    char key[16];
    std::snprintf(key, sizeof key, "%04d-%02d-%02d", field(UCAL_YEAR), field(UCAL_MONTH) + 1, field(UCAL_DATE));
    ucal_add(calendar.get(), UCAL_DATE, 1, &error);
    for (const auto which : {UCAL_HOUR_OF_DAY, UCAL_MINUTE, UCAL_SECOND, UCAL_MILLISECOND})
        ucal_set(calendar.get(), which, 0);
    const auto midnight = static_cast<std::int64_t>(ucal_getMillis(calendar.get(), &error));
    if (U_FAILURE(error)) throw InvalidDataException("There is no calendar for the time zone " + timeZone + ".");
    return {{}, key, timeZone, now, midnight};
}

}  // namespace

Task<ServiceDay> TrustedDays::ReadAsync(std::string timeZone) const {
    return store->Ask([device = store->Device(), timeZone = std::move(timeZone)](Database& database) {
        if (ServiceStore::Trouble(database, "days.offline")) throw ServiceException(ServiceException::Unavailable);
        const auto player = database.Find("SELECT player FROM sessions WHERE device = ?", {device});
        if (!player) throw ServiceException(ServiceException::Refused);
        database.Query("INSERT OR IGNORE INTO facts VALUES ('zone', ?)", {timeZone});
        auto day = DayAt(Advance(database), database.Find("SELECT value FROM facts WHERE name = 'zone'").value());
        day.PlayerId = *player;
        return day;
    });
}

Task<bool> TrustedDays::ForgetPlayerAsync() const {
    return store->Ask([](Database& database) {
        if (ServiceStore::Trouble(database, "days.offline")) throw ServiceException(ServiceException::Unavailable);
        return !ServiceStore::Trouble(database, "days.keep-profile");
    });
}

std::string TrustedDays::LocalTimeZone() {
    UChar name[64];
    UErrorCode error = U_ZERO_ERROR;
    const auto length = ucal_getDefaultTimeZone(name, std::size(name), &error);
    std::string text;
    if (U_SUCCESS(error)) icu::UnicodeString(name, length).toUTF8String(text);
    return text.empty() || text.find(' ') != std::string::npos ? "Etc/UTC" : text;
}

}  // namespace Platform
