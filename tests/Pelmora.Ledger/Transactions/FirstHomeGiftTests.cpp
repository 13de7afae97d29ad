/*
 * Checks the order of steps for the first gift: gameplay entered, gift shown, gift claimed. A step
 * taken too early returns NotEligible and writes no save. Entering and showing raise the revision
 * to 1 and 2, so a claim that expects 1 is stale and one that expects 2 pays 800 coins, once.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using Core::Application::FirstHomeGiftCommitStatus;

TEST_F(LedgerFixture, PaysTheFirstGiftOnce) {
    using enum FirstHomeGiftCommitStatus;
    EXPECT_EQ(Await(Ledger.MarkFirstHomeGiftActuallyShownAsync()).Status, NotEligible);
    EXPECT_EQ(Await(Ledger.ClaimFirstHomeGiftAsync(0, 0)).Status, NotEligible);
    EXPECT_EQ(TextOf(*Save), nullptr);
    EXPECT_EQ(Await(Ledger.MarkGameplayEnteredAsync()).Status, Applied);
    EXPECT_EQ(Await(Ledger.MarkGameplayEnteredAsync()).Status, AlreadyApplied);
    EXPECT_EQ(Await(Ledger.MarkFirstHomeGiftActuallyShownAsync()).Snapshot.Revision, 2);
    EXPECT_EQ(Await(Ledger.ClaimFirstHomeGiftAsync(1, 0)).Status, StaleExpectedRevision);

    const auto claimed = Await(Ledger.ClaimFirstHomeGiftAsync(2, 0));
    EXPECT_EQ(claimed.Status, Applied);
    EXPECT_EQ(claimed.Snapshot.Wallet.CoinBalance, 800);
    EXPECT_EQ(Await(Ledger.ClaimFirstHomeGiftAsync(2, 0)).Status, AlreadyApplied);
    EXPECT_EQ(Await(Open(Save).LoadFirstHomeGiftAsync()).Wallet.CoinBalance, 800);
}

}  // namespace Pelmora::Ledger
