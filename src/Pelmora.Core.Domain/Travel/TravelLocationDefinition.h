#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace Pelmora::Core::Domain {

enum class TravelCalendarElementKind { Customer, Background };

// The calendar day on which a customer or a background of a location is unlocked.
struct TravelCalendarEventDefinition {
    std::int32_t CalendarDay;
    TravelCalendarElementKind Kind;
    std::int32_t ElementIndex;

    bool operator==(const TravelCalendarEventDefinition&) const = default;
};

// A location that trucks can travel to, with its price and the days on which its customers and backgrounds unlock.
struct TravelLocationDefinition {
    static constexpr std::int32_t CalendarCycleDays = 30;
    static constexpr std::int32_t ElementsPerKind = 5;

    std::int32_t LocationIndex;
    std::string StableId;
    std::string DisplayNameKey;
    std::string FallbackDisplayName;  // the English name
    std::int64_t UnlockPriceCoins;
    std::int32_t RequiredOwnedTruckStars;
    // Sorted by day: a customer, a background, a customer and so on.
    std::array<TravelCalendarEventDefinition, 2 * ElementsPerKind> CalendarEvents;

    TravelLocationDefinition(std::int32_t locationIndex, std::string stableId, std::string displayNameKey,
        std::string fallbackDisplayName, std::int64_t unlockPriceCoins, std::int32_t requiredOwnedTruckStars,
        const std::vector<std::int32_t>& calendarDays);
};

}  // namespace Pelmora::Core::Domain
