/*
 * Checks how one day's rewards are earned, paid out and restored from a save. Most tests start a
 * state for one day from the first task table, feed it events through RecordEvent and compare the
 * resulting progress, status or gems. Each step yields a next state and leaves the earlier one as
 * it was, so a chain of steps has to pass the newest state on. Invalid days, events and saves are
 * expected to throw, and many of the messages are compared word for word, so rewording one breaks
 * a test.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Core::Domain {

namespace {

using Policy = DailyRewardPolicy;
using Event = DailyRewardEvent;
using Task = DailyRewardTaskId;
using Platform::FailureOf;
using enum DailyRewardTransitionStatus;

// Tomorrow differs from Today in the date alone and Elsewhere in the time zone alone, so that a
// mismatch can be traced to one of the two. Today is a leap day, which makes the next day 1 March.
const DailyRewardDay Today("2024-02-29", "Europe/Vienna");
const DailyRewardDay Tomorrow("2024-03-01", "Europe/Vienna");
const DailyRewardDay Elsewhere("2024-02-29", "Asia/Tokyo");

// The status of each step is dropped here, so a refused event shows up only in the state that the
// caller compares.
Policy::State After(Policy::State state, const std::vector<Event>& events) {
    for (const auto& event : events) state = Policy::RecordEvent(std::move(state), event).NextState;
    return state;
}

// The ids start again at round-0 on each call, so two calls for one state would repeat ids. The
// win flag follows from the stars because an event whose flag and stars disagree is refused.
std::vector<Event> Rounds(int count, std::int32_t stars) {
    std::vector<Event> rounds;
    for (int i = 0; i < count; ++i)
        rounds.push_back(Event::RoundCompleted(Today, "round-" + std::to_string(i), "truck0", stars > 0, stars));
    return rounds;
}

}  // namespace

TEST(DailyRewardDay, AcceptsOnlyExistingDatesAndTimeZonesWithoutSpaces) {
    // "+024-02-28" has the right length and dashes in the right places, so the digits themselves
    // must be checked too. 2023 is not a leap year.
    for (const char* key : {"2023-02-29", "2024-2-29", "2024-02-30", "0000-01-01", "2024/02/29", "2024-02-29 ",
             "+024-02-28", "2024-13-01", ""})
        EXPECT_THROW(DailyRewardDay(key, "UTC"), Platform::ArgumentException) << key;
    // U+3000 is a space outside ASCII, so a check for ASCII blanks alone would let it through.
    for (const auto& zone : {std::string(), std::string("\u3000"), std::string("Europe Vienna"), std::string("a\tb"),
             std::string(129, 'a')})
        EXPECT_THROW(DailyRewardDay("2024-02-29", zone), Platform::ArgumentException) << zone;
    // 128 characters is the longest accepted zone. The name is made up, which shows that zones are
    // not looked up in a list of real ones.
    EXPECT_NO_THROW(DailyRewardDay("9999-12-31", std::string(128, 'a')));
}

TEST(DailyRewards, CountEachTaskUpToItsTarget) {
    struct Case {
        std::vector<Event> Events;
        // One number for each task in table order. The second counts won rounds and the fourth
        // rises for rounds with three stars but not for rounds with two, so Rounds(4, 3) gives 4
        // in both places.
        std::vector<std::int32_t> Progress;
    };
    const std::vector<Case> cases{
        {{}, {0, 0, 0, 0, 0}},
        {{Event::CheckIn(Today, "in")}, {1, 0, 0, 0, 0}},
        {Rounds(6, 2), {0, 5, 0, 0, 0}},
        {Rounds(3, 0), {0, 0, 0, 0, 0}},
        {Rounds(4, 3), {0, 4, 0, 4, 0}},
        {{Event::VerifiedPostGameReward(Today, "ad", "truck0")}, {0, 0, 1, 0, 0}},
        {{Event::PermanentTruckStarUpgrade(Today, "star", "truck0", 1, 2)}, {0, 0, 0, 0, 1}},
    };
    for (const auto& [events, progress] : cases) {
        const auto state = After(Policy::Start(Today, DailyRewardTasks::Tables()[0]), events);
        std::vector<std::int32_t> counted;
        for (const auto& task : state->Tasks()) counted.push_back(task.Progress);
        EXPECT_EQ(counted, progress);
        // Events are kept even when they no longer add progress: six won rounds leave the count at
        // 5 but six stored events.
        EXPECT_EQ(state->Events().Size(), events.size());
    }
    // Reaching the target only makes the reward available. It counts as claimed after a separate
    // call to Claim.
    EXPECT_EQ(
        After(Policy::Start(Today, DailyRewardTasks::Tables()[0]), Rounds(6, 2))->GetTask(Task::WinFiveRounds).Status,
        DailyRewardTaskStatus::Available);
}

TEST(DailyRewards, CountEachEventOnceAndOnlyOnItsOwnDay) {
    const auto state = After(Policy::Start(Today, DailyRewardTasks::Tables()[0]), {Event::CheckIn(Today, "in")});
    // Each call starts from the same state, so the results below do not influence one another.
    const auto status = [&](const Event& event) { return Policy::RecordEvent(state, event).Status; };
    EXPECT_EQ(status(Event::CheckIn(Today, "in")), AlreadyApplied);
    // The id is already used by an event of another kind, which is a conflict and not a harmless
    // repeat.
    EXPECT_EQ(status(Event::VerifiedPostGameReward(Today, "in", "truck0")), EventConflict);
    EXPECT_EQ(status(Event::CheckIn(Tomorrow, "new")), DayMismatch);
    EXPECT_EQ(status(Event::CheckIn(Elsewhere, "new")), TimeZoneMismatch);
}

TEST(DailyRewards, PayEachTaskOnce) {
    auto state = After(Policy::Start(Today, DailyRewardTasks::Tables()[0]), {Event::CheckIn(Today, "in")});
    const auto claimed = Policy::Claim(state, Today, Task::CheckIn, "claim-1");
    EXPECT_EQ(claimed.RewardGems, 1);
    // A claim notes how many events were recorded when it was made. Restoring a save uses this
    // number to check that the reward had been earned by then.
    EXPECT_EQ(claimed.NextState->Claims().Last().RecordedEventCount, 1);
    EXPECT_TRUE(state->HasAvailableReward()) << "an earlier state stays as it was";

    // Whatever the reason for a refusal, it must pay nothing and hand back the state it was given.
    const auto refusal = [&](Task task, const char* id) {
        const auto transition = Policy::Claim(claimed.NextState, Today, task, id);
        EXPECT_EQ(transition.RewardGems, 0);
        EXPECT_EQ(transition.NextState, claimed.NextState);
        return transition.Status;
    };
    EXPECT_EQ(refusal(Task::CheckIn, "claim-1"), AlreadyApplied);
    EXPECT_EQ(refusal(Task::CheckIn, "claim-2"), AlreadyClaimed);
    // This task is not ready either, but the reused claim id is reported first.
    EXPECT_EQ(refusal(Task::WinFiveRounds, "claim-1"), ClaimConflict);
    EXPECT_EQ(refusal(Task::WinFiveRounds, "claim-2"), TaskNotReady);
    EXPECT_THROW(Policy::Claim(state, Today, static_cast<Task>(5), "claim-2"), Platform::ArgumentOutOfRangeException);
}

TEST(DailyRewards, RefuseEventsWithContradictoryFields) {
    using enum DailyRewardEventKind;
    // Builds the event from raw fields, because the named factories used above do not let a test
    // combine all of them freely.
    const auto failure = [](DailyRewardEventKind kind, const char* truckId, bool won, int stars, int before, int now) {
        return FailureOf([&] { Event(Today, "id", kind, truckId, won, stars, before, now); });
    };
    EXPECT_EQ(failure(CheckIn, "truck0", false, 0, 0, 0), "Check-in cannot contain truck or round data.");
    EXPECT_EQ(failure(RoundCompleted, "truck0", true, 0, 0, 0), "A round win must match its nonzero star result.");
    EXPECT_EQ(failure(VerifiedPostGameReward, "truck0", true, 1, 0, 0), "Only round events can contain round results.");
    EXPECT_EQ(failure(PermanentTruckStarUpgrade, "truck0", false, 0, 2, 2),
        "A permanent truck star upgrade must increase its rating.");
    EXPECT_EQ(failure(RoundCompleted, "truck0", false, 0, 0, 1),
        "Only permanent upgrade events can contain truck star ratings.");
    EXPECT_EQ(failure(RoundCompleted, "", false, 0, 0, 0), "A stable identifier is required.");
}

TEST(DailyRewards, RefuseSavesWithClaimsThatWereNotEarned) {
    const std::vector<Event> events{
        Event::CheckIn(Today, "in"), Event::PermanentTruckStarUpgrade(Today, "star", "truck0", 0, 1)};
    // The last two numbers are the gems and the count of events recorded at the time of the claim.
    // The check-in is the first event and the upgrade the second, hence 1 and 2.
    const DailyRewardClaim checkIn(Today, "claim-1", Task::CheckIn, 1, 1);
    const DailyRewardClaim upgrade(Today, "claim-2", Task::PermanentTruckStarUpgrade, 3, 2);
    const auto restore = [&](const std::vector<Event>& stored, const std::vector<DailyRewardClaim>& claims) {
        return Policy::Restore(1, "daily-rewards.v1", Today, stored, claims);
    };
    const auto state = restore(events, {checkIn, upgrade});
    EXPECT_EQ(state->Events().Size(), 2u);
    EXPECT_EQ(state->GetTask(Task::PermanentTruckStarUpgrade).Status, DailyRewardTaskStatus::Claimed);

    const auto failure = [&](const std::vector<Event>& stored, const std::vector<DailyRewardClaim>& claims) {
        return FailureOf([&] { restore(stored, claims); });
    };
    const std::string unearned = "Daily claims are duplicated, conflicting, unearned, or belong to another day.";
    // With a count of 0, the claim would have been made before the check-in was recorded.
    EXPECT_EQ(failure(events, {{Today, "claim-1", Task::CheckIn, 1, 0}}), unearned);
    EXPECT_EQ(failure(events, {checkIn, {Today, "claim-1", Task::PermanentTruckStarUpgrade, 3, 2}}), unearned);
    EXPECT_EQ(
        failure(events, {{Today, "claim-1", Task::CheckIn, 2, 1}}), "Daily claim reward does not match the policy.");
    // Event counts may not fall from one claim to the next; here they go from 2 to 1. The case
    // below claims 3 events where two are stored.
    EXPECT_EQ(failure(events, {upgrade, checkIn}), "Daily claim event order is invalid.");
    EXPECT_EQ(failure(events, {{Today, "claim-1", Task::CheckIn, 1, 3}}), "Daily claim event order is invalid.");
    // While recording, a repeated event is merely reported as already applied, but in a save it
    // makes the whole restore fail.
    EXPECT_EQ(failure({events[0], events[0]}, {}),
        "Daily event receipts are duplicated, conflicting, or belong to another day.");
    EXPECT_EQ(FailureOf([&] { Policy::Restore(2, "daily-rewards.v1", Today, events, {}); }),
        "Unsupported daily schema version.");
}

}  // namespace Pelmora::Core::Domain
