/*
 * Checks how trucks unlock and visit locations and how finished runs add visit days. Most tests
 * pass a state to a rule, read the status of the result and feed its NextState into the next call,
 * while the earlier state stays as it was. A run first captures a context from a state, and
 * completing it succeeds only while that context still fits the state's visit days. The last test
 * builds states directly and compares the messages of the refusals.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Core::Domain {

namespace {

using Rules = TravelTransitionRules;
using enum TravelTransitionStatus;

// States and contexts here share this table, because a run whose context comes from another
// catalog ends in CatalogMismatch.
const auto Catalog = TravelCatalog::Tables()[0];

// Returns a state in which truck0 is at location 0 and has this many visit days there. If `shared` is true, they count
// for all trucks.
Rules::State AfterDays(std::int64_t days, bool shared = true) {
    // The second value is the truck's current location. It must be among the truck's own progress
    // entries, otherwise TravelTruckProgress throws.
    std::vector<TravelTruckProgress> trucks{{"truck0", 0, {TravelLocationProgress(*Catalog, 0, days)}}};
    // Location 0 has to be in the unlocked list, because the state refuses progress at a location
    // that is still locked.
    return std::make_shared<TravelProgressState>(
        Catalog, std::vector<std::int32_t>{0}, trucks, std::vector<TravelRunReceipt>{}, shared);
}

// Both lookups are dereferenced, so the truck must be in the state and must have progress at the
// location.
std::int64_t DaysOf(const Rules::State& state, const char* truckId, std::int32_t location = 0) {
    return state->FindTruck(truckId)->FindLocation(location)->TotalVisitDays;
}

}  // namespace

TEST(TravelLocationProgress, CalendarRestartsAfter30DaysAndUnlocksStay) {
    struct Case {
        std::int64_t Days;
        std::int32_t CalendarDay;
        std::size_t Customers, Backgrounds;
        std::optional<std::int32_t> Background;
    };
    // The calendar day runs from 1 to 30 and starts over, so 31 days give day 1 and 34 days give
    // day 4. Unlocks follow the total and stay at five. The current background follows the
    // calendar: it is still the last one on day 31 and goes back to the first at 34 days.
    for (const auto& [days, calendarDay, customers, backgrounds, background] : std::vector<Case>{
             {1, 1, 1, 0, std::nullopt}, {4, 4, 1, 1, 0}, {30, 30, 5, 5, 4}, {31, 1, 5, 5, 4}, {34, 4, 5, 5, 0}}) {
        const TravelLocationProgress progress(*Catalog, 0, days);
        EXPECT_EQ(progress.CalendarDay, calendarDay) << days;
        EXPECT_EQ(progress.UnlockedCustomerIndices.size(), customers) << days;
        EXPECT_EQ(progress.UnlockedBackgroundIndices.size(), backgrounds) << days;
        EXPECT_EQ(progress.CurrentBackgroundIndex, background) << days;
    }
    // The first pass through the calendar has unlocked everything by day 30, so a run at 31 days
    // has nothing new to announce.
    EXPECT_TRUE(TravelRunContext(*Catalog, "run", "truck0", 0, 31).StartUnlocks.empty());
    const auto unlocks = TravelRunContext(*Catalog, "run", "truck0", 0, 4).StartUnlocks;
    EXPECT_EQ(unlocks, (std::vector<TravelCalendarEventDefinition>{{4, TravelCalendarElementKind::Background, 0}}));
}

TEST(Travel, TrucksVisitOnlyUnlockedLocations) {
    const auto start = Rules::Start(Catalog, true);
    EXPECT_EQ(Rules::Visit(start, "truck0", 0).Status, LocationLocked);
    const auto unlocked = Rules::UnlockLocation(start, 0);
    EXPECT_EQ(unlocked.Status, Applied);
    EXPECT_FALSE(start->IsLocationUnlocked(0)) << "an earlier state stays as it was";
    const auto again = Rules::UnlockLocation(unlocked.NextState, 0);
    EXPECT_EQ(again.Status, AlreadyApplied);
    // The states are pointers, so a repeated unlock must hand back the same object and not an
    // equal copy.
    EXPECT_EQ(again.NextState, unlocked.NextState);

    const auto visited = Rules::Visit(unlocked.NextState, "truck0", 0);
    EXPECT_EQ(visited.Status, Applied);
    // The arrival itself counts as the first visit day, so the count starts at 1 and not at 0.
    EXPECT_EQ(DaysOf(visited.NextState, "truck0"), 1);
    EXPECT_EQ(Rules::Visit(visited.NextState, "truck0", 0).Status, AlreadyHere);
    EXPECT_EQ(visited.NextState->GetCurrentLocationIndex("truck0"), 0);
    // A truck that has not visited any location has no current one, which is how the state shows
    // that it is at home.
    EXPECT_EQ(visited.NextState->GetCurrentLocationIndex("truck1"), std::nullopt);
}

// When days are shared, truck1 joins at the 7 days that truck0 has reached. Otherwise it starts
// its own count at 1. Turning sharing on later takes the higher count: 7 and 1 give 7, not 8.
TEST(Travel, TrucksCanShareTheVisitDaysOfALocation) {
    EXPECT_EQ(DaysOf(Rules::Visit(AfterDays(7, true), "truck1", 0).NextState, "truck1"), 7);
    const auto separate = Rules::Visit(AfterDays(7, false), "truck1", 0).NextState;
    EXPECT_EQ(DaysOf(separate, "truck1"), 1);
    EXPECT_EQ(separate->GetLocationProgress("truck1", 0)->TotalVisitDays, 1);
    EXPECT_EQ(Rules::ShareLocationDays(separate)->GetLocationProgress("truck1", 0)->TotalVisitDays, 7);
}

TEST(Travel, OnlyOneRunCountsForEachVisitDay) {
    const auto state = AfterDays(7);
    const auto context = Rules::CaptureRun(*state, "truck0", "run-1");
    // Both contexts are captured at day 7, so whichever run finishes second finds that its day is
    // already used.
    const auto rival = Rules::CaptureRun(*state, "truck0", "run-2");
    EXPECT_EQ(context.CalendarDay, 7);

    const auto done = Rules::CompleteRound(state, context);
    EXPECT_EQ(done.Status, Applied);
    EXPECT_EQ(done.Receipt->ResultVisitDays, 8);
    EXPECT_EQ(DaysOf(done.NextState, "truck0"), 8);
    // Completing the same run again is harmless: it returns the first receipt and adds no day.
    const auto repeated = Rules::CompleteRound(done.NextState, context);
    EXPECT_EQ(repeated.Status, AlreadyApplied);
    EXPECT_EQ(repeated.Receipt, done.Receipt);

    // This context reuses the ID of a completed run but claims day 6 instead of 7, so it counts as
    // a conflict and not as a repetition.
    const TravelRunContext altered(*Catalog, "run-1", "truck0", 0, 6);
    EXPECT_EQ(Rules::CompleteRound(done.NextState, altered).Status, RunConflict);
    EXPECT_EQ(Rules::CompleteRound(done.NextState, rival).Status, StaleRunContext);
    // Day 8 matches the shared count, yet the context is stale, because truck1 is not at location
    // 0 in this state.
    const TravelRunContext stranger(*Catalog, "run-3", "truck1", 0, 8);
    EXPECT_EQ(Rules::CompleteRound(done.NextState, stranger).Status, StaleRunContext);
    // A stale run can still be abandoned, since giving up does not advance a day.
    EXPECT_EQ(Rules::AbandonRound(done.NextState, rival).Status, Abandoned);

    // The hash and the locations equal those of Catalog, and the run below has a new ID and the
    // present day 8. The catalog is therefore the only thing that does not fit.
    const TravelCatalog other(2, "other", Catalog->SourceSha256(), Catalog->Locations(), {});
    const TravelRunContext foreign(other, "run-4", "truck0", 0, 8);
    EXPECT_EQ(Rules::CompleteRound(done.NextState, foreign).Status, CatalogMismatch);
    EXPECT_EQ(Rules::AbandonRound(done.NextState, foreign).Status, CatalogMismatch);

    // One more day would not fit into the counter, so the rule reports this as a status and does
    // not wrap around.
    const auto last = AfterDays(std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(Rules::CompleteRound(last, Rules::CaptureRun(*last, "truck0", "run-5")).Status, CounterOverflow);
}

// A truck at home serves the default customers. Its run leaves a receipt, but with 0 visit days.
TEST(Travel, RunsAtHomeDoNotCountAsVisitDays) {
    const auto start = Rules::Start(Catalog, true);
    const auto context = Rules::CaptureRun(*start, "truck0", "run-1");
    EXPECT_TRUE(context.UsesDefaultCustomers());
    EXPECT_EQ(context.CustomerIndices.size(), 5u);
    const auto done = Rules::CompleteRound(start, context);
    EXPECT_EQ(done.Receipt->ResultVisitDays, 0);
    EXPECT_EQ(done.NextState->RunReceipts().Size(), 1u);
}

TEST(Travel, DevelopmentToolsReplaceTheUnlockedLocations) {
    auto state = Rules::UnlockLocation(AfterDays(3), 1).NextState;
    state = Rules::Visit(std::move(state), "truck0", 1).NextState;
    // After going to location 1 and back, truck0 has progress at both locations, so the test can
    // see which part is removed.
    state = Rules::Visit(std::move(state), "truck0", 0).NextState;
    state = Rules::CompleteRound(state, Rules::CaptureRun(*state, "truck0", "at-0")).NextState;
    state = Rules::CompleteRound(state, Rules::CaptureRun(*state, "truck1", "at-home")).NextState;

    const std::vector<std::int32_t> onlyOne{1}, both{1, 0}, twice{0, 0};
    // The order of the list does not matter: 1, 0 names the locations that are already unlocked. A
    // duplicate is refused with an exception and not with a status.
    EXPECT_EQ(Rules::SetDebugUnlockedLocations(state, both).Status, AlreadyApplied);
    EXPECT_THROW(Rules::SetDebugUnlockedLocations(state, twice), Platform::ArgumentException);
    // Locking location 0 moves truck0 to location 1 and drops its progress and receipt from
    // location 0. The receipt from home stays, as it belongs to no location.
    const auto moved = Rules::SetDebugUnlockedLocations(state, onlyOne).NextState;
    EXPECT_EQ(moved->GetCurrentLocationIndex("truck0"), 1);
    EXPECT_EQ(moved->FindTruck("truck0")->Locations.size(), 1u);
    EXPECT_EQ(moved->FindRunReceipt("at-0"), nullptr);
    EXPECT_NE(moved->FindRunReceipt("at-home"), nullptr);
}

TEST(TravelProgressState, RefusesContradictoryProgress) {
    const std::vector<TravelTruckProgress> trucks{{"truck0", 0, {TravelLocationProgress(*Catalog, 0, 5)}}};
    // A receipt records the day on which the run started and the day after it as its result, so
    // day 3 gives 4.
    const auto receipt = [](const char* runId, std::int64_t day) {
        return TravelRunReceipt(TravelRunContext(*Catalog, runId, "truck0", 0, day), day + 1);
    };
    const auto failure = [&](const std::vector<std::int32_t>& unlocked, const std::vector<TravelRunReceipt>& receipts) {
        return Platform::FailureOf([&] { TravelProgressState(Catalog, unlocked, trucks, receipts, false); });
    };
    EXPECT_EQ(failure({0}, {receipt("a", 3), receipt("b", 4)}), "none");
    EXPECT_EQ(failure({0, 0}, {}), "Unlocked locations must be unique.");
    EXPECT_EQ(failure({1}, {}), "Visited progress must use this catalog and an unlocked location.");
    EXPECT_EQ(failure({0}, {receipt("a", 3), receipt("a", 4)}), "Run receipts must be unique and use this catalog.");
    // The run IDs differ here, but both runs claim to lead from day 3 to day 4.
    EXPECT_EQ(failure({0}, {receipt("a", 3), receipt("b", 3)}), "Two runs cannot advance the same visit day.");
    // A run from day 5 would end at 6, but the truck has only 5 days.
    EXPECT_EQ(failure({0}, {receipt("a", 5)}), "Run receipts cannot exceed durable visited progress.");
    EXPECT_THROW(TravelTruckProgress("truck0", std::nullopt, trucks[0].Locations), Platform::ArgumentException);
    EXPECT_THROW(TravelTruckProgress("truck0", 1, trucks[0].Locations), Platform::ArgumentException);
}

}  // namespace Pelmora::Core::Domain
