/*
 * Checks that credits and purchases happen once for each operation id and that a refused purchase
 * is recorded with its reason. Refused purchases take no coins but still add a ledger entry, so
 * the ledger revision grows with each new id. A repeated id gets the recorded answer, provided
 * that the rest of the request is the same.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

TEST_F(LedgerFixture, CreditGivesCoinsOnceAndPurchaseTakesThemForAnItem) {
    const auto fresh = Load();
    EXPECT_EQ(fresh.SaveGameRevision, -1);
    EXPECT_EQ(fresh.OwnedTruckIds, std::vector<std::string>{"truck0"});

    // The same call runs twice with expected revision 0. The second finds the id and pays nothing,
    // so the balance stays at 500.
    for (const auto status : {Status::Applied, Status::AlreadyApplied})
        EXPECT_EQ(Await(Ledger.CreditAsync("gift", 0, TruckWalletCurrency::Coin, 500, "test-gift")).Status, status);
    const auto bought = Await(Ledger.PurchaseAsync("buy.1", 1, "truck0", "e0-0", Fingerprint));
    EXPECT_EQ(bought.Status, Status::Applied);
    EXPECT_EQ(bought.Outcome, Outcome::Applied);
    EXPECT_EQ(bought.Snapshot.CoinBalance, 200);
    // Save revisions start at 0, so the credit is save 0 and the purchase is save 1. The item
    // costs 300 of the 500 coins.
    EXPECT_EQ(bought.Snapshot.SaveGameRevision, 1);
    EXPECT_EQ(bought.Snapshot.PurchasedItemIdsForTruck("truck0"), std::vector<std::string>{"e0-0"});
    EXPECT_EQ(Await(Open(Save).LoadAsync()).CoinBalance, 200);
}

TEST_F(LedgerFixture, RecordsWhyAPurchaseWasRefused) {
    Give(1000);
    struct Case {
        const char* Item;
        Outcome Expected;
    };
    // The truck has level 1, and e0-1 must be bought before e0-2.
    const Case cases[] = {{"e0-0", Outcome::Applied}, {"e0-0", Outcome::AlreadyPurchased},
        {"e0-2", Outcome::PrerequisiteMissing}, {"e0-1", Outcome::LockedByLevel}, {"e3", Outcome::LockedByLevel},
        {"d0", Outcome::Applied}, {"d1", Outcome::LockedByLevel}};
    // Starts at 1 because of the gift. The seven cases raise it to 8, one each, whatever their
    // outcome.
    std::int64_t revision = 1;
    for (const auto& [item, expected] : cases) {
        const auto id = "buy." + std::to_string(revision);
        const auto first = Await(Ledger.PurchaseAsync(id, revision, "truck0", item, Fingerprint));
        EXPECT_EQ(first.Outcome, expected) << item;
        EXPECT_EQ(first.Snapshot.LedgerRevision, ++revision);
        // A repeated operation id returns the recorded outcome and writes nothing.
        const auto again = Await(Ledger.PurchaseAsync(id, 0, "truck0", item, Fingerprint));
        EXPECT_EQ(again.Status, Status::AlreadyApplied);
        EXPECT_EQ(again.Outcome, expected);
        EXPECT_EQ(again.Snapshot.SaveGameRevision, first.Snapshot.SaveGameRevision);
    }
    // Only two of the seven purchases cost coins: 300 for e0-0 and 380 for d0.
    EXPECT_EQ(Load().CoinBalance, 1000 - 300 - 380);
    // The id buy.1 was used for e0-0, so the item differs. The id gift.0 below belongs to an entry
    // that does not fit a purchase at all.
    EXPECT_EQ(Failure([&] { return Ledger.PurchaseAsync("buy.1", 9, "truck0", "d0", Fingerprint); }),
        "Truck shop purchase replay does not match its durable ledger item.");
    EXPECT_EQ(Failure([&] { return Ledger.PurchaseAsync("gift.0", 9, "truck0", "d0", Fingerprint); }),
        "Truck shop purchase replay does not match its durable ledger entry.");
    EXPECT_EQ(Failure([&] { return Ledger.PurchaseAsync("buy.9", 9, "truck0", "d0", "old"); }),
        "The purchase catalog fingerprint is stale or unknown.");
}

}  // namespace Pelmora::Ledger
