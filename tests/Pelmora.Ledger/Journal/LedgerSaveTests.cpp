/*
 * Shows when the ledger refuses a save and that its refusals leave the stored text as it was. The
 * first two tests build a valid save, list edits with the exact message that each must raise, and
 * hand them to ExpectRefused; then they load the original again. The ledger replays its entries,
 * so an edit is noticed when it disagrees with another part, such as a balance, a receipt or the
 * catalog. The other tests cover entries of old games, ids that clash, a file that isn't valid
 * JSON, and a long history.
 */
#include "Pelmora.Core.Application/Cloud/CloudAdminDecisions.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Ledger/Support/LongCareer.h"
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using Core::Domain::DailyRewardTaskId;

// The ledger must notice each change to the save file, although its cache still has the original.
TEST_F(LedgerFixture, RefusesASaveWithEditedPurchasesOrRuns) {
    Give(1000);                                                              // operation id gift.0
    Await(Ledger.PurchaseAsync("buy.1", 1, "truck0", "e0-0", Fingerprint));  // costs 300 coins
    // The refusal becomes an entry as well, which is why the run below is settled at revision 3.
    Await(Ledger.PurchaseAsync("buy.2", 2, "truck0", "e0-2", Fingerprint));  // refused: another item is missing
    const auto run = Await(Ledger.CaptureTravelRunAsync("truck0", "run.1"));
    // The run carries a day and a travel context so that the save gets the daily and travel
    // receipts that the cases below edit or remove.
    const DailyRewardSourceContext today(Day(), Day());
    Await(Ledger.ApplySettlementAsync("run.1", 0, 3, "truck0", 2, 341, today, run));

    // The entries have the sequences 1 to 4: gift.0, buy.1, buy.2 and run.1. So revision 3 is one
    // short of the entry count, sequence 2 for buy.2 is already taken by buy.1, and sourceSequence
    // 3 belongs to buy.2 instead of run.1. The coins are 1,000 - 300 + 341 = 1,041, so 1,042 is
    // off by one. The truck level 2^31 is one more than a signed 32-bit integer can hold.
    const Tampering cases[] = {
        {"Economy ledger must be an exact versioned object.", [](auto& d) { d.SetInt64({"economy"}, "more", 1); }},
        {"Economy ledger fields are missing or invalid.", [](auto& d) { d.SetInt64({"economy"}, "schemaVersion", 2); }},
        {"Economy ledger contains an invalid operation ID.",
            [](auto& d) { d.Set({"economy", "entries"}, "Run-1", JsonValue::Object()); }},
        {"Economy ledger entry is missing fields: buy.1", [](auto& d) { Entry(d, "buy.1").Set("more", 1); }},
        {"Economy ledger entry is missing fields: buy.1",
            [](auto& d) { Entry(d, "buy.1").Set("truckLevel", std::int64_t{1} << 31); }},
        {"Unknown economy ledger outcome.", [](auto& d) { Entry(d, "buy.1").Set("outcome", "not-evaluated"); }},
        {"Unknown economy ledger operation kind.", [](auto& d) { Entry(d, "buy.1").Set("kind", "Credit"); }},
        {"Economy revision must equal the durable ledger entry count.",
            [](auto& d) { d.SetInt64({"economy"}, "revision", 3); }},
        {"Economy ledger sequences must be contiguous and unique.",
            [](auto& d) { Entry(d, "buy.2").Set("sequence", 2); }},
        {"Credit references an unknown truck.", [](auto& d) { Entry(d, "run.1").Set("truckId", "truck9"); }},
        {"Credit deltas do not match their currency and amount.",
            [](auto& d) { Entry(d, "gift.0").Set("coinDelta", 900); }},
        {"Shop purchase price or currency does not match the pinned catalog.",
            [](auto& d) { Entry(d, "buy.1").Set("amount", 299); }},
        {"Shop ledger references an unknown catalog fingerprint.",
            [](auto& d) { Entry(d, "buy.1").Set("catalogFingerprint", "old"); }},
        {"Shop purchase outcome does not match replayed history.",
            [](auto& d) { Entry(d, "buy.2").Set("outcome", "applied"); }},
        {"Stored balances do not match the replayed economy ledger.",
            [](auto& d) { d.SetInt64({"economy"}, "coinBalance", 1042); }},
        {"Daily source receipts exist without their daily state.", [](auto& d) { d.RemoveRoot("dailyRewards"); }},
        {"Daily progress is missing its original source receipt.", [](auto& d) { d.RemoveRoot("dailyRewardSources"); }},
        {"Daily source receipt does not match its immutable economy source.",
            [](auto& d) { d.SetInt64({"dailyRewardSources", "receipts", "run.1"}, "sourceSequence", 3); }},
        {"Opted-in settlement is missing its atomic advertising receipt.",
            [](auto& d) { d.RemoveRoot("interstitialPolicy"); }},
        {"A Travel-marked settlement is missing its atomic completed-round receipt.",
            [](auto& d) { d.RemoveRoot("travel"); }},
    };
    ExpectRefused(cases);
    EXPECT_EQ(Load().CoinBalance, 1041);
}

TEST_F(LedgerFixture, RefusesASaveWithEditedRewards) {
    Await(Ledger.RecordDailyRewardEventAsync(Day(), DailyCheckIn(*Day().Day)));
    Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    Await(Ledger.MarkGameplayEnteredAsync());
    // The gift is at revision 1 after MarkGameplayEnteredAsync, and the ledger is at 1 after the
    // paid claim. The check-in event adds no economy entry, so the exchange follows at revision 2.
    Await(Ledger.ClaimFirstHomeGiftAsync(1, 1));
    Await(Ledger.ExchangeGemsForCoinsAsync("swap.1", 2, 1, ExchangePolicy(50).Fingerprint()));
    const auto request = CloudAdminAdjustment::Parse(R"({"diamonds":9})", std::string(64, 'a'), "v1");
    Await(Ledger.ApplyAdminAdjustmentAsync(request));
    OwnAll(*Options().Trucks[0].Catalog, "debug.1");
    const auto now = Await(Ledger.LoadPlayerParameterModuleAsync());
    // The whole set of values is written back, so it starts from the current ones and changes the
    // gems alone.
    auto fields = static_cast<PlayerParameterFields>(now.Values);
    fields.GemBalance = 0;
    Await(Ledger.ApplyPlayerParameterModuleAsync("set.1", now.SaveGameRevision, PlayerParameterValues(fields)));

    // Two edits of the same amount fail differently: 2^62 refers to an item that the catalog
    // doesn't have, while -1 already makes the entry's own fields inconsistent.
    const Tampering cases[] = {
        {"First-home gift must be an exact supported versioned object.",
            [](auto& d) { d.SetInt64({"firstHomeGift"}, "claimed", 2); }},
        {"First-home gift state is invalid.", [](auto& d) { d.SetInt64({"firstHomeGift"}, "claimed", 0); }},
        {"First-home gift receipt differs from its unique durable reward credit.",
            [](auto& d) { d.SetInt64({"firstHomeGift"}, "creditSequence", 1); }},
        {"A first-home gift credit is missing its atomic claimed receipt.",
            [](auto& d) { d.RemoveRoot("firstHomeGift"); }},
        {"Exchange deltas or outcome do not match replayed history.",
            [&](auto& d) { Entry(d, "swap.1").Set("coinDelta", 60); }},
        {"Admin adjustment differs from its target values and ledger history.",
            [&](auto& d) { Entry(d, request.OperationId()).Set("gemDelta", 10); }},
        {"Admin receipt must be a canonical nonempty command.",
            [&](auto& d) { Entry(d, request.OperationId()).Set("adminAdjustmentJson", request.ReceiptJson() + " "); }},
        {"Debug ownership snapshot references items outside the pinned catalog.",
            [&](auto& d) { Entry(d, "debug.1").Set("amount", std::int64_t{1} << 62); }},
        {"Shop ledger references an unknown catalog fingerprint.",
            [&](auto& d) { Entry(d, "debug.1").Set("catalogFingerprint", "old"); }},
        {"Debug ownership entry fields are inconsistent.", [&](auto& d) { Entry(d, "debug.1").Set("amount", -1); }},
        {"Editor player parameter receipt differs from its full request or economic history.",
            [&](auto& d) { Entry(d, "set.1").Set("amount", 3); }},
        {"Travel debug ownership differs from the complete Editor parameter request.",
            [&](auto& d) {
                // The travel journal is JSON inside a text field, so this edit works on
                // characters. The pattern has 7 of them, as has its replacement. If it weren't
                // found, replace would throw out_of_range, so the case can't pass without an edit.
                auto journal = *d.TryGetString({"travel"}, "operationsJson");
                journal.replace(journal.find("Mask\":0"), 7, "Mask\":1");
                d.SetString({"travel"}, "operationsJson", journal);
            }},
        {"Editor player parameters have no atomic Travel debug ownership receipt.",
            [](auto& d) { d.RemoveRoot("travel"); }},
    };
    ExpectRefused(cases);
    EXPECT_EQ(Load().CoinBalance, 850);
}

// Old saves contain ledger entries with reasons that the game no longer writes. Such saves must still load.
TEST_F(LedgerFixture, AcceptsEntriesOfOlderGameVersions) {
    // Gives exactly the price of truck2, so the unlock brings the balance to 0 and the 40 coins
    // that follow are all that is left.
    Give(Options().Trucks[2].Registration.UnlockPrice().Amount);  // operation id gift.0
    Await(Ledger.UnlockTruckAsync("unlock", 1, "truck2"));
    Give(40);  // operation id gift.2
    auto save = Document();
    // The edits change labels and a truck id but no amounts, so the replay must still arrive at
    // the stored balances.
    Entry(save, "gift.0").Set("kind", "debug-adjustment");
    Entry(save, "gift.0").Set("reason", "debug-wallet-adjustment");
    Entry(save, "gift.2").Set("truckId", "truck2");
    Entry(save, "gift.2").Set("reason", "rewarded-match");
    Overwrite(save);
    EXPECT_EQ(Load().CoinBalance, 40);
    OwnAll(*Options().Trucks[0].Catalog, "debug.1");
    EXPECT_EQ(Load().StarRating(Options().Trucks[0].Registration), 5);
}

// A visit has already used the operation id "go.1". If a credit used the same id, the save could not be loaded.
TEST_F(LedgerFixture, NeverWritesASaveThatItCannotLoad) {
    // A visit goes into the travel journal and adds no economy entry: the credits below still
    // expect ledger revision 0.
    Await(Ledger.VisitTravelLocationAsync("go.1", 0, "truck0", 0));
    const auto text = *TextOf(*Save);
    EXPECT_EQ(Failure([&] { return Ledger.CreditAsync("go.1", 0, TruckWalletCurrency::Coin, 5, "test"); }),
        "A non-economic Travel visit reuses an economy identity.");
    // The prefix of the id is enough to make this a daily credit, and there is no daily state to
    // back it.
    EXPECT_EQ(Failure([&] { return Ledger.CreditAsync("daily.claim.v1.x", 0, TruckWalletCurrency::Gem, 1, "test"); }),
        "Daily credit exists without daily reward state.");
    EXPECT_EQ(*TextOf(*Save), text);
    // The ledger must go on working, so neither refused credit may linger in its cache.
    Give(5);
}

TEST_F(LedgerFixture, DoesNotOverwriteADamagedSave) {
    const auto store = std::make_shared<Store>(std::make_shared<const std::string>("{"));
    auto damaged = Open(store);
    const std::string refusal =
        "Shop ledger cannot load from SaveGame status Corrupt: primary-invalid-json;backup-missing";
    EXPECT_EQ(Failure([&] { return damaged.LoadAsync(); }), refusal);
    // Writing must refuse just as reading does. A credit that took this file for a new game would
    // replace what is left of it.
    EXPECT_EQ(
        Failure([&] { return damaged.CreditAsync("gift", 0, TruckWalletCurrency::Coin, 100, "test-gift"); }), refusal);
    EXPECT_EQ(*TextOf(*store), "{");
}

TEST_F(LedgerFixture, LoadsAndContinuesASaveWithAYearOfRuns) {
    // A multiple of 50, so that the integer division below is exact: 73 cycles of 11,225 coins
    // make 819,425.
    constexpr int Rounds = 3650;
    const auto career = MakeLongCareer(Rounds, InstallId);
    Save = std::make_shared<Store>(career->FileText());
    Ledger = Open(Save);
    const auto before = Load();
    EXPECT_EQ(before.LedgerRevision, Rounds);
    // The runs earn 200, 201, 202 ... 249 coins, then 200 again.
    EXPECT_EQ(before.CoinBalance, Rounds / 50 * (50 * 200 + 49 * 50 / 2));

    // Each run made one ledger entry and one step of progress, so both expected revisions equal
    // Rounds.
    EXPECT_EQ(Await(Ledger.ApplySettlementAsync("run.next", Rounds, Rounds, "truck0", 1, 100)).Status, Status::Applied);
    // Opens the saved text in a new ledger, so the sum comes from the file and not from the cache.
    EXPECT_EQ(Await(Open(std::make_shared<Store>(TextOf(*Save))).LoadAsync()).CoinBalance, before.CoinBalance + 100);
}

}  // namespace Pelmora::Ledger
