/*
 * Checks that gems are exchanged at the rate whose fingerprint the caller sends. Each new exchange
 * adds a ledger entry, even a refused one, so the revision goes from 1 after the gift to 2 and
 * then 3. An entry keeps its rate, which is why an old save can be read only while that rate is
 * still known.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using Core::Application::CurrencyExchangeOutcome;

TEST_F(LedgerFixture, ExchangesGemsAtTheQuotedPrice) {
    const auto now = ExchangePolicy(50).Fingerprint(), before = ExchangePolicy(20).Fingerprint();
    Give(5, TruckWalletCurrency::Gem);
    const auto refused = Await(Ledger.ExchangeGemsForCoinsAsync("swap.1", 1, 6, now));
    EXPECT_EQ(refused.Outcome, CurrencyExchangeOutcome::InsufficientFunds);
    EXPECT_EQ(refused.Snapshot.Revision, 2);  // the save also records the refused exchange
    const auto done = Await(Ledger.ExchangeGemsForCoinsAsync("swap.2", 2, 4, now));
    EXPECT_EQ(done.Outcome, CurrencyExchangeOutcome::Applied);
    // Four gems at 50 coins each give 200 coins and leave one of the five gems.
    EXPECT_EQ(done.Snapshot.CoinBalance, 200);
    EXPECT_EQ(done.Snapshot.GemBalance, 1);
    // A repeated id is looked up before the expected revision is compared, so 0 does no harm here.
    // The new id swap.3 gets no such pass.
    EXPECT_EQ(Await(Ledger.ExchangeGemsForCoinsAsync("swap.2", 0, 4, now)).Status, Status::AlreadyApplied);
    EXPECT_EQ(Await(Ledger.ExchangeGemsForCoinsAsync("swap.3", 2, 1, now)).Status, Status::StaleExpectedRevision);
    // The same id with 3 gems and not 4 is a different request, so it is refused and not answered
    // with the old result.
    EXPECT_EQ(Failure([&] { return Ledger.ExchangeGemsForCoinsAsync("swap.2", 0, 3, now); }),
        "Exchange replay does not match its durable ledger entry.");
    EXPECT_EQ(Failure([&] { return Ledger.ExchangeGemsForCoinsAsync("swap.3", 3, 1, before); }),
        "The exchange policy quote is stale or unknown.");

    // A new exchange rate does not change earlier exchanges. But ExchangePolicies must still contain the old rate.
    auto later = Options();
    later.ExchangePolicies = {ExchangePolicy(50), ExchangePolicy(80)};
    EXPECT_EQ(Await(Open(Save, later).LoadWalletAsync()).CoinBalance, 200);
    later.ExchangePolicies = {ExchangePolicy(80)};
    EXPECT_EQ(Failure([&] { return Open(Save, later).LoadWalletAsync(); }),
        "Exchange ledger policy, currency or amount is invalid.");
}

}  // namespace Pelmora::Ledger
