/*
 * Stores the time of the last progress in a payload node of its own and reads it back. Stamp lets
 * ProgressDiffers decide between a new time from the clock and the node of the previous save.
 * Format and ParseTime share one fixed text form with seven decimals, and a text in another form
 * is read as no time.
 */
#include "Pelmora.Core.Application/Persistence/SaveDisplayMetadata.h"

#include <algorithm>
#include <cstdio>

#include "Pelmora.Core.Application/Cloud/PlayerRoots.h"
#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Platform.Base/Date.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

constexpr std::int64_t Version = 1;
// A zero stands for any digit; the other characters must match exactly.
constexpr std::string_view Pattern = "0000-00-00T00:00:00.0000000+00:00";

std::string Format(UtcTime time) {
    // Rounds down, also for times before 1970, so the time of day is never negative.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(time - day);
    char text[64];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d.%07d+00:00", static_cast<int>(date.year()),
        static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), static_cast<int>(clock.hours().count()),
        static_cast<int>(clock.minutes().count()), static_cast<int>(clock.seconds().count()),
        static_cast<int>(clock.subseconds().count()));
    return text;
}

std::optional<UtcTime> ParseTime(std::string_view text) {
    const auto fits = [](char c, char pattern) { return pattern == '0' ? c >= '0' && c <= '9' : c == pattern; };
    // The pattern alone would accept an offset such as +05:30, because its zeros match any digit.
    const bool isUtc = text.ends_with("+00:00");
    if (!std::ranges::equal(text, Pattern, fits) || !isUtc) return std::nullopt;
    const auto number = [&](std::size_t start, std::size_t length) {
        // Relies on the pattern check above: the dereference needs a text of digits only.
        return *Platform::ParseInteger<std::int32_t>(text.substr(start, length));
    };
    const auto date = Platform::ParseDate(text.substr(0, 10));
    const int hours = number(11, 2), minutes = number(14, 2), seconds = number(17, 2);
    if (!date || hours > 23 || minutes > 59 || seconds > 59) return std::nullopt;
    // The seven decimals are already a count of 100-nanosecond steps: ".5000000" gives 5,000,000
    // steps, or half a second.
    return std::chrono::sys_days(*date) + std::chrono::hours(hours) + std::chrono::minutes(minutes) +
        std::chrono::seconds(seconds) + UtcTime::duration(number(20, 7));
}

}  // namespace

bool SaveDisplayMetadata::ProgressDiffers(const SaveGame& a, const SaveGame& b) {
    // Only the roots in PlayerRoots count as progress, so a change in another root keeps the old
    // time.
    return a->InstallId() != b->InstallId() || !a->Payload().HasEqualRoots(b->Payload(), PlayerRoots);
}

SaveGame SaveDisplayMetadata::Stamp(
    const SaveGame& previous, const SaveGame& candidate, const UtcClock& displayUtcNow) {
    if (!displayUtcNow) return candidate;
    auto payload = candidate->Payload();
    // Drops the candidate's own time first. If the clock then throws, the save has no time rather
    // than an outdated one.
    payload.RemoveRoot(Node);
    if (!previous || ProgressDiffers(previous, candidate)) {
        try {
            payload.Set(
                {}, Node, JsonValue::Object({{"lastSavedAtUtc", Format(displayUtcNow())}, {"schemaVersion", Version}}));
        } catch (...) {  // the time is only displayed, so a save without it is fine
        }
    } else if (const auto* kept = previous->Payload().Root().Find(Node)) {
        payload.Set({}, Node, *kept);
    }
    return SaveGameJsonCodec::Create(candidate->Revision(), candidate->InstallId(), std::move(payload));
}

std::optional<UtcTime> SaveDisplayMetadata::ReadUtc(const SaveGame& envelope) {
    const auto* node = envelope ? envelope->Payload().Root().FindObject(Node) : nullptr;
    if (!node || node->ReadInteger("schemaVersion") != Version) return std::nullopt;
    const auto time = node->ReadText("lastSavedAtUtc");
    return time ? ParseTime(*time) : std::nullopt;
}

}  // namespace Pelmora::Core::Application
