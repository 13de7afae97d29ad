/*
 * Checks and builds the definition of one travel location. The caller passes plain day numbers;
 * the position of a day in that list decides whether it unlocks a customer or a background, and
 * which one. Input that breaks a rule throws an exception, so a finished definition has all its
 * events in day order.
 */
#include "Pelmora.Core.Domain/Travel/TravelLocationDefinition.h"

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

TravelLocationDefinition::TravelLocationDefinition(std::int32_t locationIndex, std::string stableId,
    std::string displayNameKey, std::string fallbackDisplayName, std::int64_t unlockPriceCoins,
    std::int32_t requiredOwnedTruckStars, const std::vector<std::int32_t>& calendarDays)
    : LocationIndex(RequireAtLeast(locationIndex, 0, "locationIndex")),
      StableId(StableIdentifier::Require(std::move(stableId), "stableId")),
      DisplayNameKey(StableIdentifier::Require(std::move(displayNameKey), "displayNameKey")),
      FallbackDisplayName(std::move(fallbackDisplayName)), UnlockPriceCoins(unlockPriceCoins),
      RequiredOwnedTruckStars(requiredOwnedTruckStars) {
    if (IsBlank(FallbackDisplayName)) throw ArgumentException("A display name is required.", "fallbackDisplayName");
    RequireAtLeast(UnlockPriceCoins, 1, "unlockPriceCoins");
    RequireRange(RequiredOwnedTruckStars, 1, 5, "requiredOwnedTruckStars");

    const auto require = [](bool condition, const char* message) {
        if (!condition) throw ArgumentException(message, "calendarDays");
    };
    // This check must come before the code below, which indexes `calendarDays` without a bounds
    // check.
    require(calendarDays.size() == CalendarEvents.size(),
        "A location needs five alternating customer and background events.");
    require(calendarDays[0] == 1, "The first customer event must be on calendar day 1.");
    // With `previous` starting at 0, each day is also at least 1.
    for (std::int32_t i = 0, previous = 0; i < static_cast<std::int32_t>(CalendarEvents.size()); ++i) {
        const std::int32_t day = calendarDays[i];
        require(
            day > previous && day <= CalendarCycleDays, "Calendar event days must strictly increase within days 1-30.");
        using enum TravelCalendarElementKind;
        // Even positions are customers and odd ones backgrounds, each numbered from 0 to 4:
        // position 6 is customer 3, position 7 is background 3.
        CalendarEvents[i] = {day, i % 2 == 0 ? Customer : Background, i / 2};
        previous = day;
    }
}

}  // namespace Pelmora::Core::Domain
