/*
 * Checks the travel progress of the player and answers questions about it. The constructors sort
 * their lists and throw if entries are duplicate or contradict each other. The state's constructor
 * already uses its own lookup methods, so each list has to be ready before a later check reads it.
 * Lookups return pointers into these lists, which are valid only as long as the list is not
 * changed or destroyed.
 */
#include "Pelmora.Core.Domain/Travel/TravelProgressState.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

TravelTruckProgress::TravelTruckProgress(std::string truckId, std::optional<std::int32_t> currentLocationIndex,
    std::vector<TravelLocationProgress> locations)
    : TruckId(TruckRegistry::RequireValidTruckId(std::move(truckId))), CurrentLocationIndex(currentLocationIndex),
      Locations(std::move(locations)) {
    std::ranges::sort(Locations, {}, &TravelLocationProgress::LocationIndex);
    // Equal indices are neighbours after the sorting, so comparing neighbours finds each
    // duplicate.
    if (std::ranges::adjacent_find(Locations, {}, &TravelLocationProgress::LocationIndex) != Locations.end())
        throw ArgumentException("Location progress must be non-null and unique.", "locations");
    // A truck with a location needs progress there, and a truck without one must have no progress
    // at all. CaptureRun relies on this when it reads the visit days of the current location
    // without a null check.
    const bool isConsistent = CurrentLocationIndex ? FindLocation(*CurrentLocationIndex) != nullptr : Locations.empty();
    if (!isConsistent)
        throw ArgumentException("The selected location must have visited progress.", "currentLocationIndex");
}

const TravelLocationProgress* TravelTruckProgress::FindLocation(std::int32_t locationIndex) const {
    const auto location = std::ranges::find(Locations, locationIndex, &TravelLocationProgress::LocationIndex);
    return location == Locations.end() ? nullptr : &*location;
}

// The order matters: unlocked locations are sorted before IsLocationUnlocked searches them, and
// trucks are checked before the receipts that are compared with them.
TravelProgressState::TravelProgressState(std::shared_ptr<const TravelCatalog> usedCatalog,
    std::vector<std::int32_t> unlocked, std::vector<TravelTruckProgress> truckProgress,
    std::vector<TravelRunReceipt> receipts, bool sharedDays)
    : catalog(std::move(usedCatalog)), unlockedLocationIndices(std::move(unlocked)), trucks(std::move(truckProgress)),
      sharedLocationDays(sharedDays) {
    const auto require = [](bool condition, const char* message, const char* parameter) {
        if (!condition) throw ArgumentException(message, parameter);
    };

    for (const auto index : unlockedLocationIndices) catalog->Require(index);
    std::ranges::sort(unlockedLocationIndices);
    require(std::ranges::adjacent_find(unlockedLocationIndices) == unlockedLocationIndices.end(),
        "Unlocked locations must be unique.", "unlockedLocationIndices");

    std::ranges::sort(trucks, {}, &TravelTruckProgress::TruckId);
    require(std::ranges::adjacent_find(trucks, {}, &TravelTruckProgress::TruckId) == trucks.end(),
        "Truck progress must be non-null and unique.", "trucks");
    for (const auto& truck : trucks)
        for (const auto& location : truck.Locations)
            require(location.CatalogFingerprint == CatalogFingerprint() && IsLocationUnlocked(location.LocationIndex),
                "Visited progress must use this catalog and an unlocked location.", "trucks");

    // Holds truck, location and prior days of each receipt. Two receipts of one truck at location
    // 2 that both start from day 4 are refused, even if their run ids differ.
    std::set<std::tuple<std::string, std::int32_t, std::int64_t>> countedDays;
    for (auto& receipt : receipts) {
        require(!runReceipts.Contains(receipt.RunId) && receipt.CatalogFingerprint == CatalogFingerprint(),
            "Run receipts must be unique and use this catalog.", "runReceipts");
        // Runs at home count no days, so they need no matching truck progress.
        if (receipt.LocationIndex) {
            const auto* truck = FindTruck(receipt.TruckId);
            const auto* location = truck ? truck->FindLocation(*receipt.LocationIndex) : nullptr;
            // The total may be higher than the receipt's result, because later runs go on
            // counting: a receipt from day 3 to 4 fits a total of 7. The truck's own progress is
            // compared here, even if days are shared.
            require(location && location->TotalVisitDays >= receipt.ResultVisitDays,
                "Run receipts cannot exceed durable visited progress.", "runReceipts");
            require(countedDays.emplace(receipt.TruckId, *receipt.LocationIndex, receipt.PriorVisitDays).second,
                "Two runs cannot advance the same visit day.", "runReceipts");
        }
        // Comes last because it moves the receipt, which the checks above still read.
        runReceipts.Add(std::move(receipt));
    }
}

bool TravelProgressState::IsLocationUnlocked(std::int32_t locationIndex) const {
    catalog->Require(locationIndex);
    // The binary search needs the ascending order, so any code that edits the list must keep it.
    return std::ranges::binary_search(unlockedLocationIndices, locationIndex);
}

const TravelTruckProgress* TravelProgressState::FindTruck(std::string_view truckId) const {
    TruckRegistry::RequireValidTruckId(std::string(truckId));
    const auto truck = std::ranges::find(trucks, truckId, &TravelTruckProgress::TruckId);
    return truck == trucks.end() ? nullptr : &*truck;
}

std::optional<std::int32_t> TravelProgressState::GetCurrentLocationIndex(std::string_view truckId) const {
    const auto* truck = FindTruck(truckId);
    return truck ? truck->CurrentLocationIndex : std::nullopt;
}

// With shared days the result can belong to another truck, even if this truck has never been at
// the location. If trucks have 4 and 9 days there, each truck gets the progress with 9.
const TravelLocationProgress* TravelProgressState::GetLocationProgress(
    std::string_view truckId, std::int32_t locationIndex) const {
    catalog->Require(locationIndex);
    // Looked up in both modes, so that the truck id is checked even if the days are shared.
    const auto* own = FindTruck(truckId);
    if (!sharedLocationDays) return own ? own->FindLocation(locationIndex) : nullptr;

    const TravelLocationProgress* furthest = nullptr;
    for (const auto& truck : trucks) {
        const auto* location = truck.FindLocation(locationIndex);
        if (location && (!furthest || location->TotalVisitDays > furthest->TotalVisitDays)) furthest = location;
    }
    return furthest;
}

}  // namespace Pelmora::Core::Domain
