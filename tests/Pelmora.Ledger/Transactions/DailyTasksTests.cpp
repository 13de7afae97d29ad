/*
 * Checks the daily tasks from the recorded event to the paid gem. Check-ins and won runs are
 * recorded for a day, a claim then pays a finished task, and the save remembers the claim for that
 * day. The tests repeat claims, change the day and the time zone, and ask afterwards what was
 * saved. Comparing the text of the save before and after a call shows whether the call wrote
 * anything.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using Core::Domain::DailyRewardEvent;
using Core::Domain::DailyRewardTaskId;
using Core::Domain::DailyRewardTransitionStatus;

TEST_F(LedgerFixture, PaysEachDailyTaskOnceADay) {
    using enum DailyRewardTransitionStatus;
    const auto begun = Await(Ledger.LoadDailyRewardsAsync(Day()));
    EXPECT_EQ(begun.DayStatus, Applied);
    EXPECT_EQ(begun.Wallet.SaveGameRevision, -1) << "a look writes nothing";
    // The check-in task also has to be earned: without a recorded check-in there is nothing to
    // claim.
    EXPECT_EQ(Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn)).Status, TaskNotReady);
    EXPECT_EQ(Await(Ledger.RecordDailyRewardEventAsync(Day(), DailyCheckIn(*Day().Day))).Status, Applied);

    const auto paid = Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    EXPECT_EQ(paid.Status, Applied);
    EXPECT_EQ(paid.RewardGems, 1);
    EXPECT_EQ(paid.OperationId, "daily.claim.v1.2026-03-01.checkin");
    EXPECT_EQ(paid.Snapshot.Wallet.GemBalance, 1);
    EXPECT_EQ(paid.Snapshot.Wallet.SaveGameRevision, 2);  // the claim and its gem are saved together
    // The text is kept here to show that neither the repeated claim nor the later looks at other
    // days change the save.
    const auto text = *TextOf(*Save);
    const auto again = Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    EXPECT_EQ(again.Status, AlreadyApplied);
    EXPECT_EQ(again.RewardGems, 0);
    // The save belongs to the time zone of its first day, so the same player cannot reach the next
    // day early by changing zones.
    EXPECT_EQ(Await(Ledger.LoadDailyRewardsAsync(Day("2026-03-02", "Asia/Tokyo"))).DayStatus, TimeZoneMismatch);
    EXPECT_EQ(*TextOf(*Save), text);

    const auto tomorrow = Await(Ledger.LoadDailyRewardsAsync(Day("2026-03-02")));
    EXPECT_EQ(tomorrow.DayStatus, Applied);
    // The new day exists only in the returned snapshot until something is recorded for it.
    EXPECT_EQ(*TextOf(*Save), text);
    EXPECT_FALSE(tomorrow.State->HasAvailableReward());
    EXPECT_EQ(tomorrow.Wallet.GemBalance, 1);
    auto stale = Day();
    stale.SourceVersion = " ";
    EXPECT_EQ(Failure([&] { return Ledger.LoadDailyRewardsAsync(stale); }),
        "Daily rewards require a fresh injected trusted day and source version.");
}

// The clock jumps back and forth between two days, ten years apart.
TEST_F(LedgerFixture, PaysDailyTasksOnceEvenIfTheClockIsSetBack) {
    using enum DailyRewardTransitionStatus;
    // Shared by all calls of play, so run ids never repeat and the number also serves as the
    // expected progress revision.
    int rounds = 0;
    const auto play = [&](const DailyRewardDaySnapshot& today) {
        Await(Ledger.RecordDailyRewardEventAsync(today, DailyCheckIn(*today.Day)));
        for (const int end = rounds + 3; rounds < end; ++rounds)
            Await(Ledger.ApplySettlementAsync("run." + std::to_string(rounds), rounds, Load().LedgerRevision, "truck0",
                1, 10, DailyRewardSourceContext(today, today)));
        return std::pair(Await(Ledger.ClaimDailyRewardAsync(today, DailyRewardTaskId::CheckIn)).Status,
            Await(Ledger.ClaimDailyRewardAsync(today, DailyRewardTaskId::WinFiveRounds)).Status);
    };
    const auto today = Day(), later = Day("2036-03-01");
    // Three won runs are too few for the task that needs five. The second visit to the same day
    // brings them to six, so the task can be paid then.
    EXPECT_EQ(play(today), std::pair(Applied, TaskNotReady));
    EXPECT_EQ(play(later), std::pair(Applied, TaskNotReady));
    EXPECT_EQ(play(today), std::pair(AlreadyApplied, Applied)) << "the first three rounds still count";
    EXPECT_EQ(play(later), std::pair(AlreadyApplied, Applied));
    EXPECT_EQ(play(today), std::pair(AlreadyApplied, AlreadyApplied));
    // Two tasks on two days at one gem each make 4, and a newly opened ledger reads the same
    // balance from the saved text.
    EXPECT_EQ(Await(Open(std::make_shared<Store>(TextOf(*Save))).LoadAsync()).GemBalance, 4);
}

TEST_F(LedgerFixture, TellsWhetherADailyCheckInOrRewardWasSaved) {
    using enum DailyPageRecoveryOutcome;
    // Without a task the question is about the check-in itself. The revision is the newest one the
    // caller has seen, which shows whether this save is recent enough to answer.
    const auto outcome = [&](std::optional<DailyRewardTaskId> task, std::int64_t seenRevision) {
        return Await(Ledger.ResolveDailyPageOperationAsync(*Day().Day, task, seenRevision)).Outcome;
    };
    EXPECT_EQ(outcome(DailyRewardTaskId::CheckIn, -1), Unresolved) << "the save has never seen a day";
    EXPECT_EQ(outcome({}, -1), NotApplied);
    Await(Ledger.RecordDailyRewardEventAsync(Day(), DailyCheckIn(*Day().Day)));
    Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    EXPECT_EQ(outcome(DailyRewardTaskId::CheckIn, 1), Applied);
    EXPECT_EQ(outcome({}, 1), Applied);
    // This save is recent enough and has no such claim, so the answer is a definite no.
    EXPECT_EQ(outcome(DailyRewardTaskId::WinFiveRounds, 1), NotApplied);
    EXPECT_EQ(outcome(DailyRewardTaskId::CheckIn, 2), Unresolved) << "it is an older save";

    const auto tomorrow = Day("2026-03-02");
    // The run takes the id that a check-in on that day would have. Recovery finds an event under
    // this id, but of another kind, and must not report it as a saved check-in.
    const auto run = DailyRewardEvent::RoundCompleted(*tomorrow.Day, DailyCheckIn(*tomorrow.Day).Id, "truck0", true, 1);
    Await(Ledger.RecordDailyRewardEventAsync(tomorrow, run));
    EXPECT_EQ(Failure([&] { return Ledger.ResolveDailyPageOperationAsync(*tomorrow.Day, {}, 1); }),
        "Daily check-in recovery identity conflicts with its original event.");
}

}  // namespace Pelmora::Ledger
