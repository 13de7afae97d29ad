#pragma once

#include <chrono>
#include <optional>
#include <string_view>

namespace Platform {

// Parses a date such as "2026-03-01". None if the text has another form, or for a wrong date such as "2026-02-30".
std::optional<std::chrono::year_month_day> ParseDate(std::string_view text);

}  // namespace Platform
