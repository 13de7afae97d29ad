/*
 * Answers requests for the day in the manner of an HTTP service, inside one transaction of the
 * store. CallAsync reads the request with SQLite's JSON functions, lets simulated failures take
 * effect and finds the player who is signed in on this device. DayAt then calculates the date and
 * the next midnight with ICU, from the time that Now takes from this computer's clock.
 */
#include "Platform.Services/TrustedDays.h"

#include <chrono>
#include <cstdio>
#include <memory>

#include <unicode/ucal.h>
#include <unicode/unistr.h>

namespace Platform {

namespace {

constexpr std::string_view EnvironmentId = "c0ffee00-5ea1-4b0a-9d0e-7e1c9a523b64";

// Closes the calendar on each way out of DayAt, also when it throws.
struct CloseCalendar {
    void operator()(UCalendar* calendar) const { ucal_close(calendar); }
};

// In milliseconds since 1970, UTC. A shift of 86400000 makes it the same time tomorrow, a negative
// one goes back. std::stoll relies on MakeTrouble having refused anything but a number.
std::int64_t Now(Database& database) {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const auto shift = ServiceStore::SimulatedTrouble(database, "days.shift");
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count() + (shift ? std::stoll(*shift) : 0);
}

// Returns the answer as JSON: the date in this time zone, and the time of the next midnight.
std::string DayAt(Database& database, std::int64_t now, const std::string& timeZone, const std::string& player) {
    const auto name = icu::UnicodeString::fromUTF8(timeZone);
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<UCalendar, CloseCalendar> calendar(
        ucal_open(name.getBuffer(), name.length(), "en", UCAL_GREGORIAN, &error));
    ucal_setMillis(calendar.get(), static_cast<double>(now), &error);
    const auto field = [&](UCalendarDateFields which) { return ucal_get(calendar.get(), which, &error); };
    char key[16];
    // ICU counts months from 0: 5 March 2024 has month 2 and gives "2024-03-05". The key must be
    // written before the calendar moves on to tomorrow.
    std::snprintf(key, sizeof key, "%04d-%02d-%02d", field(UCAL_YEAR), field(UCAL_MONTH) + 1, field(UCAL_DATE));
    ucal_add(calendar.get(), UCAL_DATE, 1, &error);  // the next midnight is the start of tomorrow
    // Setting the clock fields, instead of adding 24 hours, stays right when the clocks change: in
    // Vienna, 31 March 2024 had 23 hours, so at 00:30 the next midnight was 22.5 hours away.
    for (const auto which : {UCAL_HOUR_OF_DAY, UCAL_MINUTE, UCAL_SECOND, UCAL_MILLISECOND})
        ucal_set(calendar.get(), which, 0);
    const auto midnight = static_cast<std::int64_t>(ucal_getMillis(calendar.get(), &error));
    if (U_FAILURE(error)) throw InvalidDataException("There is no calendar for the time zone " + timeZone + ".");
    // The times are passed as strings; the CASTs make them numbers in the JSON. A SELECT without a
    // table gives one row, so there is a result to dereference.
    return *database.Find(
        "SELECT json_object('schemaVersion', 1, 'sourceVersion', 'pelmora.daily-day.v1', 'playerId', ?, "
        "'environmentId', ?, 'dayKey', ?, 'timeZone', ?, 'serverUtcMilliseconds', CAST(? AS INTEGER), "
        "'nextMidnightUtcMilliseconds', CAST(? AS INTEGER))",
        {player, EnvironmentId, key, timeZone, std::to_string(now), std::to_string(midnight)});
}

}  // namespace

// The order of the checks decides the answer: being offline comes first, and a deletion needs no
// signed-in player.
Task<TrustedDays::Answer> TrustedDays::CallAsync(std::string request) const {
    return store->Ask([device = store->Device(), request = std::move(request)](Database& database) -> Answer {
        // `output` is inserted as it is: the value {} of days.answer gives {"output":{}}.
        const auto answer = [](const std::string& output) { return Answer{200, "{\"output\":" + output + "}"}; };
        const auto parameter = [&](std::string_view path) {
            return database.Find("SELECT json_extract(?, ?)", {request, path}).value_or("");
        };
        if (ServiceStore::SimulatedTrouble(database, "days.offline")) return {503, ""};
        // This service stores nothing about players, so there is nothing to delete.
        if (parameter("$.params.action") == "delete") {
            // A refused deletion also has status 200; only the body tells the difference.
            const bool isKept = ServiceStore::SimulatedTrouble(database, "days.keep-profile").has_value();
            return answer(isKept ? R"({"deleted":false})" : R"({"deleted":true})");
        }
        // The action is not looked at again, so anything but "delete" is answered with the day.
        const auto player = database.Find("SELECT player FROM sessions WHERE device = ?", {device});
        if (!player) return {401, ""};
        if (const auto output = ServiceStore::SimulatedTrouble(database, "days.answer")) return answer(*output);
        return answer(DayAt(database, Now(database), parameter("$.params.timeZone"), *player));
    });
}

std::string TrustedDays::LocalTimeZone() {
    UChar name[64];
    UErrorCode error = U_ZERO_ERROR;
    // A name that does not fit into the buffer is an error for ICU, and then `text` stays empty
    // and the result is "Etc/UTC".
    const auto length = ucal_getDefaultTimeZone(name, std::size(name), &error);
    std::string text;
    if (U_SUCCESS(error)) icu::UnicodeString(name, length).toUTF8String(text);
    return text.empty() || text.find(' ') != std::string::npos ? "Etc/UTC" : text;
}

}  // namespace Platform
