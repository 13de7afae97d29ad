/*
 * Holds the travel locations and truck tags and answers questions about them: whether a location
 * can be unlocked, what its calendar shows and in which order to list the locations. Tables builds
 * the catalog on its first call; the constructor checks the data and then takes the fingerprint.
 * The player's progress comes in as arguments and is not kept, so the questions change nothing and
 * can be asked in any order.
 */
#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"

#include <algorithm>
#include <set>

#include "Pelmora.Core.Domain/Gameplay/CanonicalWriter.h"
#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

namespace {

// The last ten numbers are the visit days (1 to 30) that unlock, in turn, a new customer and a new background.
std::vector<TravelLocationDefinition> LocationsV1() {
    // The two numbers after the name are the price in coins and the permanent stars that one owned
    // truck must have. Both go into the fingerprint, so changing them changes it.
    return {
        {0, "location0", "travel.location0.name", "Country Fields", 800, 1, {1, 4, 7, 10, 13, 15, 18, 21, 26, 29}},
        {1, "location1", "travel.location1.name", "Woodland", 8000, 5, {1, 5, 9, 13, 14, 17, 20, 23, 26, 28}},
    };
}

std::vector<TruckTagRegistration> TruckTagsV1() {
    using enum TruckTag;
    // Each id passes the check of TruckRegistry when its registration is built, so an id refused
    // there makes Tables throw.
    return {{"truck0", Asian}, {"truck1", Desserts}, {"truck2", FastFood}};
}

}  // namespace

TruckTagRegistration::TruckTagRegistration(std::string truckId, TruckTag tag)
    : TruckId(TruckRegistry::RequireValidTruckId(std::move(truckId))), Tag(RequireDefined(tag, "tag")) {}

// Permanent stars go up to 5, unlike the stars of a single run, which end at 3.
TravelTruckStarRating::TravelTruckStarRating(std::string truckId, bool owned, std::int32_t permanentStars)
    : TruckId(TruckRegistry::RequireValidTruckId(std::move(truckId))), Owned(owned),
      PermanentStars(RequireRange(permanentStars, 0, 5, "permanentStars")) {}

TravelCatalog::TravelCatalog(std::int32_t schemaVersion, std::string contentVersion, std::string_view sourceSha256,
    std::vector<TravelLocationDefinition> locations, std::vector<TruckTagRegistration> truckTags)
    : schemaVersion(RequireAtLeast(schemaVersion, 1, "schemaVersion")),
      contentVersion(StableIdentifier::Require(std::move(contentVersion), "contentVersion")),
      sourceSha256(ToLowerAscii(sourceSha256)), locations(std::move(locations)), truckTags(std::move(truckTags)) {
    // The parameters hide the fields of the same name and have been moved from or not yet
    // lowercased, so the body must read the fields through `this->`.
    if (!IsSha256Hex(this->sourceSha256))
        throw ArgumentException("A source SHA-256 must contain 64 hexadecimal characters.", "value");
    if (this->locations.empty()) throw ArgumentException("At least one location is required.", "locations");

    std::set<std::int32_t> indices;
    // The views point into the strings of `locations`, which stay in place while the sets are in
    // use.
    std::set<std::string_view> stableIds;
    for (const auto& location : this->locations)
        if (!indices.insert(location.LocationIndex).second || !stableIds.insert(location.StableId).second)
            throw ArgumentException("Locations must be non-null with unique numeric and stable IDs.", "locations");
    std::set<std::string_view> truckIds;
    for (const auto& tag : this->truckTags)
        if (!truckIds.insert(tag.TruckId).second)
            throw ArgumentException("Truck tags must be non-null with unique truck IDs.", "truckTags");
    // Must come last, as it reads the fields that were set and checked above.
    fingerprint = ComputeFingerprint();
}

// The order of the Add calls is part of the result: moving, adding or removing one changes the
// fingerprint even if the data stays the same. The sizes written before the two lists record how
// many entries follow.
std::string TravelCatalog::ComputeFingerprint() const {
    CanonicalWriter text;
    text.Add(schemaVersion).Add(contentVersion).Add(sourceSha256).Add(locations.size());
    for (const auto& location : locations) {
        text.Add(location.LocationIndex)
            .Add(location.StableId)
            .Add(location.DisplayNameKey)
            .Add(location.FallbackDisplayName)
            .Add(location.UnlockPriceCoins)
            .Add(location.RequiredOwnedTruckStars);
        for (const auto& event : location.CalendarEvents) text.Add(event.CalendarDay);
    }
    text.Add(truckTags.size());
    // Writes the number of the tag, so renumbering TruckTag changes the fingerprint, while
    // renaming a tag does not.
    for (const auto& tag : truckTags) text.Add(tag.TruckId).Add(static_cast<std::int32_t>(tag.Tag));
    return text.Fingerprint();
}

const TablesOf<TravelCatalog>& TravelCatalog::Tables() {
    static const TablesOf<TravelCatalog> tables{
        {1, "travel.catalog.v1", "1f3f07c0001ecdf8602634cb6505333f87883e11bf8e7627257e0cc31cf4357f", LocationsV1(),
            TruckTagsV1()},
    };
    return tables;
}

const TravelLocationDefinition& TravelCatalog::Require(std::int32_t locationIndex) const {
    // Compares the LocationIndex and not the place in the list, so indices may have gaps. The
    // returned reference is valid as long as the catalog.
    const auto location = std::ranges::find(locations, locationIndex, &TravelLocationDefinition::LocationIndex);
    if (location == locations.end()) throw KeyNotFoundException("Unknown location index: " + ToText(locationIndex));
    return *location;
}

TruckTag TravelCatalog::RequireTruckTag(std::string_view truckId) const {
    const auto tag = std::ranges::find(truckTags, truckId, &TruckTagRegistration::TruckId);
    if (tag == truckTags.end()) throw KeyNotFoundException("Unknown truck tag: " + std::string(truckId));
    return tag->Tag;
}

// Reports the money and the truck condition separately, so the caller can tell which one is
// missing. For location 1, 8000 coins and an owned truck with 4 stars give true and false, since
// it asks for 5 stars. Without any ratings the second is false.
TravelUnlockEligibility TravelCatalog::EvaluateUnlock(
    std::int32_t locationIndex, std::int64_t coinBalance, std::span<const TravelTruckStarRating> truckRatings) const {
    const auto& location = Require(locationIndex);
    RequireAtLeast(coinBalance, 0, "coinBalance");
    bool hasEligibleTruck = false;
    std::set<std::string_view> truckIds;
    for (const auto& rating : truckRatings) {
        // The loop does not stop at the first suitable truck, so a duplicate anywhere in the list
        // is found.
        if (!truckIds.insert(rating.TruckId).second)
            throw ArgumentException("Truck star projections must be non-null with unique truck IDs.", "truckRatings");
        // One truck must meet both conditions: an owned truck with 4 stars and an unowned one with
        // 5 do not add up to an owned one with 5.
        hasEligibleTruck |= rating.Owned && rating.PermanentStars >= location.RequiredOwnedTruckStars;
    }
    return {coinBalance >= location.UnlockPriceCoins, hasEligibleTruck};
}

std::vector<TravelCalendarEventProjection> TravelCatalog::ProjectCalendar(std::int32_t locationIndex,
    std::int32_t calendarDay, std::span<const std::int32_t> unlockedCustomerIndices,
    std::span<const std::int32_t> unlockedBackgroundIndices, bool showCurrentDay) const {
    const auto& location = Require(locationIndex);
    RequireRange(calendarDay, 1, TravelLocationDefinition::CalendarCycleDays, "calendarDay");
    // Both lists are checked in full before any event is built, so a wrong index throws even if no
    // event would look it up.
    for (const auto index : unlockedCustomerIndices)
        RequireRange(index, 0, TravelLocationDefinition::ElementsPerKind - 1, "unlockedCustomerIndices");
    for (const auto index : unlockedBackgroundIndices)
        RequireRange(index, 0, TravelLocationDefinition::ElementsPerKind - 1, "unlockedBackgroundIndices");

    std::vector<TravelCalendarEventProjection> events;
    for (const auto& event : location.CalendarEvents) {
        // Customers and backgrounds are numbered separately, so an event must be looked up in the
        // list of its own kind.
        const auto& unlocked =
            event.Kind == TravelCalendarElementKind::Customer ? unlockedCustomerIndices : unlockedBackgroundIndices;
        // On day 7 at location 0, the events of days 1 and 4 are past, day 7 is the current one
        // and day 10 is neither. Without `showCurrentDay`, day 7 loses its mark, but the past days
        // stay past.
        events.push_back({event, std::ranges::find(unlocked, event.ElementIndex) != unlocked.end(),
            showCurrentDay && event.CalendarDay == calendarDay, event.CalendarDay < calendarDay});
    }
    return events;
}

std::vector<const TravelLocationDefinition*> TravelCatalog::SortByVisitCount(
    const std::map<std::int32_t, std::int64_t>& visitCounts) const {
    // An unknown location in the map throws, while a location that the map lacks counts as 0
    // visits below.
    for (const auto& [locationIndex, count] : visitCounts) {
        Require(locationIndex);
        RequireAtLeast(count, 0, "visitCounts");
    }
    std::vector<const TravelLocationDefinition*> sorted;
    // Must loop by reference: the pointers lead into the catalog's own list and are valid only as
    // long as it.
    for (const auto& location : locations) sorted.push_back(&location);
    // Puts the most visited location first, and the stable sort keeps the catalog's order for
    // equal counts. With 3 visits to location 1 and no entry for location 0, location 1 comes
    // first; with an empty map, the order stays as it is.
    std::ranges::stable_sort(sorted, std::greater(), [&](const auto* location) {
        const auto count = visitCounts.find(location->LocationIndex);
        return count == visitCounts.end() ? 0 : count->second;
    });
    return sorted;
}

}  // namespace Pelmora::Core::Domain
