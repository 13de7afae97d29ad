#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using Core::Application::TravelCommitOutcome;
using Core::Application::TravelCommitStatus;

TEST_F(LedgerFixture, RunAtALocationCountsAsOneVisitDay) {
    Give(20000);
    for (const auto item : {"d0", "e0-0", "e3", "e4-0", "e2"})  // the first star takes five items
        Await(Ledger.PurchaseAsync(std::string("buy.") + item, Load().LedgerRevision, "truck0", item, Fingerprint));
    // Three of the five purchases were refused, because the truck's level is too low. Without a star, the player cannot
    // unlock a location.
    EXPECT_EQ(Await(Ledger.UnlockTravelLocationAsync("go.1", 0, 6, 0, "truck0")).Outcome,
        TravelCommitOutcome::PrerequisiteMissing);
    for (int i = 0; i < 9; ++i)
        Await(Ledger.ApplySettlementAsync("run." + std::to_string(i), i, 7 + i, "truck0", 3, 100));
    for (const auto item : {"e4-0", "e3", "e2"})
        Await(Ledger.PurchaseAsync(std::string("again.") + item, Load().LedgerRevision, "truck0", item, Fingerprint));
    const auto revision = Load().LedgerRevision;
    const auto unlocked = Await(Ledger.UnlockTravelLocationAsync("go.2", 1, revision, 0, "truck0"));
    ASSERT_EQ(unlocked.Outcome, TravelCommitOutcome::Applied);
    EXPECT_EQ(unlocked.Snapshot.State->GetCurrentLocationIndex("truck0"), 0);
    EXPECT_EQ(Await(Ledger.UnlockTravelLocationAsync("go.2", 1, revision, 0, "truck0")).Status,
        TravelCommitStatus::AlreadyApplied);

    const auto run = Await(Ledger.CaptureTravelRunAsync("truck0", "run.away")),
               another = Await(Ledger.CaptureTravelRunAsync("truck0", "run.window"));
    EXPECT_EQ(Await(Ledger.ApplySettlementAsync("run.away", 9, revision + 1, "truck0", 1, 50, {}, run)).Status,
        Status::Applied);
    const auto travel = Await(Ledger.LoadTravelAsync());
    // One day for the arrival, one for the run.
    EXPECT_EQ(travel.State->GetLocationProgress("truck0", 0)->TotalVisitDays, 2);
    EXPECT_EQ(travel.Revision, 3);

    // Saves the run `another`. Its travel data from the start of the run is outdated: this player now has one more
    // visit day, and a new player has not unlocked the location.
    const auto settle = [&](EconomyLedger ledger, int progress, std::int64_t wallet) {
        for (const auto status : {Status::Applied, Status::AlreadyApplied})
            EXPECT_EQ(
                Await(ledger.ApplySettlementAsync("run.window", progress, wallet, "truck0", 1, 50, {}, another)).Status,
                status);
        return Await(ledger.LoadTravelAsync()).State;
    };
    EXPECT_EQ(settle(Ledger, 10, revision + 2)->GetLocationProgress("truck0", 0)->TotalVisitDays, 3);
    EXPECT_EQ(settle(Open(std::make_shared<Store>()), 0, 0)->GetLocationProgress("truck0", 0), nullptr);
}

}  // namespace Pelmora::Ledger
