#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Ledger/TruckLedgerAdapter.h"

namespace Pelmora::Ledger {

struct TruckLedgers : LedgerFixture {
    std::shared_ptr<Calendar> Days = std::make_shared<Calendar>();

    std::shared_ptr<TruckLedgerAdapter> Of(std::string truckId) {
        return std::make_shared<TruckLedgerAdapter>(std::make_shared<EconomyLedger>(Ledger), truckId, Days);
    }
    std::vector<std::string> CountedForDailyTasks() const {
        return Document().GetObjectPropertyNames({"dailyRewardSources", "receipts"});
    }
};

TEST_F(TruckLedgers, ARunCountsForTheDayOfItsFirstAttempt) {
    const auto truck = Of("truck0");
    Await(truck->ApplySettlementAsync("run.0", 0, 0, 1, 100));  // nobody knows the day
    Days->Today = Day("2026-03-01");
    Await(truck->ApplySettlementAsync("run.1", 1, 1, 1, 100));
    EXPECT_EQ(Await(truck->ApplySettlementAsync("run.2", 0, 0, 1, 100)).Status, Settled::StaleExpectedRevision);
    Days->Today = Day("2026-03-02");
    EXPECT_EQ(Await(truck->ApplySettlementAsync("run.2", 2, 2, 1, 100)).Ledger.CoinBalance, 300);
    EXPECT_EQ(CountedForDailyTasks(), std::vector<std::string>{"run.1"});
}

TEST_F(TruckLedgers, APurchaseCountsWhenItBringsAStar) {
    Days->Today = Day();
    const auto truck = Of("truck0");
    Give(20000);
    Await(Ledger.SetDebugPurchasedItemsAsync("shop", 1, "truck0", {"e0-0", "e3", "e4-0", "e2"}, Fingerprint));
    EXPECT_EQ(Await(truck->PurchaseAsync("buy.5", 2, "d0", Fingerprint)).Outcome, Outcome::Applied);
    EXPECT_EQ(CountedForDailyTasks(), std::vector<std::string>{"buy.5"});
}

// Once the screen tells where its runs take place, a run without a place is a mistake that would cost a visit day.
TEST_F(TruckLedgers, ARunIsSettledWhereItTookPlace) {
    const auto truck = Of("truck0");
    const auto run = Await(Ledger.CaptureTravelRunAsync("truck0", "run.1"));
    truck->SetTravelRunContext(run);
    truck->SetTravelRunContext(run);
    EXPECT_EQ(Failure([&] { return truck->ApplySettlementAsync("run.2", 0, 0, 1, 100); }),
        "Capture this run's Travel context before settlement.");
    EXPECT_EQ(Await(truck->ApplySettlementAsync("run.1", 0, 0, 1, 100)).Status, Settled::Applied);
    EXPECT_EQ(Await(Ledger.LoadTravelAsync()).Revision, 1);
    EXPECT_THROW(Of("truck1")->SetTravelRunContext(run), Platform::ArgumentException);
}

TEST_F(TruckLedgers, PayARoundOnceMore) {
    Give(20000);
    Await(Ledger.UnlockTruckAsync("unlock", 1, "truck2"));
    EXPECT_EQ(Await(Of("truck0")->CreditRewardAsync("run.1.rewarded-match", 2, 40)).Snapshot.CoinBalance, 40);
    EXPECT_EQ(Await(Of("truck2")->CreditRewardAsync("run.2.rewarded-match", 3, 5)).Snapshot.CoinBalance, 45);
    EXPECT_EQ(Await(Of("truck2")->CreditRewardAsync("run.2.rewarded-match", 0, 5)).Status, Status::AlreadyRecorded);
    EXPECT_EQ(Failure([&] { return Of("truck1")->CreditRewardAsync("run.3.rewarded-match", 4, 5); }),
        "Cannot reward an unowned truck.");
    // Credits of the ramen truck have never named it.
    auto save = Document();
    EXPECT_EQ(Entry(save, "run.1.rewarded-match").ReadText("truckId"), "");
    EXPECT_EQ(Entry(save, "run.1.rewarded-match").ReadText("reason"), "rewarded-settlement-match");
    EXPECT_EQ(Entry(save, "run.2.rewarded-match").ReadText("truckId"), "truck2");
    EXPECT_EQ(Entry(save, "run.2.rewarded-match").ReadText("reason"), "rewarded-match");
}

}  // namespace Pelmora::Ledger
