/*
 * Checks that truck1 costs 40 gems: 39 are too few, and 41 leave 1. The refused attempt is
 * recorded too, so the revisions go from 1 to 2, then 3 after the second gift. Once owned, the
 * truck cannot be bought again under a new id.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

TEST_F(LedgerFixture, UnlocksATruckOnlyIfThePlayerHasEnoughGems) {
    Give(39, TruckWalletCurrency::Gem);
    EXPECT_EQ(Await(Ledger.UnlockTruckAsync("unlock.1", 1, "truck1")).Outcome, Outcome::InsufficientFunds);
    Give(2, TruckWalletCurrency::Gem);
    const auto unlocked = Await(Ledger.UnlockTruckAsync("unlock.2", 3, "truck1"));
    EXPECT_EQ(unlocked.Outcome, Outcome::Applied);
    EXPECT_EQ(unlocked.Snapshot.GemBalance, 1);
    EXPECT_EQ(unlocked.Snapshot.OwnedTruckIds, (std::vector<std::string>{"truck0", "truck1"}));
    EXPECT_EQ(Await(Ledger.UnlockTruckAsync("unlock.2", 3, "truck1")).Status, Status::AlreadyApplied);
    EXPECT_EQ(Await(Ledger.UnlockTruckAsync("unlock.3", 4, "truck1")).Outcome, Outcome::AlreadyPurchased);
}

}  // namespace Pelmora::Ledger
