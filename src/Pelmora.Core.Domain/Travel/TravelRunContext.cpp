/*
 * Describes a run at its start and records it at its end. The context works out the calendar day,
 * customers and background from the visit days before the run. The receipt copies the fields that
 * identify the run from the context and adds the day count after it, which must fit the count
 * before.
 */
#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"

#include <limits>

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Pelmora.Core.Domain/Travel/TravelLocationProgress.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

TravelRunContext::TravelRunContext(const TravelCatalog& catalog, std::string runId, std::string truckId,
    std::optional<std::int32_t> locationIndex, std::int64_t priorVisitDays)
    : RunId(StableIdentifier::Require(std::move(runId), "runId")),
      TruckId(TruckRegistry::RequireValidTruckId(std::move(truckId))), CatalogFingerprint(catalog.Fingerprint()),
      LocationIndex(locationIndex), PriorVisitDays(priorVisitDays) {
    // A run at home has no calendar: CalendarDay stays 0, and there is neither a background nor a
    // new unlock.
    if (!LocationIndex) {
        if (PriorVisitDays != 0)
            throw ArgumentOutOfRangeException("priorVisitDays", "A default run has no visit days.");
        CustomerIndices = {0, 1, 2, 3, 4};
        return;
    }
    // Throws if PriorVisitDays is below 1, because the arrival at a location already counts as its
    // first day.
    TravelLocationProgress progress(catalog, *LocationIndex, PriorVisitDays);
    CalendarDay = progress.CalendarDay;
    CustomerIndices = std::move(progress.UnlockedCustomerIndices);
    BackgroundIndex = progress.CurrentBackgroundIndex;
    if (progress.IsFirstCycleOver()) return;  // after 30 days, all customers and backgrounds are already unlocked
    // Event days strictly increase, so at most one event matches. On visit day 1 this is customer
    // 0.
    for (const auto& event : catalog.Require(*LocationIndex).CalendarEvents)
        if (event.CalendarDay == CalendarDay) StartUnlocks.push_back(event);
}

bool TravelRunContext::Matches(const TravelRunContext& other) const {
    return RunId == other.RunId && TruckId == other.TruckId && CatalogFingerprint == other.CatalogFingerprint &&
        LocationIndex == other.LocationIndex && PriorVisitDays == other.PriorVisitDays;
}

TravelRunReceipt::TravelRunReceipt(const TravelRunContext& context, std::int64_t resultVisitDays)
    : RunId(context.RunId), TruckId(context.TruckId), CatalogFingerprint(context.CatalogFingerprint),
      LocationIndex(context.LocationIndex), PriorVisitDays(context.PriorVisitDays), ResultVisitDays(resultVisitDays) {
    // The largest possible count is tested before 1 is added to it, because a signed overflow is
    // undefined behaviour. A run at home keeps 0 days before and after.
    if (!LocationIndex) {
        if (ResultVisitDays != 0) throw ArgumentOutOfRangeException("resultVisitDays");
    } else if (PriorVisitDays == std::numeric_limits<std::int64_t>::max() || ResultVisitDays != PriorVisitDays + 1) {
        throw ArgumentOutOfRangeException("resultVisitDays", "A completed run advances exactly one day.");
    }
}

// ResultVisitDays is not compared, as a context does not have it; it follows from the location and
// PriorVisitDays anyway. CompleteRound uses this to tell a repeated report of a run from another
// run with the same id.
bool TravelRunReceipt::Matches(const TravelRunContext& context) const {
    return RunId == context.RunId && TruckId == context.TruckId && CatalogFingerprint == context.CatalogFingerprint &&
        LocationIndex == context.LocationIndex && PriorVisitDays == context.PriorVisitDays;
}

}  // namespace Pelmora::Core::Domain
