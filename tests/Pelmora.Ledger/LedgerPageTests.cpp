/*
 * Drives both page workflows through an economy ledger whose store can fail a single commit,
 * either before or after the text is stored. The caller sees a failed save in both cases, so a
 * page can't tell whether its operation happened and has to retry. The tests arm a fault, run a
 * page step, check that the result counts as unknown, and then compare balances to show that the
 * retry took effect once. Pages, ledger, calendar and store are shared within a test, so each step
 * builds on the revisions and balances left by the one before.
 */
#include "Pelmora.Core.Application/Commerce/GemToCoinExchangeWorkflow.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"

// Tests the pages for daily rewards and for exchanging gems with a real ledger, on a disk that can fail.
namespace Pelmora::Ledger {

using namespace Core::Application;
using Core::Domain::DailyRewardTaskId;

namespace {

class UnreliableStore final : public IAtomicSaveStore {
public:
    // Holds for one commit only. A test that wants two failures in a row has to set it again.
    enum class Fault { None, BeforeWriting, AfterWriting } Next = Fault::None;

    Platform::Task<StoredText> ReadPrimaryAsync(Platform::CancellationToken token) override {
        return memory.ReadPrimaryAsync(token);
    }
    Platform::Task<StoredText> ReadBackupAsync(Platform::CancellationToken token) override {
        return memory.ReadBackupAsync(token);
    }
    Platform::Task<> CommitAsync(StoredText text, Platform::CancellationToken token) override {
        // The fault is cleared before anything can throw, so the retry after a failure reaches the
        // memory store.
        const auto fault = std::exchange(Next, Fault::None);
        if (fault == Fault::BeforeWriting) throw Platform::IOException("The disk is full.");
        co_await memory.CommitAsync(std::move(text), token);
        // The text is already stored here, yet the caller gets the same exception type as for a
        // commit that wrote nothing.
        if (fault == Fault::AfterWriting) throw Platform::IOException("The disk is gone.");
    }
    Platform::Task<> RestorePrimaryAsync(StoredText text, Platform::CancellationToken token) override {
        return memory.RestorePrimaryAsync(std::move(text), token);
    }
    const std::shared_ptr<SaveGameSynchronization>& Synchronization() const override {
        return memory.Synchronization();
    }

private:
    MemorySaveStore memory;
};
using Fault = UnreliableStore::Fault;

struct LedgerPages : LedgerFixture {
    std::shared_ptr<UnreliableStore> Disk = std::make_shared<UnreliableStore>();
    // Members are initialized in order of declaration: the ledger needs Disk, and the pages below
    // need Player and Days. This ledger writes to Disk, so the inherited Save, Ledger, Load and
    // Give work on a different save.
    std::shared_ptr<EconomyLedger> Player =
        std::make_shared<EconomyLedger>(std::make_shared<SaveGameRepository>(Disk), InstallId, Options());
    std::shared_ptr<Calendar> Days = std::make_shared<Calendar>();
    const std::shared_ptr<DailyRewardPageWorkflow> Daily = std::make_shared<DailyRewardPageWorkflow>(Player, Days);
    int Exchanges = 0;
    // Each request for an operation id raises the counter, which lets a test see whether a retry
    // asked for a new id.
    const std::shared_ptr<GemToCoinExchangeWorkflow> Exchange = std::make_shared<GemToCoinExchangeWorkflow>(
        Player, [this] { return "exchange." + std::to_string(++Exchanges); });

    void GiveGems(std::int64_t gems) {
        // The current revision is both the expected revision of the credit and part of its id, so
        // successive gifts get different ids.
        const auto revision = Await(Player->LoadAsync()).LedgerRevision;
        Await(
            Player->CreditAsync("gems." + std::to_string(revision), revision, TruckWalletCurrency::Gem, gems, "test"));
    }
};

}  // namespace

TEST_F(LedgerPages, DailyPageRewardsAVisitOnlyIfTheDateIsKnown) {
    Days->Today = Day();
    // Opening the page also records the visit, which is why the check-in can be claimed below
    // without another step.
    Await(Daily->OpenAsync());
    EXPECT_EQ(Daily->Phase(), DailyRewardPagePhase::Ready);
    // Nothing is awaited here: the exception has to come from the call itself, not from the task.
    EXPECT_THROW((void)Daily->OpenAsync(), Platform::InvalidOperationException);
    EXPECT_THROW((void)Daily->ClaimAsync(DailyRewardTaskId::WinFiveRounds), Platform::InvalidOperationException);
    Await(Daily->ClaimAsync(DailyRewardTaskId::CheckIn));
    EXPECT_EQ(Daily->LastCommitResult()->RewardGems, 1);
    EXPECT_TRUE(Daily->TryClose());

    // The calendar still answers, but without a usable day. An empty Today would make it throw
    // instead.
    Days->Today = DailyRewardDaySnapshot{};  // the server's date is unknown
    Await(Daily->OpenAsync());
    EXPECT_EQ(Daily->Phase(), DailyRewardPagePhase::Unavailable);
    EXPECT_TRUE(Daily->TryClose());
}

TEST_F(LedgerPages, RetriedClaimIsPaidOnceAfterADiskFailure) {
    Days->Today = Day();
    Await(Daily->OpenAsync());
    // The first pass claims on March 1 and stores nothing until the last retry, giving 1 gem. The
    // second claims on March 2, where the gem is stored before the error. The balance must then be
    // 2; a retry that paid again would make it 3.
    for (const auto fault : {Fault::BeforeWriting, Fault::AfterWriting}) {
        Disk->Next = fault;
        EXPECT_NE(Failure([&] { return Daily->ClaimAsync(DailyRewardTaskId::CheckIn); }), "");
        EXPECT_EQ(Daily->Phase(), DailyRewardPagePhase::ResultUnknown);
        // A claim with an unknown result keeps the page open, whereas a failed visit can be
        // closed, as the next test shows.
        EXPECT_FALSE(Daily->TryClose());
        if (fault == Fault::BeforeWriting) {
            Disk->Next = Fault::BeforeWriting;
            EXPECT_NE(Failure([&] { return Daily->RetryAsync(); }), "");
            EXPECT_EQ(Daily->Phase(), DailyRewardPagePhase::ResultUnknown);
        }
        Await(Daily->RetryAsync());
        EXPECT_EQ(Daily->Phase(), DailyRewardPagePhase::Ready);
        EXPECT_EQ(Daily->Snapshot()->Wallet.GemBalance, fault == Fault::BeforeWriting ? 1 : 2);
        Days->Today = Day("2026-03-02");
        EXPECT_TRUE(Daily->TryClose());
        Await(Daily->OpenAsync());
    }
}

TEST_F(LedgerPages, DailyPageCanBeRetriedOrClosedAfterAFailure) {
    Days->Today = Day();
    const auto fail = [&](Fault fault, const std::function<Platform::Task<>()>& visit) {
        Disk->Next = fault;
        EXPECT_NE(Failure(visit), "");
        EXPECT_EQ(Daily->Phase(), DailyRewardPagePhase::ResultUnknown);
    };
    fail(Fault::BeforeWriting, [&] { return Daily->OpenAsync(); });
    EXPECT_TRUE(Daily->TryClose());
    fail(Fault::BeforeWriting, [&] { return Daily->OpenAsync(); });
    // This retry does store the visit but reports a failure, so the following one meets a check-in
    // that is already saved.
    fail(Fault::AfterWriting, [&] { return Daily->RetryAsync(); });
    Await(Daily->RetryAsync());
    EXPECT_EQ(Daily->Phase(), DailyRewardPagePhase::Ready);
    Await(Daily->ClaimAsync(DailyRewardTaskId::CheckIn));
    EXPECT_EQ(Daily->Snapshot()->Wallet.GemBalance, 1);
    EXPECT_TRUE(Daily->TryClose());

    // The next day's check-in is saved, but then the server's date is unknown. A retry finds the check-in in the save.
    Days->Today = Day("2026-03-02");
    fail(Fault::AfterWriting, [&] { return Daily->OpenAsync(); });
    // With no day set, the calendar throws. The retry must absorb that, because Await would pass
    // the exception on to the test.
    Days->Today.reset();
    Await(Daily->RetryAsync());
    EXPECT_EQ(Daily->Phase(), DailyRewardPagePhase::Unavailable);
    EXPECT_EQ(Daily->Snapshot()->State->GetTask(DailyRewardTaskId::CheckIn).Progress, 1);
    EXPECT_TRUE(Daily->TryClose());
}

TEST_F(LedgerPages, RetriedExchangeHappensOnceAfterADiskFailure) {
    GiveGems(10);
    for (const auto fault : {Fault::BeforeWriting, Fault::AfterWriting}) {
        const auto coins = Await(Player->LoadWalletAsync()).CoinBalance;
        Await(Exchange->OpenAsync());
        EXPECT_TRUE(Exchange->TryIncreaseQuantity());
        // The quantity starts at 1 and is now 2, and 2 gems at 50 coins each make 100.
        EXPECT_EQ(Exchange->Current().QuotedCoinAmount, 100);
        Disk->Next = fault;
        // Unlike the daily page, this one reports the failed save as an issue in its result and
        // doesn't throw.
        EXPECT_EQ(Await(Exchange->SubmitAsync()).Issue, GemToCoinExchangeIssue::CommitResultUnknown);
        EXPECT_TRUE(Exchange->TryClose());
        // The unresolved exchange survives closing and reopening, and it blocks a new one. The
        // wallet is reloaded before the retry.
        EXPECT_FALSE(Await(Exchange->OpenAsync()).CanSubmit());
        EXPECT_TRUE(Await(Exchange->ReloadWalletAsync()).CanRetryPending());
        const auto done = Await(Exchange->RetryPendingAsync());
        EXPECT_EQ(done.State, GemToCoinExchangeWorkflowState::Closed);
        EXPECT_FALSE(done.IsVisible);
        EXPECT_EQ(done.Wallet->CoinBalance, coins + 100);
    }
    // Two submissions took two ids, so the retries reused the id of their submission. That lets
    // the ledger recognize an exchange it has already stored.
    EXPECT_EQ(Exchanges, 2);
}

TEST_F(LedgerPages, ExchangePageExplainsWhyAnExchangeIsImpossible) {
    using enum GemToCoinExchangeIssue;
    GiveGems(1);
    EXPECT_FALSE(Exchange->TryIncreaseQuantity());
    Await(Exchange->OpenAsync());
    EXPECT_FALSE(Exchange->TryDecreaseQuantity());
    Exchange->TryIncreaseQuantity();
    const auto refused = Await(Exchange->SubmitAsync());
    EXPECT_EQ(refused.Issue, InsufficientFunds);
    // The gift was entry 1, and the refused exchange of 2 gems was recorded as entry 2.
    EXPECT_EQ(refused.Wallet->Revision, 2);
    Exchange->TryDecreaseQuantity();
    EXPECT_EQ(Exchange->Current().Issue, None);

    GiveGems(1);  // the balance changes while the page is open
    // The page still holds revision 2, while the second gift moved the ledger to 3.
    EXPECT_EQ(Await(Exchange->SubmitAsync()).Issue, StaleWallet);
    // One gem buys 50 coins, and INT64_MAX - 49 + 50 is one more than the balance can hold.
    Await(Player->CreditAsync("rich", 3, TruckWalletCurrency::Coin, INT64_MAX - 49, "test"));
    const auto full = Await(Exchange->ReloadWalletAsync());
    EXPECT_EQ(full.Issue, CoinCapacityExceeded);
    EXPECT_FALSE(full.CanSubmit());

    const Platform::CancellationSource source;
    const auto reload = Exchange->ReloadWalletAsync(source.Token());
    // The reload has started but hasn't been awaited. Once cancelled, it leaves the page without a
    // current wallet, so submitting throws until a reload succeeds.
    source.Cancel();
    EXPECT_EQ(Await(reload).Issue, WalletRefreshRequired);
    EXPECT_THROW((void)Exchange->SubmitAsync(), Platform::InvalidOperationException);
    const auto late = Exchange->ReloadWalletAsync();
    EXPECT_TRUE(Exchange->TryClose());
    // A reload that finishes after the page was closed must not bring it back.
    EXPECT_EQ(Await(late).State, GemToCoinExchangeWorkflowState::Closed);
}

}  // namespace Pelmora::Ledger
