#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Platform.Base/SharedText.h"

namespace Pelmora::Core::Domain {

// The location of a run, with the customers that are unlocked there and the background of that day.
struct TravelRunContext {
    std::string RunId;
    std::string TruckId;
    std::string CatalogFingerprint;
    std::optional<std::int32_t> LocationIndex;  // none for a run at home
    std::int64_t PriorVisitDays;
    std::int32_t CalendarDay = 0;
    std::vector<std::int32_t> CustomerIndices;
    std::optional<std::int32_t> BackgroundIndex;
    std::vector<TravelCalendarEventDefinition> StartUnlocks;  // customers or backgrounds that are new on CalendarDay

    TravelRunContext(const TravelCatalog& catalog, std::string runId, std::string truckId,
        std::optional<std::int32_t> locationIndex, std::int64_t priorVisitDays);

    // Whether the run is at home, where only the customers 0 to 4 come. So far only tests use it.
    bool UsesDefaultCustomers() const { return !LocationIndex; }
    // Whether the run, truck, catalog, location and PriorVisitDays are the same. The other fields depend on these.
    bool Matches(const TravelRunContext& other) const;
};

// The record of a finished run, with the number of days at its location before and after the run. Each run there counts
// as one day.
struct TravelRunReceipt {
    Platform::SharedText RunId;
    Platform::SharedText TruckId;
    Platform::SharedText CatalogFingerprint;
    std::optional<std::int32_t> LocationIndex;
    std::int64_t PriorVisitDays;
    std::int64_t ResultVisitDays;

    TravelRunReceipt(const TravelRunContext& context, std::int64_t resultVisitDays);

    // Whether this is the record of the run with this context.
    bool Matches(const TravelRunContext& context) const;
};

}  // namespace Pelmora::Core::Domain
