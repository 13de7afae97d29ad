/*
 * Follows the daily check-in from the first look to the paid gem, then asks the ledger what became
 * of operations whose answer was lost. Both tests save one day, 2026-03-01 in Etc/UTC, and compare
 * other days with it. The order matters: the event must be recorded before its task can be
 * claimed, and looking at a day doesn't save it.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using Core::Domain::DailyRewardTaskId;
using Core::Domain::DailyRewardTransitionStatus;

TEST_F(LedgerFixture, PaysEachDailyTaskOnceADay) {
    using enum DailyRewardTransitionStatus;
    const auto begun = Await(Ledger.LoadDailyRewardsAsync(Day()));
    EXPECT_EQ(begun.DayStatus, Applied);
    EXPECT_EQ(begun.Wallet.SaveGameRevision, -1) << "a look writes nothing";
    EXPECT_EQ(Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn)).Status, TaskNotReady);
    EXPECT_EQ(Await(Ledger.RecordDailyRewardEventAsync(Day(), DailyCheckIn(*Day().Day))).Status, Applied);

    const auto paid = Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    EXPECT_EQ(paid.Status, Applied);
    EXPECT_EQ(paid.RewardGems, 1);
    // The id is made of the day and the task, so a second claim on the same day meets the entry of
    // the first.
    EXPECT_EQ(paid.OperationId, "daily.claim.v1.2026-03-01.checkin");
    EXPECT_EQ(paid.Snapshot.Wallet.GemBalance, 1);
    EXPECT_EQ(paid.Snapshot.Wallet.SaveGameRevision, 2);  // the day and its gem are one save
    const auto text = *TextOf(*Save);
    const auto again = Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    EXPECT_EQ(again.Status, AlreadyRecorded);
    EXPECT_EQ(again.RewardGems, 0);
    EXPECT_EQ(Await(Ledger.LoadDailyRewardsAsync(Day("2026-02-28"))).DayStatus, DayRollback);
    // This day is later than the saved one, yet the different zone decides.
    EXPECT_EQ(Await(Ledger.LoadDailyRewardsAsync(Day("2026-03-02", "Asia/Tokyo"))).DayStatus, TimeZoneMismatch);
    EXPECT_EQ(*TextOf(*Save), text);

    const auto tomorrow = Await(Ledger.LoadDailyRewardsAsync(Day("2026-03-02")));
    EXPECT_EQ(tomorrow.DayStatus, Applied);
    EXPECT_EQ(*TextOf(*Save), text);
    EXPECT_FALSE(tomorrow.State->HasAvailableReward());
    EXPECT_EQ(tomorrow.Wallet.GemBalance, 1);
    // A source version of blanks counts as missing, although the day itself is unchanged.
    auto stale = Day();
    stale.SourceVersion = " ";
    EXPECT_EQ(Failure([&] { return Ledger.LoadDailyRewardsAsync(stale); }),
        "Daily rewards require a fresh injected trusted day and source version.");
}

// What became of an operation whose answer was lost, when its day is over or the phone has changed its time zone.
TEST_F(LedgerFixture, TellsWhatBecameOfALostDailyOperation) {
    using enum DailyPageRecoveryOutcome;
    Await(Ledger.RecordDailyRewardEventAsync(Day(), DailyCheckIn(*Day().Day)));
    Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    struct Case {
        DailyRewardDaySnapshot Original;
        std::optional<DailyRewardTaskId> Claim;
        DailyPageRecoveryOutcome Expected;
    };
    const auto checkIn = DailyRewardTaskId::CheckIn, wins = DailyRewardTaskId::WinFiveRounds;
    // An earlier day without a claim counts as expired, and an earlier claim that left no payment
    // is known to have failed. For a later day or another zone, a claim stays Unresolved, while a
    // case without one is NotApplied.
    const Case cases[] = {
        {Day(), std::nullopt, Applied},
        {Day(), checkIn, Applied},
        {Day(), wins, NotApplied},
        {Day("2026-02-28"), std::nullopt, ExpiredNoReward},
        {Day("2026-02-28"), wins, NotApplied},
        {Day("2026-03-02"), std::nullopt, NotApplied},
        {Day("2026-03-02"), wins, Unresolved},
        {Day("2026-03-01", "Asia/Tokyo"), std::nullopt, NotApplied},
        {Day("2026-03-01", "Asia/Tokyo"), checkIn, Unresolved},
    };
    for (const auto& [original, claim, expected] : cases)
        EXPECT_EQ(Await(Ledger.ResolveDailyPageOperationAsync(*original.Day, claim, 1)).Outcome, expected)
            << original.Day->Key << " " << original.Day->LockedTimeZoneIdentity << " " << claim.has_value();
    // The same claim was Applied with 1, the number of gems that it paid. With 2 it no longer
    // matches.
    EXPECT_EQ(Await(Ledger.ResolveDailyPageOperationAsync(*Day().Day, checkIn, 2)).Outcome, Unresolved);
}

}  // namespace Pelmora::Ledger
