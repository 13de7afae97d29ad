/*
 * Runs operations of the ledger against a save and checks their outcomes, their revisions and what
 * reaches the store. An operation names an id and the revisions that its caller expects: a known
 * id gets its recorded answer, and a new id with an old revision can be refused as stale. The
 * literal revisions therefore count the operations before them, and adding or removing a step
 * shifts the numbers that follow. Failure gives the text of the error, which tells apart the
 * reasons for a refusal.
 */
#include "Pelmora.Core.Application/DailyRewards/DailyRewardSaveCodec.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using Core::Application::TravelCommitOutcome;

TEST_F(LedgerFixture, StartsEmptyAndPaysForWhatIsBought) {
    const auto fresh = Load();
    // Nothing has been written yet; the first write gives revision 0. The gift below is that
    // write, so the purchase after it is 1.
    EXPECT_EQ(fresh.SaveGameRevision, -1);
    EXPECT_EQ(fresh.OwnedTruckIds, std::vector<std::string>{"truck0"});

    Give(500);
    const auto bought = Await(Ledger.PurchaseAsync("buy.1", 1, "truck0", "e0-0", Fingerprint));
    EXPECT_EQ(bought.Status, Status::Recorded);
    EXPECT_EQ(bought.Outcome, Outcome::Applied);
    // The item costs 300 of the 500 coins.
    EXPECT_EQ(bought.Snapshot.CoinBalance, 200);
    EXPECT_EQ(bought.Snapshot.SaveGameRevision, 1);
    EXPECT_EQ(bought.Snapshot.PurchasedItemIds(), std::vector<std::string>{"e0-0"});
    EXPECT_EQ(Await(Open(Save).LoadAsync()).CoinBalance, 200);
}

TEST_F(LedgerFixture, RecordsWhyAPurchaseWasRefused) {
    Give(1000);
    struct Case {
        const char* Item;
        Outcome Expected;
    };
    // The truck is at level 1. An item that needs another one is hidden, whatever else is missing.
    const Case cases[] = {{"e0-0", Outcome::Applied}, {"e0-0", Outcome::AlreadyPurchased},
        {"e0-2", Outcome::PrerequisiteMissing}, {"e0-1", Outcome::LockedByLevel}, {"e3", Outcome::LockedByLevel},
        {"d0", Outcome::Applied}, {"d1", Outcome::LockedByLevel}};
    // The gift was the first entry. Refused purchases are recorded too, so each of the seven cases
    // raises the revision by one, up to 8.
    std::int64_t revision = 1;
    for (const auto& [item, expected] : cases) {
        const auto id = "buy." + std::to_string(revision);
        const auto first = Await(Ledger.PurchaseAsync(id, revision, "truck0", item, Fingerprint));
        EXPECT_EQ(first.Outcome, expected) << item;
        EXPECT_EQ(first.Snapshot.LedgerRevision, ++revision);
        // The same id gets the same answer, however late, and writes nothing.
        const auto again = Await(Ledger.PurchaseAsync(id, 0, "truck0", item, Fingerprint));
        EXPECT_EQ(again.Status, Status::AlreadyRecorded);
        EXPECT_EQ(again.Outcome, expected);
        EXPECT_EQ(again.Snapshot.SaveGameRevision, first.Snapshot.SaveGameRevision);
    }
    // Only the two applied purchases cost coins, 300 for e0-0 and 380 for d0.
    EXPECT_EQ(Load().CoinBalance, 1000 - 300 - 380);
    // The ids are checked before the revision, since 9 is not the current one in these calls.
    // "buy.1" bought another item, "gift.0" is no purchase, and "buy.9" is new but names an
    // unknown catalog.
    EXPECT_EQ(Failure([&] { return Ledger.PurchaseAsync("buy.1", 9, "truck0", "d0", Fingerprint); }),
        "Truck shop purchase replay does not match its durable ledger item.");
    EXPECT_EQ(Failure([&] { return Ledger.PurchaseAsync("gift.0", 9, "truck0", "d0", Fingerprint); }),
        "Truck shop purchase replay does not match its durable ledger entry.");
    EXPECT_EQ(Failure([&] { return Ledger.PurchaseAsync("buy.9", 9, "truck0", "d0", "old"); }),
        "The purchase catalog fingerprint is stale or unknown.");
}

TEST_F(LedgerFixture, PaysTheRewardOfAnAdOnceForItsRound) {
    using namespace Core::Application;
    Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 1, 341));
    const auto half = Core::Domain::PostGameRewardPolicy::AndroidHalfV1;
    const VerifiedPostGameRewardProof proof("proof.1", "run.1", "truck0", "ads.v1", half);
    const auto paid = Await(Ledger.CreditVerifiedPostGameRewardAsync(1, proof, std::nullopt));
    // Half of 341 is 170.5, and the fraction is dropped.
    EXPECT_EQ(paid.Snapshot.CoinBalance, 341 + 170);
    EXPECT_EQ(Await(Ledger.CreditVerifiedPostGameRewardAsync(1, proof, std::nullopt)).Status, Status::AlreadyRecorded);
    // A new proof does not help: the run has had its reward.
    EXPECT_EQ(Failure([&] {
        return Ledger.CreditVerifiedPostGameRewardAsync(
            2, {"proof.2", "run.1", "truck0", "ads.v1", half}, std::nullopt);
    }),
        "Old direct rewards cannot be regranted or converted to verified evidence.");
    // The run was settled for truck0, so there is no settlement that fits truck1.
    EXPECT_EQ(Failure([&] {
        return Ledger.CreditVerifiedPostGameRewardAsync(
            2, {"proof.3", "run.1", "truck1", "ads.v1", half}, std::nullopt);
    }),
        "Verified post-game Rewarded requires its actual durable settlement.");
    EXPECT_EQ(Failure([&] {
        return Ledger.CreditAsync("free", 2, TruckWalletCurrency::Coin, 5, "run-settlement-interstitial");
    }),
        "Reserved advertising source reasons require their atomic source entry.");
}

TEST_F(LedgerFixture, ClosesAnInterstitialThatWasInterrupted) {
    using enum Core::Domain::InterstitialTransitionStatus;
    EXPECT_EQ(Await(Ledger.AbandonInterruptedInterstitialAsync()).Status, NotDue);
    EXPECT_EQ(Failure([&] { return Ledger.ReserveInterstitialAsync("ad.1", "run.1", true); }),
        "The actual completed round needs its atomic source receipt.");
    // Each settlement raises the progress and the ledger revision by one from 0, so i serves as
    // both.
    for (int i = 0; i < 30; ++i) Await(Ledger.ApplySettlementAsync("run." + std::to_string(i), i, i, "truck0", 1, 10));
    const auto reserved = Await(Ledger.ReserveInterstitialAsync("ad.1", "run.29", true));
    EXPECT_EQ(reserved.Status, Reserved);
    // Another decision id for the same round finds the first reservation and writes nothing.
    EXPECT_EQ(Await(Ledger.ReserveInterstitialAsync("ad.2", "run.29", true)).Status, AlreadyRecorded);
    // A reservation is saved without an entry in the ledger. The 30 runs wrote save revisions 0 to
    // 29, and the reservation wrote 30.
    EXPECT_EQ(Load().LedgerRevision, 30);
    EXPECT_EQ(Load().SaveGameRevision, 30);

    const auto closed = Await(Ledger.AbandonInterruptedInterstitialAsync());
    EXPECT_EQ(closed.Status, Applied);
    EXPECT_FALSE(closed.Record.State()->Outstanding());
}

// An entry under the id of a visit would make the save unreadable, so it is refused before it is written.
TEST_F(LedgerFixture, WritesNothingThatItCouldNotReadAgain) {
    Await(Ledger.VisitTravelLocationAsync("go.1", 0, "truck0", 0));
    const auto text = *TextOf(*Save);
    EXPECT_EQ(Failure([&] { return Ledger.CreditAsync("go.1", 0, TruckWalletCurrency::Coin, 5, "test"); }),
        "A non-economic Travel visit reuses an economy identity.");
    EXPECT_EQ(Failure([&] { return Ledger.CreditAsync("daily.claim.v1.x", 0, TruckWalletCurrency::Gem, 1, "test"); }),
        "Daily credit exists without daily reward state.");
    // The text is compared as a whole, so even a changed revision would show. The gift below then
    // proves that the ledger still works after both refusals.
    EXPECT_EQ(*TextOf(*Save), text);
    Give(5);
}

TEST_F(LedgerFixture, SettlesARunWithItsProgressInOneSave) {
    const auto settled = Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 2, 340));
    EXPECT_EQ(settled.Status, Settled::Applied);
    EXPECT_EQ(settled.Progress.State.TruckLevel, 2);
    EXPECT_EQ(settled.Progress.ProgressRevision, 1);
    EXPECT_EQ(settled.Ledger.CoinBalance, 340);
    // The first write has revision 0, so progress and coins came in the same one.
    EXPECT_EQ(settled.Ledger.SaveGameRevision, 0);

    const auto text = *TextOf(*Save);
    // The known id is answered although its revisions are old by now. A new id with the same
    // revisions is stale, because the first run raised both to 1.
    EXPECT_EQ(Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 2, 340)).Status, Settled::AlreadyApplied);
    EXPECT_EQ(Await(Ledger.ApplySettlementAsync("run.2", 0, 0, "truck0", 2, 340)).Status, Settled::StaleExpectedRevision);
    EXPECT_EQ(*TextOf(*Save), text);
}

TEST_F(LedgerFixture, UnlocksATruckOnceItCanBePaid) {
    Give(39, TruckWalletCurrency::Gem);
    EXPECT_EQ(Await(Ledger.UnlockTruckAsync("unlock.1", 1, "truck1")).Outcome, Outcome::InsufficientFunds);
    Give(2, TruckWalletCurrency::Gem);
    // Revision 3 counts the first gift, the refused unlock and the second gift. The truck costs 40
    // gems, which leaves 1 of 41.
    const auto unlocked = Await(Ledger.UnlockTruckAsync("unlock.2", 3, "truck1"));
    EXPECT_EQ(unlocked.Outcome, Outcome::Applied);
    EXPECT_EQ(unlocked.Snapshot.GemBalance, 1);
    EXPECT_EQ(unlocked.Snapshot.OwnedTruckIds, (std::vector<std::string>{"truck0", "truck1"}));
    EXPECT_EQ(Await(Ledger.UnlockTruckAsync("unlock.3", 4, "truck1")).Outcome, Outcome::AlreadyPurchased);
}

TEST_F(LedgerFixture, ARunAwayFromHomeCountsAVisitDay) {
    Give(20000);
    for (const auto item : {"d0", "e0-0", "e3", "e4-0", "e2"})  // five items are the truck's first star
        Await(Ledger.PurchaseAsync(std::string("buy.") + item, Load().LedgerRevision, "truck0", item, Fingerprint));
    EXPECT_EQ(Await(Ledger.UnlockTravelLocationAsync("go.1", 0, 6, 0, {}, "truck0")).Outcome,
        TravelCommitOutcome::PrerequisiteMissing);
    // The ledger is at 7 after one gift, five attempts to buy and the refused unlock, which is
    // recorded as well.
    for (int i = 0; i < 9; ++i) Await(Ledger.ApplySettlementAsync("run." + std::to_string(i), i, 7 + i, "truck0", 3, 100));
    // At level 1 an item such as e3 was refused, so it is tried again after the nine runs. The ids
    // must be new, or the ledger would repeat the old refusal.
    for (const auto item : {"e4-0", "e3", "e2"})
        Await(Ledger.PurchaseAsync(std::string("again.") + item, Load().LedgerRevision, "truck0", item, Fingerprint));
    const auto revision = Load().LedgerRevision;
    // The refused attempt has raised the travel revision from 0 to 1.
    const auto unlocked = Await(Ledger.UnlockTravelLocationAsync("go.2", 1, revision, 0, {}, "truck0"));
    ASSERT_EQ(unlocked.Outcome, TravelCommitOutcome::Applied);
    EXPECT_EQ(unlocked.Snapshot.State->GetCurrentLocationIndex("truck0"), 0);

    const auto run = Await(Ledger.CaptureTravelRunAsync("truck0", "run.away"));
    EXPECT_EQ(Await(Ledger.ApplySettlementAsync("run.away", 9, revision + 1, "truck0", 1, 50, {}, run)).Status,
        Settled::Applied);
    const auto travel = Await(Ledger.LoadTravelAsync());
    EXPECT_EQ(travel.State->GetLocationProgress("truck0", 0)->TotalVisitDays, 2);  // the arrival counts too
    // One for the refused unlock, one for the unlock and one for the run.
    EXPECT_EQ(travel.Revision, 3);
}

TEST_F(LedgerFixture, ARoundCountsForTheDayOnWhichItWasPlayed) {
    using namespace Core::Application;
    const DailyRewardSourceContext today(Day("2026-03-01"), Day("2026-03-01"));
    const DailyRewardSourceContext late(Day("2026-03-01"), Day("2026-03-02"));
    Await(Ledger.ApplySettlementAsync("run.1", 0, 0, "truck0", 3, 100, today));
    // The two days of this context differ, so the run pays its coins but leaves no receipt and no
    // progress for the task.
    Await(Ledger.ApplySettlementAsync("run.2", 1, 1, "truck0", 3, 100, late));
    Await(Ledger.ApplySettlementAsync("run.3", 2, 2, "truck0", 0, 100, today));

    const auto document = Document();
    const auto state = DailyRewardSaveCodec::Read(document).State;
    EXPECT_EQ(state->Events().Size(), 2u);
    // Of the two runs with a receipt, just run.1 counts as a win.
    EXPECT_EQ(state->GetTask(Core::Domain::DailyRewardTaskId::WinFiveRounds).Progress, 1);
    EXPECT_EQ(document.GetObjectPropertyNames({"dailyRewardSources", "receipts"}),
        (std::vector<std::string>{"run.1", "run.3"}));
    EXPECT_EQ(Await(Open(Save).LoadAsync()).CoinBalance, 300);
    const DailyRewardSourceContext tomorrow(Day("2026-03-02"), Day("2026-03-02"));
    // A repeat must match what was recorded. The same run with another day is an error and not
    // AlreadyApplied.
    EXPECT_THROW(Await(Ledger.ApplySettlementAsync("run.3", 2, 2, "truck0", 0, 100, tomorrow)),
        Platform::InvalidDataException);
}

}  // namespace Pelmora::Ledger
