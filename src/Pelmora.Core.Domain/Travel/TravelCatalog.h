#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"
#include "Pelmora.Core.Domain/Travel/TravelLocationDefinition.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// The kind of food that a truck sells.
enum class TruckTag { Asian, Desserts, FastFood, Holiday };

constexpr auto EnumMembers(TruckTag) {
    using enum TruckTag;
    return std::array{Platform::EnumMember{Asian, "Asian"}, Platform::EnumMember{Desserts, "Desserts"},
        Platform::EnumMember{FastFood, "FastFood"}, Platform::EnumMember{Holiday, "Holiday"}};
}

struct TruckTagRegistration {
    std::string TruckId;
    TruckTag Tag;

    TruckTagRegistration(std::string truckId, TruckTag tag);
};

// A truck's star rating. It decides whether the player can unlock a location.
struct TravelTruckStarRating {
    std::string TruckId;
    bool Owned;
    std::int32_t PermanentStars;

    TravelTruckStarRating(std::string truckId, bool owned, std::int32_t permanentStars);
};

struct TravelUnlockEligibility {
    bool HasEnoughCoins;
    bool HasEligibleOwnedTruck;

    // So far only tests use it.
    bool CanUnlock() const { return HasEnoughCoins && HasEligibleOwnedTruck; }
};

// One event in a location's calendar, as the player sees it on a certain day.
struct TravelCalendarEventProjection {
    TravelCalendarEventDefinition Definition;
    bool IsUnlocked;
    bool IsCurrentDay;
    bool IsPassed;
};

// The locations of the game and the trucks that can travel. Never remove a location or change its index: saves contain
// it.
class TravelCatalog {
public:
    // A new table may have the same `sourceSha256` as the one before.
    TravelCatalog(std::int32_t schemaVersion, std::string contentVersion, std::string_view sourceSha256,
        std::vector<TravelLocationDefinition> locations, std::vector<TruckTagRegistration> truckTags);

    static const TablesOf<TravelCatalog>& Tables();
    static std::shared_ptr<const TravelCatalog> Newest() { return Tables().Newest(); }

    std::int32_t SchemaVersion() const { return schemaVersion; }
    const std::string& ContentVersion() const { return contentVersion; }
    const std::string& SourceSha256() const { return sourceSha256; }
    const std::string& Fingerprint() const { return fingerprint; }
    const std::vector<TravelLocationDefinition>& Locations() const { return locations; }
    const std::vector<TruckTagRegistration>& TruckTags() const { return truckTags; }

    const TravelLocationDefinition& Require(std::int32_t locationIndex) const;
    // Throws a KeyNotFoundException if the truck cannot travel.
    TruckTag RequireTruckTag(std::string_view truckId) const;

    // Whether the player has enough coins for a location, and whether an owned truck has enough stars.
    TravelUnlockEligibility EvaluateUnlock(std::int32_t locationIndex, std::int64_t coinBalance,
        std::span<const TravelTruckStarRating> truckRatings) const;
    std::vector<TravelCalendarEventProjection> ProjectCalendar(std::int32_t locationIndex, std::int32_t calendarDay,
        std::span<const std::int32_t> unlockedCustomerIndices, std::span<const std::int32_t> unlockedBackgroundIndices,
        bool showCurrentDay) const;
    // All locations, the most visited first.
    std::vector<const TravelLocationDefinition*> SortByVisitCount(
        const std::map<std::int32_t, std::int64_t>& visitCounts) const;

private:
    std::string ComputeFingerprint() const;

    std::int32_t schemaVersion;
    std::string contentVersion;
    std::string sourceSha256;
    std::vector<TravelLocationDefinition> locations;
    std::vector<TruckTagRegistration> truckTags;
    std::string fingerprint;
};

}  // namespace Pelmora::Core::Domain
