/*
 * Runs reward, exchange, support and developer operations on a ledger with an in-memory save, and
 * checks statuses, balances, revisions and stored data. Most operations carry an id or a day that
 * identifies them, and many also an expected revision. Repeating a finished operation reports it
 * as done without paying again, while a new one with an old revision is refused as stale. Later
 * steps rely on the exact number of entries and saves made before them, so adding a step shifts
 * the revisions that follow. The last tests alter stored or serialized data and expect a specific
 * message for each change.
 */
#include "Pelmora.Core.Application/Accounts/CloudAdminDecisions.h"
#include "Pelmora.Ledger/Deeds/PlayerParameterValues.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using Core::Domain::DailyRewardTaskId;
using Core::Domain::DailyRewardTransitionStatus;

TEST_F(LedgerFixture, PaysEachDailyTaskOnceADay) {
    using enum DailyRewardTransitionStatus;
    const auto begun = Await(Ledger.LoadDailyRewardsAsync(Day()));
    EXPECT_EQ(begun.DayStatus, Applied);
    EXPECT_EQ(begun.Revision, 1);
    EXPECT_EQ(begun.Wallet.SaveGameRevision, 0);
    // The day has begun, but the check-in event hasn't been recorded, so there is nothing to claim
    // yet.
    EXPECT_EQ(Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn)).Status, TaskNotReady);
    EXPECT_EQ(Await(Ledger.RecordDailyRewardEventAsync(Day(), DailyCheckIn(*Day().Day))).Status, Applied);

    const auto paid = Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    EXPECT_EQ(paid.Status, Applied);
    EXPECT_EQ(paid.RewardGems, 1);
    EXPECT_EQ(paid.OperationId, "daily.claim.v1.2026-03-01.checkin");
    EXPECT_EQ(paid.Snapshot.Wallet.GemBalance, 1);
    // Save revisions start at 0: loading the day made revision 0, the check-in 1 and the claim 2.
    // The claim refused as not ready added none.
    EXPECT_EQ(paid.Snapshot.Wallet.SaveGameRevision, 2);  // the day and its gem are one save
    // Kept to prove that the repeated claim, the earlier day and the other time zone leave the
    // save exactly as it was.
    const auto text = *TextOf(*Save);
    const auto again = Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    EXPECT_EQ(again.Status, AlreadyRecorded);
    EXPECT_EQ(again.RewardGems, 0);
    EXPECT_EQ(Await(Ledger.LoadDailyRewardsAsync(Day("2026-02-28"))).DayStatus, DayRollback);
    // The time zone is fixed by the saved day, so even a later date is refused when it comes with
    // another zone.
    EXPECT_EQ(Await(Ledger.LoadDailyRewardsAsync(Day("2026-03-02", "Asia/Tokyo"))).DayStatus, TimeZoneMismatch);
    EXPECT_EQ(*TextOf(*Save), text);

    const auto tomorrow = Await(Ledger.LoadDailyRewardsAsync(Day("2026-03-02")));
    // This revision counts changes to the daily state: day begun 1, check-in 2, claim 3, next day
    // begun 4.
    EXPECT_EQ(tomorrow.Revision, 4);
    // Loading a day doesn't count as a check-in, so the new day starts with nothing to claim.
    EXPECT_FALSE(tomorrow.State->HasAvailableReward());
    EXPECT_EQ(tomorrow.Wallet.GemBalance, 1);
    auto stale = Day();
    // A blank source version is enough to reject a day, even one marked as fresh.
    stale.SourceVersion = " ";
    EXPECT_EQ(Failure([&] { return Ledger.LoadDailyRewardsAsync(stale); }),
        "Daily rewards require a fresh injected trusted day and source version.");
}

// What became of an operation whose answer was lost, when its day is over or the phone has changed its time zone.
TEST_F(LedgerFixture, TellsWhatBecameOfALostDailyOperation) {
    using enum DailyPageRecoveryOutcome;
    // The save now holds March 1 in Berlin with the check-in recorded and paid. Each case below is
    // judged against this state.
    Await(Ledger.RecordDailyRewardEventAsync(Day(), DailyCheckIn(*Day().Day)));
    Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    struct Case {
        DailyRewardDaySnapshot Original;
        // Without a task, the lost operation was the visit to the page rather than a claim.
        std::optional<DailyRewardTaskId> Claim;
        DailyPageRecoveryOutcome Expected;
    };
    const auto checkIn = DailyRewardTaskId::CheckIn, wins = DailyRewardTaskId::WinFiveRounds;
    // A lost visit gets a definite answer in each case: applied for the saved day, expired for an
    // earlier one, and not applied for a later day or another zone. A lost claim stays unresolved
    // when its day is later than the saved one or its zone differs, since the save can't settle
    // it. An unpaid claim for the saved day or an earlier one is not applied.
    const Case cases[] = {
        {Day(), std::nullopt, Applied},
        {Day(), checkIn, Applied},
        {Day(), wins, NotApplied},
        {Day("2026-02-28"), std::nullopt, ExpiredNoReward},
        {Day("2026-02-28"), wins, NotApplied},
        {Day("2026-03-02"), std::nullopt, NotApplied},
        {Day("2026-03-02"), wins, Unresolved},
        {Day("2026-03-01", "Asia/Tokyo"), std::nullopt, NotApplied},
        {Day("2026-03-01", "Asia/Tokyo"), checkIn, Unresolved},
    };
    for (const auto& [original, claim, expected] : cases)
        EXPECT_EQ(Await(Ledger.ResolveDailyPageOperationAsync(*original.Day, claim, 1)).Outcome, expected)
            << original.Day->Key << " " << original.Day->LockedTimeZoneIdentity << " " << claim.has_value();
    // The paid claim that counts as applied with 1 is unresolved with 2: day and task alone don't
    // identify it.
    EXPECT_EQ(Await(Ledger.ResolveDailyPageOperationAsync(*Day().Day, checkIn, 2)).Outcome, Unresolved);
}

TEST_F(LedgerFixture, PaysTheFirstGiftOnce) {
    using enum FirstHomeGiftCommitStatus;
    EXPECT_EQ(Await(Ledger.MarkFirstHomeGiftActuallyShownAsync()).Status, NotEligible);
    EXPECT_EQ(Await(Ledger.ClaimFirstHomeGiftAsync(0, 0)).Status, NotEligible);
    // Refused steps write nothing, so a new player still has no save at all.
    EXPECT_EQ(TextOf(*Save), nullptr);
    EXPECT_EQ(Await(Ledger.MarkGameplayEnteredAsync()).Status, Applied);
    EXPECT_EQ(Await(Ledger.MarkGameplayEnteredAsync()).Status, AlreadyApplied);
    EXPECT_EQ(Await(Ledger.MarkFirstHomeGiftActuallyShownAsync()).Snapshot.Revision, 2);
    // The first argument is the revision of the gift state, the second that of the ledger.
    // Entering gameplay and showing the gift made the gift state 2, so 1 is stale.
    EXPECT_EQ(Await(Ledger.ClaimFirstHomeGiftAsync(1, 0)).Status, StaleExpectedRevision);

    const auto claimed = Await(Ledger.ClaimFirstHomeGiftAsync(2, 0));
    EXPECT_EQ(claimed.Status, Applied);
    EXPECT_EQ(claimed.Snapshot.Wallet.CoinBalance, 800);
    // The claim itself has moved the revisions on, yet the same call is answered as already
    // applied and not as stale.
    EXPECT_EQ(Await(Ledger.ClaimFirstHomeGiftAsync(2, 0)).Status, AlreadyApplied);
    EXPECT_EQ(Await(Open(Save).LoadFirstHomeGiftAsync()).Wallet.CoinBalance, 800);
}

TEST_F(LedgerFixture, ExchangesGemsAtTheQuotedPrice) {
    const auto now = ExchangePolicy(50)->Fingerprint(), before = ExchangePolicy(20)->Fingerprint();
    Give(5, TruckWalletCurrency::Gem);
    // Asks for 6 gems when the player has 5. The ledger is at revision 1 after the gift.
    const auto refused = Await(Ledger.ExchangeGemsForCoinsAsync("swap.1", 1, 6, now));
    EXPECT_EQ(refused.Outcome, CurrencyExchangeOutcome::InsufficientFunds);
    EXPECT_EQ(refused.Snapshot.Revision, 2);  // a refusal is an entry too
    // 4 gems at 50 coins make 200 and leave 1 of the 5 gems. The expected revision is 2 because of
    // the refusal before.
    const auto done = Await(Ledger.ExchangeGemsForCoinsAsync("swap.2", 2, 4, now));
    EXPECT_EQ(done.Outcome, CurrencyExchangeOutcome::Applied);
    EXPECT_EQ(done.Snapshot.CoinBalance, 200);
    EXPECT_EQ(done.Snapshot.GemBalance, 1);
    // A known id is looked up before the revision is compared, so the outdated 0 does no harm. The
    // new id in the next check is refused for its old revision, as the ledger is at 3.
    EXPECT_EQ(Await(Ledger.ExchangeGemsForCoinsAsync("swap.2", 0, 4, now)).Status, Status::AlreadyRecorded);
    EXPECT_EQ(Await(Ledger.ExchangeGemsForCoinsAsync("swap.3", 2, 1, now)).Status, Status::StaleExpectedRevision);
    // Reusing an id with another amount is an error and not a repeat: swap.2 was stored with 4
    // gems.
    EXPECT_EQ(Failure([&] { return Ledger.ExchangeGemsForCoinsAsync("swap.2", 0, 3, now); }),
        "Exchange replay does not match its durable ledger entry.");
    // The revision is right here, so only the quote at the former price of 20 can be the reason
    // for the refusal.
    EXPECT_EQ(Failure([&] { return Ledger.ExchangeGemsForCoinsAsync("swap.3", 3, 1, before); }),
        "The exchange policy quote is stale or unknown.");

    // What was exchanged at an old price stays as it was.
    auto later = Options();
    later.CurrentExchangePolicy = ExchangePolicy(80);
    later.HistoricalExchangePolicies = {ExchangePolicy(50)};
    EXPECT_EQ(Await(Open(Save, later).LoadWalletAsync()).CoinBalance, 200);
    later.HistoricalExchangePolicies.clear();
    EXPECT_EQ(Failure([&] { return Open(Save, later).LoadWalletAsync(); }),
        "Exchange ledger policy, currency or amount is invalid.");
}

TEST_F(LedgerFixture, SupportSetsThePlayerToWhatItPromised) {
    Give(1200);
    Give(30, TruckWalletCurrency::Gem);
    // The numbers are targets and not additions: 1200 coins become 5000. Gems aren't mentioned and
    // stay at 30.
    const auto request = CloudAdminAdjustment::Parse(
        R"({"coins":5000,"truckLevels":{"truck0":1,"truck1":7}})", std::string(64, 'a'), "v1");
    Await(Ledger.ApplyAdminAdjustmentAsync(request));
    const auto after = Load();
    EXPECT_EQ(after.CoinBalance, 5000);
    EXPECT_EQ(after.GemBalance, 30);
    const auto document = Document();
    EXPECT_EQ(document.TryGetInt64({"trucks", "truck1", "progress"}, "truckLevel"), 7);
    EXPECT_FALSE(document.Find({"trucks", "truck0"}));  // it was at that level
    // The command leaves a receipt in the save, by which a second delivery is recognized. That is
    // why the save revision doesn't move below.
    EXPECT_TRUE(CloudAdminDecisions::Contains(document, request));
    Await(Ledger.ApplyAdminAdjustmentAsync(request));
    EXPECT_EQ(Load().SaveGameRevision, after.SaveGameRevision);
    // Parsing runs inside the awaited task, so the message is caught whether the parser or the
    // ledger rejects the empty command.
    EXPECT_EQ(Failure([&]() -> Platform::Task<bool> {
        co_await Ledger.ApplyAdminAdjustmentAsync(CloudAdminAdjustment::Parse("{}", std::string(64, 'a'), "v1"));
        co_return true;
    }),
        "A nonempty protected command is required.");
}

TEST_F(LedgerFixture, DevelopersSetAPlayerInOneStep) {
    Give(900);
    const auto before = Await(Ledger.LoadPlayerParameterModuleAsync());
    // Applying the values the player already has saves nothing, so set.1 can still expect save
    // revision 0.
    EXPECT_EQ(Await(Ledger.ApplyPlayerParameterModuleAsync("set.0", 0, before.Values)).Status,
        PlayerParameterCommitStatus::NoChange);
    // Bits of the masks stand for indexes: 3 means truck0 and truck1, and 2 means location 1. The
    // item list is unsorted and has a duplicate on purpose; it is read back as d0, e0-0.
    const PlayerParameterValues values({.CoinBalance = 100,
        .GemBalance = 7,
        .OwnedTrucksMask = 3,
        .UnlockedLocationsMask = 2,
        .TruckLevels = {9, 4, 1},
        .PurchasedItems = {PlayerParameterFields::Items{{"e0-0", "d0", "e0-0"}, Fingerprint}}});
    const auto set = Await(Ledger.ApplyPlayerParameterModuleAsync("set.1", 0, values));
    EXPECT_EQ(set.Status, PlayerParameterCommitStatus::Applied);
    EXPECT_TRUE(values.Matches(set.Snapshot.Values));
    // The save is at revision 1 by now. The known id set.1 is still accepted with 0, while the new
    // id set.2 is stale.
    EXPECT_EQ(Await(Ledger.ApplyPlayerParameterModuleAsync("set.1", 0, values)).Status,
        PlayerParameterCommitStatus::AlreadyApplied);
    EXPECT_EQ(Await(Ledger.ApplyPlayerParameterModuleAsync("set.2", 0, values)).Status,
        PlayerParameterCommitStatus::StaleExpectedRevision);

    const auto now = Await(Open(Save).LoadAsync());
    EXPECT_EQ(now.CoinBalance, 100);
    EXPECT_EQ(now.OwnedTruckIds, (std::vector<std::string>{"truck0", "truck1"}));
    EXPECT_EQ(now.PurchasedItemIds(), (std::vector<std::string>{"d0", "e0-0"}));
    EXPECT_TRUE(Await(Ledger.LoadTravelAsync()).State->IsLocationUnlocked(1));
    auto locked = static_cast<PlayerParameterFields>(values);
    // Mask 3 doesn't include truck2, so its level has to stay at 1.
    locked.TruckLevels[2] = 5;
    EXPECT_EQ(
        Failure([&] { return Ledger.ApplyPlayerParameterModuleAsync("set.3", 1, PlayerParameterValues(locked)); }),
        "Unlock truck2 before changing its level.");

    // 100 - 101 would be -1. The 2 is the ledger revision, made up of the gift and set.1, whereas
    // the developer request above expects a save revision.
    EXPECT_EQ(Failure([&] { return Ledger.AdjustDebugBalanceAsync("debug.1", 2, TruckWalletCurrency::Coin, -101); }),
        "Debug balance cannot become negative.");
    // Neither failure is recorded, so the id debug.1 and revision 2 are still free for the call
    // that succeeds below.
    EXPECT_EQ(Failure([&] { return Ledger.SetDebugPurchasedItemsAsync("debug.1", 2, "truck0", {"e0-1"}, Fingerprint); }),
        "Debug ownership is missing prerequisite e0-0 for e0-1.");
    // The list replaces what the truck owned: d0 and e0-0 are gone, and only d1 is left.
    EXPECT_EQ(Await(Ledger.SetDebugPurchasedItemsAsync("debug.1", 2, "truck0", {"d1"}, Fingerprint)).Snapshot.PurchasedItemIds(),
        std::vector<std::string>{"d1"});
}

// Whoever changes a reward in the file is found out by the next load.
TEST_F(LedgerFixture, AChangedRewardIsNoticed) {
    Await(Ledger.RecordDailyRewardEventAsync(Day(), DailyCheckIn(*Day().Day)));
    Await(Ledger.ClaimDailyRewardAsync(Day(), DailyRewardTaskId::CheckIn));
    Await(Ledger.MarkGameplayEnteredAsync());
    // The gift state is at 1 after entering gameplay, and the ledger is at 1 after the daily
    // claim. The gift can be claimed without having been marked as shown.
    Await(Ledger.ClaimFirstHomeGiftAsync(1, 1));
    // Spends the one gem from the daily claim and adds 50 coins. The ledger is at 2 after the
    // gift.
    Await(Ledger.ExchangeGemsForCoinsAsync("swap.1", 2, 1, ExchangePolicy(50)->Fingerprint()));
    const auto request = CloudAdminAdjustment::Parse(R"({"diamonds":9})", std::string(64, 'a'), "v1");
    Await(Ledger.ApplyAdminAdjustmentAsync(request));
    // The daily claim, the gift, the exchange and the support command are the four entries before
    // this one.
    Await(Ledger.SetDebugPurchasedItemsAsync("debug.1", 4, "truck0", {"d0"}, Fingerprint));
    const auto now = Await(Ledger.LoadPlayerParameterModuleAsync());
    // Starts from the current values, so the request changes the gems from 9 to 0 and leaves the
    // rest alone.
    auto fields = static_cast<PlayerParameterFields>(now.Values);
    fields.GemBalance = 0;
    Await(Ledger.ApplyPlayerParameterModuleAsync("set.1", now.SaveGameRevision, PlayerParameterValues(fields)));

    // Each row pairs one edit with the message it must cause. The edits contradict the history
    // built above: the exchange gave 50 coins and not 60, support added 9 gems and not 10, and
    // entry 1 is the daily claim, not the gift. Some keep the meaning and break only the form,
    // such as the space added to the support receipt. Others remove one half of a pair that is
    // saved together.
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
            [&](auto& d) { Entry(d, "debug.1").Set("amount", std::int64_t{1} << 30); }},
        {"Shop ledger references an unknown catalog fingerprint.",
            [&](auto& d) { Entry(d, "debug.1").Set("catalogFingerprint", "old"); }},
        {"Debug ownership entry fields are inconsistent.", [&](auto& d) { Entry(d, "debug.1").Set("amount", -1); }},
        {"Editor player parameter receipt differs from its full request or economic history.",
            [&](auto& d) { Entry(d, "set.1").Set("amount", 3); }},
        {"Travel debug ownership differs from the complete Editor parameter request.",
            [&](auto& d) {
                // The travel journal is JSON kept inside a string, so it is edited as text. The 7
                // characters from Mask to 0 are swapped for others of the same length, which keeps
                // it readable JSON with one wrong mask.
                auto journal = *d.TryGetString({"travel"}, "operationsJson");
                journal.replace(journal.find("Mask\":0"), 7, "Mask\":1");
                d.SetString({"travel"}, "operationsJson", journal);
            }},
        {"Editor player parameters have no atomic Travel debug ownership receipt.",
            [](auto& d) { d.RemoveRoot("travel"); }},
    };
    ExpectNoticed(cases);
    // 800 coins from the gift and 50 from the exchange; the support and developer commands left
    // the coins alone.
    EXPECT_EQ(Load().CoinBalance, 850);
}

TEST(PlayerParameterValuesTests, OnlyTheExactRequestIsReadBack) {
    // Only truck1 has an item list. In the JSON, its items come out sorted, and the other trucks
    // have no item keys at all.
    const PlayerParameterValues values(
        {.PurchasedItems = {std::nullopt, PlayerParameterFields::Items{{"b", "a"}, std::string(64, '0')}}});
    const auto json = values.ToCanonicalJson();
    EXPECT_EQ(json,
        R"({"coinBalance":0,"gemBalance":0,"ownedTrucksMask":1,"schemaVersion":1,"truck0Level":1,)"
        R"("truck1CatalogFingerprint":")" +
            std::string(64, '0') +
            R"(","truck1Level":1,"truck1PurchasedItemsJson":"[\"a\",\"b\"]","truck2Level":1,"unlockedLocationsMask":0})");
    // Parsing and writing again must give the same text, character for character.
    EXPECT_EQ(PlayerParameterValues::Parse(json).ToCanonicalJson(), json);

    // Each row replaces one part of the valid text. The first only adds a space inside the item
    // list, which means the same but isn't the canonical form. The last sets the truck mask to 2,
    // which leaves out truck0.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {R"(\"a\",)", R"(\"a\", )", "Player parameters must use their exact canonical representation."},
        {R"("[\"a\",\"b\"]")", R"("[")", "Editor purchased IDs must be a valid array."},
        {R"(\"b\")", "1", "Editor purchased IDs must be a string array."},
        {R"("truck1CatalogFingerprint")", R"("other")", "The Editor player parameter request is invalid."},
        {R"("ownedTrucksMask":1)", R"("ownedTrucksMask":2)", "The Editor player parameter request is invalid."},
    };
    for (const auto& [part, by, message] : cases) {
        auto changed = json;
        changed.replace(changed.find(part), std::string_view(part).size(), by);
        try {
            PlayerParameterValues::Parse(changed);
            // Reached only if the changed text was accepted. An exception of another type isn't
            // caught here and fails the test too.
            ADD_FAILURE() << changed;
        } catch (const Platform::InvalidDataException& failure) {
            EXPECT_STREQ(failure.what(), message);
        }
    }
}

}  // namespace Pelmora::Ledger
