/*
 * Carries out the steps of travelling: unlocking, visiting, and starting and ending runs. A step
 * that is refused or already done gives back the incoming state with a status that tells why. Most
 * other steps edit the object that Editable returns, and no constructor checks these edits, so
 * each method must itself keep the lists sorted and free of duplicates. A run goes from CaptureRun
 * to CompleteRound or AbandonRound, and its context shows whether the state has moved on in
 * between.
 */
#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"

#include <algorithm>
#include <limits>

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

using namespace Platform;
using enum TravelTransitionStatus;

TravelTransitionRules::State TravelTransitionRules::Start(
    std::shared_ptr<const TravelCatalog> catalog, bool sharedLocationDays) {
    return std::make_shared<TravelProgressState>(std::move(catalog), std::vector<std::int32_t>{},
        std::vector<TravelTruckProgress>{}, std::vector<TravelRunReceipt>{}, sharedLocationDays);
}

// Leaves the stored counts as they are; only the reading changes. Trucks with 4 and 9 days at a
// location both read 9 from now on.
TravelTransitionRules::State TravelTransitionRules::ShareLocationDays(State state) {
    if (state->sharedLocationDays) return state;
    auto next = Editable(std::move(state));
    next->sharedLocationDays = true;
    return next;
}

TravelTransition TravelTransitionRules::UnlockLocation(State state, std::int32_t locationIndex) {
    if (state->IsLocationUnlocked(locationIndex)) return {AlreadyApplied, std::move(state)};
    auto next = Editable(std::move(state));
    auto& unlocked = next->unlockedLocationIndices;
    // Inserting at the lower bound keeps the list ascending: 3 goes between 1 and 4. The check
    // above has ruled out a duplicate.
    unlocked.insert(std::ranges::lower_bound(unlocked, locationIndex), locationIndex);
    return {Applied, std::move(next)};
}

// Replaces the whole list of unlocked locations, so it can also lock some again. Progress and
// receipts of locked locations are dropped with them, because the TravelProgressState constructor
// would refuse them.
TravelTransition TravelTransitionRules::SetDebugUnlockedLocations(
    State state, std::span<const std::int32_t> unlockedLocationIndices) {
    std::vector<std::int32_t> unlocked(unlockedLocationIndices.begin(), unlockedLocationIndices.end());
    for (const auto index : unlocked) state->catalog->Require(index);
    std::ranges::sort(unlocked);
    if (std::ranges::adjacent_find(unlocked) != unlocked.end())
        throw ArgumentException("Unlocked locations must be unique.", "unlockedLocationIndices");
    if (unlocked == state->unlockedLocationIndices) return {AlreadyApplied, std::move(state)};

    const auto isKept = [&](std::int32_t index) { return std::ranges::binary_search(unlocked, index); };
    auto trucks = state->trucks;
    for (auto& truck : trucks) {
        // Runs before the choice of a new location below, so that only unlocked locations are left
        // to choose from.
        std::erase_if(truck.Locations, [&](const auto& location) { return !isKept(location.LocationIndex); });
        if (truck.CurrentLocationIndex && isKept(*truck.CurrentLocationIndex)) continue;
        // The truck's location is locked now: moves the truck to another location that it has visited, or home.
        truck.CurrentLocationIndex.reset();
        // Locations are sorted, so this is the one with the lowest index. With none left, the
        // truck has neither a location nor progress, as the TravelProgressState constructor
        // expects.
        if (!truck.Locations.empty()) truck.CurrentLocationIndex = truck.Locations.front().LocationIndex;
    }
    std::vector<TravelRunReceipt> receipts;
    for (const auto& receipt : state->runReceipts)
        if (!receipt->LocationIndex || isKept(*receipt->LocationIndex)) receipts.push_back(*receipt);
    return {Applied,
        std::make_shared<TravelProgressState>(
            state->catalog, std::move(unlocked), std::move(trucks), std::move(receipts), state->sharedLocationDays)};
}

TravelTransition TravelTransitionRules::Visit(State state, const std::string& truckId, std::int32_t locationIndex) {
    const bool isUnlocked = state->IsLocationUnlocked(locationIndex);
    // Read before the first return, so that the truck id is checked even if the location is
    // locked.
    const auto currentLocation = state->GetCurrentLocationIndex(truckId);
    if (!isUnlocked) return {LocationLocked, std::move(state)};
    if (currentLocation == locationIndex) return {AlreadyHere, std::move(state)};

    // Trucks share their visit days, except in old saves: `earlier` may be the progress of another truck.
    const auto* earlier = state->GetLocationProgress(truckId, locationIndex);
    // Arriving adds no day to an earlier count: if the highest count is 9, the truck arrives with
    // 9.
    const auto visitDays = earlier ? earlier->TotalVisitDays : 1;  // the arrival begins the first visit day
    // Built before `state` is moved away, because it still needs the catalog from there.
    TravelLocationProgress arrival(*state->catalog, locationIndex, visitDays);

    auto next = Editable(std::move(state));
    // Finds either the truck or the place where it has to be inserted to keep the list sorted by
    // id.
    const auto truck = std::ranges::lower_bound(next->trucks, truckId, {}, &TravelTruckProgress::TruckId);
    if (truck == next->trucks.end() || truck->TruckId != truckId) {
        next->trucks.insert(truck, TravelTruckProgress(truckId, locationIndex, {std::move(arrival)}));
    } else {
        truck->CurrentLocationIndex = locationIndex;
        auto& locations = truck->Locations;
        const auto position =
            std::ranges::lower_bound(locations, locationIndex, {}, &TravelLocationProgress::LocationIndex);
        // A truck that returns keeps its own stored count, even if another truck has more;
        // GetLocationProgress finds the highest when it is read.
        if (position == locations.end() || position->LocationIndex != locationIndex)
            locations.insert(position, std::move(arrival));
    }
    return {Applied, std::move(next)};
}

TravelRunContext TravelTransitionRules::CaptureRun(
    const TravelProgressState& state, const std::string& truckId, const std::string& runId) {
    // A truck with a current location has progress there, so the lookup below cannot give null.
    const auto location = state.GetCurrentLocationIndex(truckId);
    return TravelRunContext(*state.catalog, runId, truckId, location,
        location ? state.GetLocationProgress(truckId, *location)->TotalVisitDays : 0);
}

TravelTransition TravelTransitionRules::CompleteRound(State state, const TravelRunContext& context) {
    if (context.CatalogFingerprint != state->CatalogFingerprint()) return {CatalogMismatch, std::move(state)};
    // Must come before the comparison of days: the first report has already advanced the count, so
    // a repeated one would look stale instead of already applied.
    if (auto receipt = state->FindRunReceipt(context.RunId)) {
        const auto status = receipt->Matches(context) ? AlreadyApplied : RunConflict;
        return {status, std::move(state), std::move(receipt)};
    }

    std::int64_t resultVisitDays = 0;
    if (context.LocationIndex) {
        // Checks the truck's own progress, because with shared days GetLocationProgress could find
        // that of another truck.
        const auto* truck = state->FindTruck(context.TruckId);
        if (!truck || !truck->FindLocation(*context.LocationIndex)) return {StaleRunContext, std::move(state)};
        const auto days = state->GetLocationProgress(context.TruckId, *context.LocationIndex)->TotalVisitDays;
        // With shared days, two trucks can both start a run at day 5. The first one to finish
        // makes it 6, so the second gets StaleRunContext.
        if (days != context.PriorVisitDays) return {StaleRunContext, std::move(state)};
        if (days == std::numeric_limits<std::int64_t>::max()) return {CounterOverflow, std::move(state)};
        resultVisitDays = days + 1;
    }

    auto receipt = std::make_shared<const TravelRunReceipt>(context, resultVisitDays);
    auto next = Editable(std::move(state));
    if (context.LocationIndex) {
        const auto location = *context.LocationIndex;
        // Searches again in `next`, because `truck` above points into the incoming state. The
        // checks above ensure that both searches find an entry.
        auto& truck = *std::ranges::find(next->trucks, context.TruckId, &TravelTruckProgress::TruckId);
        auto& progress = *std::ranges::find(truck.Locations, location, &TravelLocationProgress::LocationIndex);
        // Builds the progress anew so that calendar day, unlocks and background match the new
        // total. With shared days a truck's own count can jump, for example from 4 to 10 if the
        // highest was 9.
        progress = TravelLocationProgress(*next->catalog, location, resultVisitDays);
    }
    next->runReceipts.Add(receipt);
    return {Applied, std::move(next), std::move(receipt)};
}

// Counts no day and stores no receipt, so the state stays as it was.
TravelTransition TravelTransitionRules::AbandonRound(State state, const TravelRunContext& context) {
    const bool isSameCatalog = context.CatalogFingerprint == state->CatalogFingerprint();
    return {isSameCatalog ? Abandoned : CatalogMismatch, std::move(state)};
}

}  // namespace Pelmora::Core::Domain
