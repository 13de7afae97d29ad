/*
 * Compares a ledger that keeps its cache with one opened anew from the same save, over 300 random
 * operations for each of two seeds. RandomPlayer looks at the live ledger and builds an Operation
 * whose random choices are already fixed, and the test runs it on both ledgers. Answering turns
 * the result or the error into text through the Write overloads, so one string comparison covers
 * all that they print. Settle also reads its next progress revision back from that text, so the
 * format is more than a printout.
 */
#include <functional>
#include <random>
#include <set>
#include <sstream>

#include "Pelmora.Core.Application/Cloud/CloudAdminAdjustment.h"
#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using namespace Core::Domain;

namespace {

template <class E>
int Number(E member) {
    return static_cast<int>(member);
}

void Write(std::ostream& text, const WalletSnapshot& wallet) {
    text << wallet.Revision << " " << wallet.CoinBalance << "c " << wallet.GemBalance << "g @"
         << wallet.SaveGameRevision;
}

// The overloads build on each other: a result writes its snapshot, and a snapshot its wallet. A
// difference in a field that is left out here doesn't show in the answer.
void Write(std::ostream& text, const LedgerSnapshot& snapshot) {
    Write(text, snapshot.Wallet());
    for (const auto& truckId : snapshot.OwnedTruckIds) text << " " << truckId;
    for (const auto& [truckId, itemIds] : snapshot.PurchasedItemIdsByTruck) {
        text << " " << truckId << ":";
        for (const auto& itemId : itemIds) text << itemId << ",";
    }
}

void Write(std::ostream& text, const LedgerCommitResult& result) {
    text << Number(result.Status) << Number(result.Outcome) << " ";
    Write(text, result.Snapshot);
}

void Write(std::ostream& text, const SettlementCommitResult& result) {
    const auto& progress = result.Progress;
    // Settle depends on this layout. It looks for "0 level" at the start and takes the number
    // after the first " r", so nothing written before the progress revision may contain " r".
    text << Number(result.Status) << " level " << progress.State.TruckLevel << "." << progress.State.AttemptIndex
         << " r" << progress.ProgressRevision << " " << progress.LastSettlementOperationId << " @"
         << progress.SaveGameRevision << " ";
    Write(text, result.Ledger);
}

void Write(std::ostream& text, const TravelLedgerResult& result) {
    // The -1 stands for a truck without a current location, so that it can't be confused with
    // location 0.
    text << Number(result.Status) << Number(result.Outcome) << " t" << result.Snapshot.Revision << " at "
         << result.Snapshot.State->GetCurrentLocationIndex("truck0").value_or(-1) << " ";
    Write(text, result.Snapshot.Wallet);
}

void Write(std::ostream& text, const InterstitialLedgerResult& result) {
    text << Number(result.Status) << " i" << result.Record.Revision() << " " << result.Record.State()->PendingRounds();
}

void Write(std::ostream& text, const DailyRewardLedgerSnapshot& daily) {
    text << daily.State->Day().Key << " r" << daily.Revision << " " << Number(daily.DayStatus);
    for (const auto& task : daily.State->Tasks()) text << " " << task.Progress << Number(task.Status);
    text << " ";
    Write(text, daily.Wallet);
}

void Write(std::ostream& text, const DailyRewardLedgerResult& result) {
    text << Number(result.Status) << "+" << result.RewardGems << " " << result.OperationId << " ";
    Write(text, result.Snapshot);
}

void Write(std::ostream& text, const DailyPageRecoveryResult& result) {
    text << "found" << Number(result.Outcome) << " ";
    if (result.Snapshot) Write(text, *result.Snapshot);
}

void Write(std::ostream& text, const FirstHomeGiftCommitResult& result) {
    const auto& state = result.Snapshot.State;
    text << "gift" << Number(result.Status) << " " << state.GameplayEntered << state.ActuallyShown << state.Claimed
         << " r" << result.Snapshot.Revision << " ";
    Write(text, result.Snapshot.Wallet);
}

void Write(std::ostream& text, const CurrencyExchangeCommitResult& result) {
    text << "exchange" << Number(result.Status) << Number(result.Outcome) << " ";
    Write(text, result.Snapshot);
}

void Write(std::ostream& text, const PlayerParameterCommitResult& result) {
    text << "parameters" << Number(result.Status) << " " << result.Snapshot.Values.ToCanonicalJson() << " "
         << result.Snapshot.LedgerRevision << " @" << result.Snapshot.SaveGameRevision;
}

// One call of the ledger, valid or not. Returns the complete result, or the error, as text.
using Operation = std::function<std::string(EconomyLedger&)>;

// A result type needs its Write overload above this template. Ordinary name lookup for the call
// sees only what is declared before it, and the argument-dependent lookup that comes later doesn't
// look into an unnamed namespace.
template <class Ask>
Operation Answering(Ask ask) {
    return [ask](EconomyLedger& ledger) -> std::string {
        try {
            std::ostringstream text;
            Write(text, Await(ask(ledger)));
            return text.str();
        } catch (const Platform::Exception&) {
            // The error text is compared like a result, so both ledgers must refuse with the same
            // words. Exceptions of other types escape and fail the test.
            return Platform::Describe(std::current_exception());
        }
    };
}

// Chooses random operations for the ledger.
class RandomPlayer {
public:
    explicit RandomPlayer(std::uint32_t seed) : random(seed) {}

    // Draws everything random now and stores it by value in the returned function. A draw inside
    // that function would happen once for each ledger and give the two of them different
    // arguments. The revisions come from the live ledger, so an operation fits its state unless a
    // draw makes them outdated.
    Operation Next(EconomyLedger& ledger) {
        const auto now = Await(ledger.LoadAsync());
        const auto travel = Await(ledger.LoadTravelAsync());
        // Sometimes uses an outdated revision or a repeated operation id.
        const auto revision = std::max<std::int64_t>(0, now.LedgerRevision - (Chance(12) ? 1 : 0));
        const auto travelRevision = std::max<std::int64_t>(0, travel.Revision - (Chance(12) ? 1 : 0));
        // The check for an empty list keeps Below from dividing by zero in the first step. New ids
        // count up from op.0, and an operation that doesn't use its id still takes one.
        const bool repeatsId = Chance(8) && !ids.empty();
        const auto id = repeatsId ? ids[Below(ids.size())] : ids.emplace_back("op." + std::to_string(ids.size()));
        const std::string truck = "truck" + std::to_string(Below(3));
        // Four of the seventeen numbers, 13 to 16, fall to the default, so runs are the most
        // frequent operation.
        switch (Below(17)) {
            case 0:
                return Answering(
                    [=](auto& l) { return l.CreditAsync(id, revision, TruckWalletCurrency::Gem, 7, "found"); });
            case 1:
            case 2: return Answering([=](auto& l) { return l.UnlockTruckAsync(id, revision, truck); });
            case 3:
            case 4: {
                // The last character is enough because the trucks are numbered 0 to 2.
                const auto& catalog = *LedgerFixture::Options().Trucks[truck.back() - '0'].Catalog;
                const auto item = catalog.ItemIds()[Below(catalog.ItemIds().size())];
                return Answering([=, day = Day(), table = catalog.Fingerprint()](
                                     auto& l) { return l.PurchaseAsync(id, revision, truck, item, table, day); });
            }
            case 5: {
                const auto location = static_cast<std::int32_t>(Below(2));
                const auto visitor = Chance(2) ? truck : "";
                return Answering([=](auto& l) {
                    return l.UnlockTravelLocationAsync(id, travelRevision, revision, location, visitor);
                });
            }
            case 6: {
                const auto location = static_cast<std::int32_t>(Below(2));
                return Answering(
                    [=](auto& l) { return l.VisitTravelLocationAsync(id, travelRevision, truck, location); });
            }
            case 7: return Advertise(ledger, revision);
            case 8:
            case 9: return DoDailyTask();
            case 10: return TakeGift(ledger, revision);
            case 11: {
                const auto gems = static_cast<std::int64_t>(1 + Below(12));
                const auto policy = LedgerFixture::ExchangePolicy(Chance(8) ? 20 : 50).Fingerprint();
                return Answering([=](auto& l) { return l.ExchangeGemsForCoinsAsync(id, revision, gems, policy); });
            }
            case 12: return UseTools(ledger, id);
            default: return Settle(ledger, truck, id, revision);
        }
    }

private:
    // Captures the run on the live ledger while the operation is being built, so both ledgers
    // later settle with the same context. After a refusal, and in one call of four, run stays
    // empty.
    Operation Settle(EconomyLedger& ledger, const std::string& truck, const std::string& id, std::int64_t revision) {
        const auto stars = static_cast<std::int32_t>(Below(4));
        std::optional<TravelRunContext> run;
        try {
            if (!Chance(4)) run = Await(ledger.CaptureTravelRunAsync(truck, id));
        } catch (const Platform::Exception&) {  // the id is already used or the truck is locked
        }
        const auto progress = progressRevisions[truck];
        // Kept even if the settlement is refused later, so Advertise may also name a round that
        // the ledger didn't accept.
        lastRound = id;
        lastTruck = truck;
        const auto coins = static_cast<std::int64_t>(Below(4000));
        const auto settle = Answering([=, day = Day()](auto& l) {
            return l.ApplySettlementAsync(id, progress, revision, truck, stars, coins, day, run);
        });
        // Holds a pointer to this player, so the operation must not outlive it.
        return [this, settle, truck](EconomyLedger& l) {
            const auto answer = settle(l);
            // For "0 level 3.1 r12 op.7 @9" the revision is 12, as stoll stops at the space.
            // Another status or an error text leaves the old revision in place.
            const bool wasSaved = answer.starts_with("0 level");
            // Reads the revision from the answer. This function runs once for each of two ledgers, so adding 1 here
            // would count the run twice.
            if (wasSaved) progressRevisions[truck] = std::stoll(answer.substr(answer.find(" r") + 2));
            return answer;
        };
    }

    // While a decision is outstanding, abandons it or reports it as shown. Otherwise reserves a
    // new one or asks for the reward of the last round. The number goes up here and not in the
    // operation, so both ledgers get the same ids.
    Operation Advertise(EconomyLedger& ledger, std::int64_t revision) {
        const auto journal = Await(ledger.LoadInterstitialAsync());
        const auto number = std::to_string(++decisions);
        if (const auto& open = journal.State()->Outstanding()) {
            if (Chance(2)) return Answering([](auto& l) { return l.AbandonInterruptedInterstitialAsync(); });
            // Copies the id, because the journal that open refers to ends with this function.
            return Answering([=, id = open->DecisionId](auto& l) {
                return l.ResolveInterstitialAsync({"proof." + number, id, InterstitialOutcome::Shown});
            });
        }
        // Without a last round there is nothing that a reward proof could name, so a reservation
        // for the made-up round "none" is all that remains.
        if (lastRound.empty() || Chance(2))
            return Answering([=, round = lastRound.empty() ? "none" : lastRound](
                                 auto& l) { return l.ReserveInterstitialAsync("decision." + number, round, true); });
        const VerifiedPostGameRewardProof proof("watched." + number, lastRound, lastTruck, "test");
        return Answering(
            [=, day = Day()](auto& l) { return l.CreditVerifiedPostGameRewardAsync(revision, proof, day); });
    }

    Operation DoDailyTask() {
        // The fixed date lies before the player's first day, 2026-02-10, so once a day has been
        // saved it tests how the ledger answers a day that goes back.
        const auto day = Chance(10) ? LedgerFixture::Day("2026-02-09") : Today();
        const auto task = static_cast<DailyRewardTaskId>(Below(DailyRewardTaskCount));
        switch (Below(5)) {
            case 0: return Answering([=](auto& l) { return l.LoadDailyRewardsAsync(day); });
            case 1:
                return Answering([=](auto& l) { return l.RecordDailyRewardEventAsync(day, DailyCheckIn(*day.Day)); });
            case 2: return Answering([=](auto& l) { return l.ResolveDailyPageOperationAsync(*day.Day, task, 0); });
            default: return Answering([=](auto& l) { return l.ClaimDailyRewardAsync(day, task); });
        }
    }

    Operation TakeGift(EconomyLedger& ledger, std::int64_t revision) {
        const auto gift = Await(ledger.LoadFirstHomeGiftAsync()).Revision;
        // The gift's steps come in random order, so a claim may arrive before the gift was shown.
        switch (Below(3)) {
            case 0: return Answering([](auto& l) { return l.MarkGameplayEnteredAsync(); });
            case 1: return Answering([](auto& l) { return l.MarkFirstHomeGiftActuallyShownAsync(); });
            default: return Answering([=](auto& l) { return l.ClaimFirstHomeGiftAsync(gift, revision); });
        }
    }

    // Player support or a development tool changes the player's values.
    Operation UseTools(EconomyLedger& ledger, const std::string& id) {
        const auto amount = static_cast<std::int64_t>(Below(30000));
        if (Chance(2)) {
            const auto request = CloudAdminAdjustment::Parse("{\"coins\":" + std::to_string(amount) +
                    ",\"truckLevels\":{\"truck0\":" + std::to_string(1 + Below(99)) + "}}",
                std::string(64, 'b'), id);
            return Answering([=](auto& l) {
                // Answers with the ledger as loaded afterwards, so the text shows the balances
                // that the adjustment left.
                Await(l.ApplyAdminAdjustmentAsync(request));
                return l.LoadAsync();
            });
        }
        const auto now = Await(ledger.LoadPlayerParameterModuleAsync());
        auto fields = static_cast<PlayerParameterFields>(now.Values);
        fields.CoinBalance = amount;
        // Flips the second bit: a mask of 1 becomes 3, and 3 becomes 1 again.
        fields.OwnedTrucksMask ^= 2;
        fields.UnlockedLocationsMask = static_cast<std::int32_t>(Below(4));
        if (Chance(2)) fields.PurchasedItems[1].reset();
        return Answering([=, values = PlayerParameterValues(fields)](
                             auto& l) { return l.ApplyPlayerParameterModuleAsync(id, now.SaveGameRevision, values); });
    }

    // A trusted day (the date from the server) that sometimes advances.
    DailyRewardDaySnapshot Today() {
        // The end at 28 keeps the date within February, and the start at 10 makes a leading zero
        // unnecessary.
        if (Chance(20) && today < 28) ++today;
        return LedgerFixture::Day("2026-02-" + std::to_string(today));
    }
    std::optional<DailyRewardSourceContext> Day() {
        if (Chance(4)) return std::nullopt;
        const auto day = Today();
        return DailyRewardSourceContext(day, day);
    }

    // The limit must not be 0. The C++ standard fixes the numbers that mt19937 produces, so with %
    // a seed draws the same numbers under each standard library, which the library's own
    // distributions don't promise.
    std::size_t Below(std::size_t limit) { return random() % limit; }
    bool Chance(std::size_t oneIn) { return Below(oneIn) == 0; }

    std::mt19937 random;
    std::vector<std::string> ids;
    std::map<std::string, std::int64_t> progressRevisions;
    std::string lastRound, lastTruck;
    int decisions = 0, today = 10;
};

}  // namespace

// Runs each random operation twice: with the ledger's cache, and with a new ledger that has just loaded the save. The
// results and the saves must be equal.
TEST_F(LedgerFixture, GivesTheSameResultsWithAndWithoutItsCache) {
    for (const std::uint32_t seed : {1, 2}) {
        Save = std::make_shared<Store>();
        Ledger = Open(Save);
        const SaveGameAccess settings{std::make_shared<SaveGameRepository>(Save), InstallId, "{0} {1}"};
        Give(60000);
        RandomPlayer player(seed);
        std::set<std::string> answers;
        for (int step = 0; step < 300; ++step) {
            // Next comes before the copy, so that anything it causes to be saved reaches both
            // ledgers. The copy in turn must be taken before the operation runs on the real
            // ledger, or the fresh one would start a step ahead.
            const auto operation = player.Next(Ledger);
            const auto copy = std::make_shared<Store>(TextOf(*Save));
            auto fresh = Open(copy);
            const auto expected = operation(fresh), answer = operation(Ledger);
            ASSERT_EQ(answer, expected) << "seed " << seed << " step " << step;
            ASSERT_EQ(*TextOf(*Save), *TextOf(*copy)) << "seed " << seed << " step " << step << ": " << answer;
            // Keeps the first word, such as "00" or "exchange00", so that the count below measures
            // how many kinds of answer occurred.
            answers.insert(answer.substr(0, answer.find(' ')));
            if (step % 10 == 0) {  // another part of the game changes the save
                // This write goes past the ledger, whose cache must then take in the new save
                // revision.
                auto save = Await(SaveGameTransaction::BeginAsync(settings));
                save.Document.SetInt64({"settings"}, "step", step);
                Await(save.CommitAsync());
            }
        }
        const auto end = Await(Open(std::make_shared<Store>(TextOf(*Save))).LoadAsync());
        EXPECT_GT(end.LedgerRevision, 80);  // enough operations were accepted
        EXPECT_GT(answers.size(), 10u);
    }
}

}  // namespace Pelmora::Ledger
