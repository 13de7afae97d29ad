/*
 * Checks that the ad reward of a run is paid at most once, whether it comes with a verified proof
 * or from the development tools, and that an interrupted ad can be closed. Both kinds of reward
 * look for the saved settlement of the run, so the tests settle a run before they pay for it. The
 * reward is half of the run's income, rounded down. Settlements and rewards each raise the ledger
 * revision by one, which gives the expected revisions in the calls.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

TEST_F(LedgerFixture, PaysTheRewardForAnAdOncePerRun) {
    using namespace Core::Application;
    Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 1, 341));
    const VerifiedPostGameRewardProof proof("proof.1", "run.1", "truck0", "ads.v1");
    const auto paid = Await(Ledger.CreditVerifiedPostGameRewardAsync(1, proof, std::nullopt));
    // Half of 341 is 170.5, and the fraction is dropped.
    EXPECT_EQ(paid.Snapshot.CoinBalance, 341 + 170);
    // The expected revision 1 is out of date by now, but a repeated proof is recognised and not
    // reported as stale.
    EXPECT_EQ(Await(Ledger.CreditVerifiedPostGameRewardAsync(1, proof, std::nullopt)).Status, Status::AlreadyApplied);
    // A new proof id does not help, because the limit belongs to the run and not to the proof.
    EXPECT_EQ(Failure([&] {
        return Ledger.CreditVerifiedPostGameRewardAsync(2, {"proof.2", "run.1", "truck0", "ads.v1"}, std::nullopt);
    }),
        "Old direct rewards cannot be regranted or converted to verified evidence.");
    EXPECT_EQ(Failure([&] {
        return Ledger.CreditVerifiedPostGameRewardAsync(2, {"proof.3", "run.1", "truck1", "ads.v1"}, std::nullopt);
    }),
        "Verified post-game Rewarded requires its actual durable settlement.");
    EXPECT_EQ(Failure([&] {
        return Ledger.CreditAsync("free", 2, TruckWalletCurrency::Coin, 5, "run-settlement-interstitial");
    }),
        "Reserved advertising source reasons require their atomic source entry.");
    // Four letters replace four letters, so the journal is still valid JSON and differs only in
    // the name of its reward policy.
    const Tampering cases[] = {{"An exact supported post-game reward policy is required.", [](auto& d) {
                                    auto journal = *d.TryGetString({"interstitialPolicy"}, "journalJson");
                                    journal.replace(journal.find("half.v1"), 4, "much");
                                    d.SetString({"interstitialPolicy"}, "journalJson", journal);
                                }}};
    ExpectRefused(cases);
}

// Development tools can pay the reward for an ad without showing one.
TEST_F(LedgerFixture, DevelopmentToolsCannotPayAnAdRewardTwice) {
    using namespace Core::Application;
    Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 1, 341));
    EXPECT_EQ(Await(Ledger.CreditRewardAsync("run.1", 1, "truck0")).Snapshot.CoinBalance, 341 + 170);
    EXPECT_EQ(Await(Ledger.CreditRewardAsync("run.1", 1, "truck0")).Status, Status::AlreadyApplied);
    EXPECT_EQ(Failure([&] { return Ledger.CreditRewardAsync("run.2", 2, "truck0"); }),
        "Rewarded match requires this run's successful durable settlement receipt.");
    const VerifiedPostGameRewardProof proof("proof.1", "run.1", "truck0", "ads.v1");
    EXPECT_EQ(Failure([&] { return Ledger.CreditVerifiedPostGameRewardAsync(2, proof, std::nullopt); }),
        "Old direct rewards cannot be regranted or converted to verified evidence.");

    // The progress revision is 1 but the ledger revision is 2, because the reward for run.1 added
    // a ledger entry without changing the truck's progress.
    Await(Ledger.ApplySettlementAsync("run.2", 1, 2, "truck0", 1, 100));
    const VerifiedPostGameRewardProof next("proof.2", "run.2", "truck0", "ads.v1");
    Await(Ledger.CreditVerifiedPostGameRewardAsync(3, next, std::nullopt));
    // The other direction is refused too: a run paid with a proof cannot be paid again by the
    // development tools.
    EXPECT_EQ(Failure([&] { return Ledger.CreditRewardAsync("run.2", 4, "truck0"); }),
        "Truck rewarded replay does not match its durable ledger entry.");
    EXPECT_EQ(Load().CoinBalance, 341 + 170 + 100 + 50);
}

TEST_F(LedgerFixture, CancelsAnInterruptedAd) {
    using enum Core::Domain::InterstitialTransitionStatus;
    EXPECT_EQ(Await(Ledger.AbandonInterruptedInterstitialAsync()).Status, NotDue);
    EXPECT_EQ(Failure([&] { return Ledger.ReserveInterstitialAsync("ad.1", "run.1", true); }),
        "The actual completed round needs its atomic source receipt.");
    // Each settlement raises both revisions by one, so the index serves for both.
    for (int i = 0; i < 30; ++i) Await(Ledger.ApplySettlementAsync("run." + std::to_string(i), i, i, "truck0", 1, 10));
    const auto reserved = Await(Ledger.ReserveInterstitialAsync("ad.1", "run.29", true));
    EXPECT_EQ(reserved.Status, Reserved);
    // While ad.1 is reserved, a second reservation for the same run starts no other ad, even under
    // a new id.
    EXPECT_EQ(Await(Ledger.ReserveInterstitialAsync("ad.2", "run.29", true)).Status, AlreadyApplied);
    EXPECT_EQ(Load().LedgerRevision, 30);
    // The first save has revision 0, so thirty settlements end at 29 and the reservation makes it
    // 30. The ledger revision stays at 30, because a reservation moves no money.
    EXPECT_EQ(Load().SaveGameRevision, 30);

    const auto closed = Await(Ledger.AbandonInterruptedInterstitialAsync());
    EXPECT_EQ(closed.Status, Applied);
    EXPECT_FALSE(closed.Record.State()->Outstanding());
}

}  // namespace Pelmora::Ledger
