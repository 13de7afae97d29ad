/*
 * Checks how settlements and purchases made through a truck's adapter reach the ledger, and which
 * of them get a receipt for daily tasks. A test sets the calendar's day, sends changes with the
 * revisions it expects, and reads the result from the same ledger. The calls must stay in order,
 * since an applied change moves the revisions that the next one has to name.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"
#include "Pelmora.Ledger/TruckLedgerAdapter.h"

namespace Pelmora::Ledger {

struct TruckLedgers : LedgerFixture {
    // The adapters made by Of share this calendar, so a test can change Today after its adapter
    // exists.
    std::shared_ptr<Calendar> Days = std::make_shared<Calendar>();

    std::shared_ptr<TruckLedgerAdapter> Of(std::string truckId) {
        return std::make_shared<TruckLedgerAdapter>(std::make_shared<EconomyLedger>(Ledger), truckId, Days);
    }
    std::vector<std::string> CountedForDailyTasks() const {
        return Document().GetObjectPropertyNames({"dailyRewardSources", "receipts"});
    }
};

TEST_F(TruckLedgers, RunRetriedOnTheNextDayDoesNotCountForDailyTasks) {
    const auto truck = Of("truck0");
    Await(truck->ApplySettlementAsync("run.0", 0, 0, 1, 100));  // the server's date is unknown
    Days->Today = Day("2026-03-01");
    Await(truck->ApplySettlementAsync("run.1", 1, 1, 1, 100));
    // The first try, on March 1, names old revisions and is refused. The retry a day later pays (3
    // × 100 = 300 coins) but gets no receipt.
    EXPECT_EQ(Await(truck->ApplySettlementAsync("run.2", 0, 0, 1, 100)).Status, Status::StaleExpectedRevision);
    Days->Today = Day("2026-03-02");
    EXPECT_EQ(Await(truck->ApplySettlementAsync("run.2", 2, 2, 1, 100)).Ledger.CoinBalance, 300);
    EXPECT_EQ(CountedForDailyTasks(), std::vector<std::string>{"run.1"});
}

TEST_F(TruckLedgers, APurchaseThatGivesAStarCountsForDailyTasks) {
    Days->Today = Day();
    const auto truck = Of("truck0");
    Give(20000);
    auto player = static_cast<PlayerParameterFields>(Await(Ledger.LoadPlayerParameterModuleAsync()).Values);
    player.PurchasedItems[0] = {{"e0-0", "e3", "e4-0", "e2"}, Fingerprint};  // the fifth item gives the first star
    Await(Ledger.ApplyPlayerParameterModuleAsync("shop", 0, PlayerParameterValues(player)));
    EXPECT_EQ(Await(truck->PurchaseAsync("buy.5", 2, "d0", Fingerprint)).Outcome, Outcome::Applied);
    EXPECT_EQ(CountedForDailyTasks(), std::vector<std::string>{"buy.5"});
}

TEST_F(TruckLedgers, RefuseAResultWithTheLocationOfAnotherRun) {
    const auto run = Await(Ledger.CaptureTravelRunAsync("truck0", "run.1"));
    // The refused call leaves the revisions alone: the next one still applies with 0 and 0, and
    // travel ends at 1.
    EXPECT_THROW(Await(Of("truck0")->ApplySettlementAsync("run.2", 0, 0, 1, 100, run)), Platform::InvalidDataException);
    EXPECT_EQ(Await(Of("truck0")->ApplySettlementAsync("run.1", 0, 0, 1, 100, run)).Status, Status::Applied);
    EXPECT_EQ(Await(Ledger.LoadTravelAsync()).Revision, 1);
}

}  // namespace Pelmora::Ledger
