#pragma once

#include <chrono>
#include <optional>
#include <string_view>

namespace Platform {

// Reads "2026-03-01"; there is nothing for any other form, nor for a day that no calendar has.
std::optional<std::chrono::year_month_day> ParseDate(std::string_view text);

}  // namespace Platform
