#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Platform.Base/SharedText.h"

namespace Pelmora::Core::Domain {

// Where a run takes place: captured when it starts, shown while it lasts, counted when it is settled.
struct TravelRunContext {
    std::string RunId;
    std::string TruckId;
    std::string CatalogFingerprint;
    std::optional<std::int32_t> LocationIndex;  // none for a run at home
    std::int64_t PriorVisitDays;
    std::int32_t CalendarDay = 0;
    std::vector<std::int32_t> CustomerIndices;
    std::optional<std::int32_t> BackgroundIndex;
    std::vector<TravelCalendarEventDefinition> StartUnlocks;  // what this run's day brings for the first time

    TravelRunContext(const TravelCatalog& catalog, std::string runId, std::string truckId,
        std::optional<std::int32_t> locationIndex, std::int64_t priorVisitDays);

    // So far only tests use it.
    bool UsesDefaultCustomers() const { return !LocationIndex; }
    // Whether both were captured for the same run on the same day.
    bool Matches(const TravelRunContext& other) const;
};

// A settled run that was counted. What else its context held follows from these fields and the catalog.
struct TravelRunReceipt {
    Platform::SharedText RunId;
    Platform::SharedText TruckId;
    Platform::SharedText CatalogFingerprint;
    std::optional<std::int32_t> LocationIndex;
    std::int64_t PriorVisitDays;
    std::int64_t ResultVisitDays;

    TravelRunReceipt(const TravelRunContext& context, std::int64_t resultVisitDays);

    // Whether the context is the one that was counted.
    bool Matches(const TravelRunContext& context) const;
};

}  // namespace Pelmora::Core::Domain
