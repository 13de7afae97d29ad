#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"

namespace Pelmora::Core::Domain {

// How far a truck has come at one location. Each run there is a visit day; thirty of them are one round of the
// calendar, after which everything stays unlocked and the background goes on changing with the day.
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
