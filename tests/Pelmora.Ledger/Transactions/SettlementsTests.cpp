/*
 * Checks that a settlement saves the coins, the truck's progress and the daily event of a run in
 * one write. The two numbers after the run id are the expected progress and ledger revisions. A
 * repeated run is compared with what was saved, including its day, and a new run with old
 * revisions is refused.
 */
#include "Pelmora.Core.Application/DailyRewards/DailyRewardSaveCodec.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

TEST_F(LedgerFixture, SavesCoinsAndProgressOfARunTogether) {
    const auto settled = Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 2, 340));
    EXPECT_EQ(settled.Status, Status::Applied);
    EXPECT_EQ(settled.Progress.State.TruckLevel, 2);
    EXPECT_EQ(settled.Progress.ProgressRevision, 1);
    EXPECT_EQ(settled.Ledger.CoinBalance, 340);
    // Coins and progress have both changed, but there has been just one save, the one with
    // revision 0.
    EXPECT_EQ(settled.Ledger.SaveGameRevision, 0);

    const auto text = *TextOf(*Save);
    EXPECT_EQ(Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 2, 340)).Status, Status::AlreadyApplied);
    EXPECT_EQ(
        Await(Ledger.ApplySettlementAsync("run.2", 0, 0, "truck0", 2, 340)).Status, Status::StaleExpectedRevision);
    EXPECT_EQ(*TextOf(*Save), text);
}

TEST_F(LedgerFixture, RunSavedAfterMidnightDoesNotCountForDailyTasks) {
    using namespace Core::Application;
    const DailyRewardSourceContext today(Day("2026-03-01"), Day("2026-03-01"));
    // The two days differ, so this run pays its coins but leaves no daily event or receipt.
    const DailyRewardSourceContext late(Day("2026-03-01"), Day("2026-03-02"));
    Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 3, 100, today));
    Await(Ledger.ApplySettlementAsync("run.2", 1, 1, "truck0", 3, 100, late));
    Await(Ledger.ApplySettlementAsync("run.3", 2, 2, "truck0", 0, 100, today));

    const auto document = Document();
    const auto state = DailyRewardSaveCodec::Read(document).State;
    // Runs 1 and 3 are recorded. Run 3 has no stars, so it is an event but not a win, and the
    // progress is 1.
    EXPECT_EQ(state->Events().Size(), 2u);
    EXPECT_EQ(state->GetTask(Core::Domain::DailyRewardTaskId::WinFiveRounds).Progress, 1);
    EXPECT_EQ(document.GetObjectPropertyNames({"dailyRewardSources", "receipts"}),
        (std::vector<std::string>{"run.1", "run.3"}));
    EXPECT_EQ(Await(Open(Save).LoadAsync()).CoinBalance, 300);
    EXPECT_EQ(
        Await(Ledger.ApplySettlementAsync("run.3", 2, 2, "truck0", 0, 100, today)).Status, Status::AlreadyApplied);
    const DailyRewardSourceContext tomorrow(Day("2026-03-02"), Day("2026-03-02"));
    // The run is the same but its day is not. Accepting it would let one run count for two days.
    EXPECT_THROW(
        Await(Ledger.ApplySettlementAsync("run.3", 2, 2, "truck0", 0, 100, tomorrow)), Platform::InvalidDataException);
}

}  // namespace Pelmora::Ledger
