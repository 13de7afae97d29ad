/*
 * Works out a truck's progress at a location from a single number, the total of visit days.
 * Calendar day, unlocked elements and background all follow from it, so a change of the total
 * needs a new object.
 */
#include "Pelmora.Core.Domain/Travel/TravelLocationProgress.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

TravelLocationProgress::TravelLocationProgress(
    const TravelCatalog& catalog, std::int32_t locationIndex, std::int64_t totalVisitDays)
    : CatalogFingerprint(catalog.Fingerprint()), LocationIndex(locationIndex), TotalVisitDays(totalVisitDays) {
    const auto& location = catalog.Require(locationIndex);
    Platform::RequireAtLeast(totalVisitDays, 1, "totalVisitDays");
    // Subtracting 1 first keeps the result within 1-30: day 30 stays 30, and day 31 becomes 1.
    CalendarDay = static_cast<std::int32_t>((totalVisitDays - 1) % TravelLocationDefinition::CalendarCycleDays) + 1;

    // When the calendar starts again, the last background stays until the day of the first one.
    if (IsFirstCycleOver()) CurrentBackgroundIndex = TravelLocationDefinition::ElementsPerKind - 1;
    for (const auto& event : location.CalendarEvents) {
        const bool isBackground = event.Kind == TravelCalendarElementKind::Background;
        const bool hasHappened = event.CalendarDay <= CalendarDay;
        if (hasHappened || IsFirstCycleOver())
            (isBackground ? UnlockedBackgroundIndices : UnlockedCustomerIndices).push_back(event.ElementIndex);
        // Events are sorted by day, so the latest background that has happened wins.
        if (hasHappened && isBackground) CurrentBackgroundIndex = event.ElementIndex;
    }
}

}  // namespace Pelmora::Core::Domain
