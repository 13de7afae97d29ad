#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"

namespace Pelmora::Core::Domain {

// A truck's progress at one location. Each run there counts as one visit day. After 30 days the calendar starts again,
// but everything stays unlocked.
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
