#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"

namespace Pelmora::Core::Domain {

// A truck's progress at one location. Each run there counts as one visit day, and 30 visit days are one cycle of the
// location's calendar. After the first cycle everything stays unlocked, and only the background changes with the day.
struct TravelLocationProgress {
    std::string CatalogFingerprint;
    std::int32_t LocationIndex;
    std::int64_t TotalVisitDays;
    std::int32_t CalendarDay;
    std::vector<std::int32_t> UnlockedCustomerIndices;
    std::vector<std::int32_t> UnlockedBackgroundIndices;
    std::optional<std::int32_t> CurrentBackgroundIndex;

    TravelLocationProgress(const TravelCatalog& catalog, std::int32_t locationIndex, std::int64_t totalVisitDays);

    bool IsFirstCycleOver() const { return TotalVisitDays > TravelLocationDefinition::CalendarCycleDays; }
};

}  // namespace Pelmora::Core::Domain
