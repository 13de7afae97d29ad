/*
 * Checks the catalog of travel locations: its fingerprint, the limits on its data, the conditions
 * for unlocking, the event calendar and the order of locations. Tests of invalid data build small
 * definitions of their own, while the others use the first built-in table. Refusals are compared
 * by text, which for a simple argument is just the parameter's name.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Core::Domain {

namespace {

using Days = std::vector<std::int32_t>;
using Platform::FailureOf;
// Ten days make five customer events and five background events in turn, beginning with a customer
// event.
const Days TenDays{1, 4, 7, 10, 13, 15, 18, 21, 26, 29};

std::string FingerprintWith(const char* name, std::int64_t price, const Days& days, TruckTag tag) {
    return TravelCatalog(1, "travel.test", std::string(64, 'a'),
        {{0, "location0", "travel.name", name, price, 1, days}}, {{"truck0", tag}})
        .Fingerprint();
}

}  // namespace

TEST(TravelCatalog, FingerprintChangesWithTheContent) {
    Days laterDays = TenDays;
    // Day 30 is the last one allowed, so the catalog stays valid and differs in nothing but this
    // day.
    laterDays.back() = 30;
    const auto fingerprint = FingerprintWith("Fields", 800, TenDays, TruckTag::Asian);
    EXPECT_EQ(fingerprint, FingerprintWith("Fields", 800, TenDays, TruckTag::Asian));
    EXPECT_NE(fingerprint, FingerprintWith("Meadow", 800, TenDays, TruckTag::Asian));
    EXPECT_NE(fingerprint, FingerprintWith("Fields", 801, TenDays, TruckTag::Asian));
    EXPECT_NE(fingerprint, FingerprintWith("Fields", 800, laterDays, TruckTag::Asian));
    EXPECT_NE(fingerprint, FingerprintWith("Fields", 800, TenDays, TruckTag::Holiday));
}

TEST(TravelCatalog, RefusesInvalidLocations) {
    const auto failure = [](std::int64_t price, std::int32_t stars, const Days& days) {
        return FailureOf([&] { TravelLocationDefinition(0, "a", "b", "C", price, stars, days); });
    };
    EXPECT_EQ(failure(0, 1, TenDays), "unlockPriceCoins");
    EXPECT_EQ(failure(1, 6, TenDays), "requiredOwnedTruckStars");
    EXPECT_EQ(failure(1, 1, {1, 2, 3}), "A location needs five alternating customer and background events.");
    EXPECT_EQ(failure(1, 1, {2, 3, 4, 5, 6, 7, 8, 9, 10, 11}), "The first customer event must be on calendar day 1.");
    // The first list repeats day 4 and the second ends on day 31.
    for (const Days& days : {Days{1, 4, 4, 5, 6, 7, 8, 9, 10, 11}, Days{1, 2, 3, 4, 5, 6, 7, 8, 9, 31}})
        EXPECT_EQ(failure(1, 1, days), "Calendar event days must strictly increase within days 1-30.");
}

TEST(TravelCatalog, UnlockingNeedsCoinsAndAnOwnedTruckWithEnoughStars) {
    const auto catalog = TravelCatalog::Tables()[0];
    const auto canUnlock = [&](std::int64_t coins, std::vector<TravelTruckStarRating> ratings) {
        return catalog->EvaluateUnlock(1, coins, ratings).CanUnlock();
    };
    // Location 1 costs 8000 coins and asks for an owned truck with five stars; exactly 8000 is
    // enough.
    EXPECT_TRUE(canUnlock(8000, {{"truck0", true, 5}}));
    EXPECT_FALSE(canUnlock(7999, {{"truck0", true, 5}}));
    // One truck is owned but lacks a star, the other has the stars but is not owned. A single
    // truck must meet both conditions.
    EXPECT_FALSE(canUnlock(8000, {{"truck0", true, 4}, {"truck1", false, 5}}));
    EXPECT_FALSE(canUnlock(8000, {}));
    EXPECT_EQ(FailureOf([&] { canUnlock(8000, {{"truck0", true, 5}, {"truck0", true, 1}}); }),
        "Truck star projections must be non-null with unique truck IDs.");
    // The coins are invalid too, but the unknown location is reported first.
    EXPECT_EQ(FailureOf([&] { catalog->EvaluateUnlock(9, -1, {}); }), "Unknown location index: 9");
}

TEST(TravelCatalog, CalendarShowsUnlockedCurrentAndPassedEvents) {
    const auto catalog = TravelCatalog::Tables()[0];
    // These indices count within each kind. Customers 0, 1 and 2 are events 0, 2 and 4 of the
    // calendar, and backgrounds 0 and 1 are events 1 and 3, so the first five events are unlocked.
    const Days customers{0, 1, 2}, backgrounds{0, 1};
    std::string board;  // for each event: u = unlocked, c = current day, p = passed
    for (const auto& event : catalog->ProjectCalendar(0, 13, customers, backgrounds, true))
        board += std::string(event.IsUnlocked ? "u" : "-") + (event.IsCurrentDay ? "c" : "-") +
            (event.IsPassed ? "p " : "- ");
    // Day 13 belongs to the fifth event, which is current but not yet passed.
    EXPECT_EQ(board, "u-p u-p u-p u-p uc- --- --- --- --- --- ");
    // With the last argument false, the same day is no longer marked as current.
    EXPECT_FALSE(catalog->ProjectCalendar(0, 13, customers, backgrounds, false)[4].IsCurrentDay);
    EXPECT_EQ(FailureOf([&] { catalog->ProjectCalendar(0, 31, customers, backgrounds, true); }), "calendarDay");
    // Customer events have the indices 0 to 4, so 5 is refused.
    EXPECT_EQ(
        FailureOf([&] { catalog->ProjectCalendar(0, 1, Days{5}, backgrounds, true); }), "unlockedCustomerIndices");
}

TEST(TravelCatalog, SortsLocationsByNumberOfVisits) {
    const auto catalog = TravelCatalog::Tables()[0];
    // More visits come first, and equal counts fall back to the lower location index. A location
    // missing from the list counts as never visited, so one with 3 visits moves ahead of it.
    EXPECT_EQ(catalog->SortByVisitCount({})[0]->LocationIndex, 0);
    EXPECT_EQ(catalog->SortByVisitCount({{1, 3}})[0]->LocationIndex, 1);
    EXPECT_EQ(catalog->SortByVisitCount({{0, 2}, {1, 2}})[0]->LocationIndex, 0);
    EXPECT_EQ(FailureOf([&] { catalog->SortByVisitCount({{7, 1}}); }), "Unknown location index: 7");
    EXPECT_EQ(FailureOf([&] { catalog->SortByVisitCount({{0, -1}}); }), "visitCounts");
}

}  // namespace Pelmora::Core::Domain
