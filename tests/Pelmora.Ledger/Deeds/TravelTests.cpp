/*
 * Earns a truck its first star, unlocks a travel location with it, and checks that a run settled
 * there adds a visit day to the one of the arrival.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using Core::Application::TravelCommitOutcome;

TEST_F(LedgerFixture, ARunAwayFromHomeCountsAVisitDay) {
    Give(20000);
    for (const auto item : {"d0", "e0-0", "e3", "e4-0", "e2"})  // five items are the truck's first star
        Await(Ledger.PurchaseAsync(std::string("buy.") + item, Load().LedgerRevision, "truck0", item, Fingerprint));
    // One credit and five purchases make ledger revision 6. The refused unlock is recorded too:
    // the runs below start at ledger revision 7, and go.2 expects travel revision 1.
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

    // Captured before the settlement, which then expects progress revision 9, after nine settled
    // runs, and the ledger revision that follows the unlock.
    const auto run = Await(Ledger.CaptureTravelRunAsync("truck0", "run.away"));
    EXPECT_EQ(Await(Ledger.ApplySettlementAsync("run.away", 9, revision + 1, "truck0", 1, 50, {}, run)).Status,
        Status::Applied);
    const auto travel = Await(Ledger.LoadTravelAsync());
    EXPECT_EQ(travel.State->GetLocationProgress("truck0", 0)->TotalVisitDays, 2);  // the arrival counts too
    EXPECT_EQ(travel.Revision, 3);
}

}  // namespace Pelmora::Ledger
