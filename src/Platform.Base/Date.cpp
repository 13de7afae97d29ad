/*
 * Reads dates strictly: the form is checked first, then the calendar.
 */
#include "Platform.Base/Date.h"

#include <algorithm>

#include "Platform.Base/Text.h"

namespace Platform {

std::optional<std::chrono::year_month_day> ParseDate(std::string_view text) {
    constexpr std::string_view Pattern = "0000-00-00";
    const auto fits = [](char c, char pattern) { return pattern == '0' ? c >= '0' && c <= '9' : c == pattern; };
    // Texts of another length fail here too, so the numbers below consist of digits only and can
    // be read without a check.
    if (!std::ranges::equal(text, Pattern, fits)) return std::nullopt;
    const auto number = [&](std::size_t start, std::size_t length) {
        return *ParseInteger<int>(text.substr(start, length));
    };
    const std::chrono::year_month_day date(std::chrono::year(number(0, 4)),
        std::chrono::month(static_cast<unsigned>(number(5, 2))), std::chrono::day(static_cast<unsigned>(number(8, 2))));
    // The calendar accepts a year 0, so "0000-01-01" has to be refused separately.
    if (!date.ok() || date.year() < std::chrono::year(1)) return std::nullopt;
    return date;
}

}  // namespace Platform
