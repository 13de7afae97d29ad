/*
 * Runs one page on which the player exchanges gems for coins. Opening or reloading the page loads
 * the wallet from the ledger. A submit turns the displayed quote into an intent and sends it. The
 * intent stays on the page until the ledger gives a valid answer, even if the page is closed and
 * opened again, and Settle keeps the state at RetryRequired for that time. The generation counter
 * tells a waiting wallet load whether the page has moved on. Callers get copies from Describe,
 * which adds the quote; the page itself never stores one.
 */
#include "Pelmora.Core.Application/Commerce/GemToCoinExchangeWorkflow.h"

#include <limits>

#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::InvalidDataException;
using Platform::InvalidOperationException;
using State = GemToCoinExchangeWorkflowState;
using Issue = GemToCoinExchangeIssue;
using Status = SaveCommitStatus;
using Outcome = CurrencyExchangeOutcome;

namespace {

constexpr std::int64_t Maximum = std::numeric_limits<std::int64_t>::max();

void Require(bool condition, const char* message) {
    if (!condition) throw InvalidOperationException(message);
}

// Accepts two kinds of answer: a stale revision with NotEvaluated, or another status with Applied
// or InsufficientFunds. ExecuteIntentAsync calls this inside its try block, so a contradictory
// answer counts as an unknown result and the intent is kept.
CurrencyExchangeCommitResult Validated(CurrencyExchangeCommitResult result) {
    const bool isStale = result.Status == Status::StaleExpectedRevision;
    if (isStale && result.Outcome != Outcome::NotEvaluated)
        throw InvalidDataException("A stale exchange result cannot contain a durable outcome.");
    const bool isDurable = result.Outcome == Outcome::Applied || result.Outcome == Outcome::InsufficientFunds;
    if (!isStale && !isDurable) throw InvalidDataException("The ledger returned an unsupported exchange result.");
    return result;
}

}  // namespace

// Subtracts from Maximum because adding the quote to the balance could overflow. With room for 5
// more coins, a quote of 5 fits and a quote of 6 does not.
bool GemToCoinExchangePageSnapshot::ExceedsCoinCapacity() const {
    return Wallet && QuotedCoinAmount && Wallet->GemBalance >= GemQuantity &&
        Maximum - Wallet->CoinBalance < *QuotedCoinAmount;
}

// Needs a snapshot from Describe: without its quote the answer is false.
bool GemToCoinExchangePageSnapshot::CanSubmit() const {
    return CanChangeQuantity() && WalletIsCurrent && Wallet && QuotedCoinAmount && !ExceedsCoinCapacity();
}

GemToCoinExchangePageSnapshot GemToCoinExchangeWorkflow::Page::Describe() const {
    GemToCoinExchangePageSnapshot described = *this;
    // The problems found below must not hide an issue that the page already has, or appear during
    // a load or commit.
    const bool isQuiet = IsIdle() && Issue == GemToCoinExchangeIssue::None;
    if (!Policy) {
        if (isQuiet) described.Issue = GemToCoinExchangeIssue::PolicyUnavailable;
        return described;
    }
    try {
        // If this overflows, the quote stays empty, and that also blocks CanSubmit.
        described.QuotedCoinAmount = Policy->GetCoinAmount(GemQuantity);
    } catch (const Platform::OverflowException&) {
        if (isQuiet) described.Issue = GemToCoinExchangeIssue::QuoteOverflow;
    }
    // If the wallet cannot hold the coins, the page shows this problem instead of any other.
    if (IsIdle() && WalletIsCurrent && described.ExceedsCoinCapacity())
        described.Issue = GemToCoinExchangeIssue::CoinCapacityExceeded;
    return described;
}

void GemToCoinExchangeWorkflow::Page::Settle(GemToCoinExchangeWorkflowState next, GemToCoinExchangeIssue nextIssue) {
    State = PendingIntent ? GemToCoinExchangeWorkflowState::RetryRequired : next;
    Issue = PendingIntent ? GemToCoinExchangeIssue::CommitResultUnknown : nextIssue;
}

void GemToCoinExchangeWorkflow::Page::ClearPreviousDisplayResult() {
    // Without a current wallet, the error and issue stay, because they still tell the player why
    // the wallet must be reloaded.
    if (WalletIsCurrent) {
        LastError = nullptr;
        Issue = GemToCoinExchangeIssue::None;
    }
    LastCommitStatus.reset();
    LastOutcome = CurrencyExchangeOutcome::NotEvaluated;
}

GemToCoinExchangeWorkflow::Result GemToCoinExchangeWorkflow::OpenAsync(CancellationToken token) {
    token.ThrowIfCancellationRequested();
    Require(!page.IsVisible && page.State != State::Saving,
        "The exchange page cannot open during an active page or commit.");
    GemToCoinExchangePageSnapshot opened{.State = State::LoadingWallet, .IsVisible = true};
    // The new page is built separately, so the old one is unchanged if the ledger throws here.
    opened.Policy = ledger->CurrentExchangePolicy();
    opened.PendingIntent = page.PendingIntent;
    if (opened.PendingIntent) opened.Issue = Issue::CommitResultUnknown;
    page = Page{std::move(opened)};
    ++generation;
    return LoadWalletAsync(std::move(token));
}

GemToCoinExchangeWorkflow::Result GemToCoinExchangeWorkflow::ReloadWalletAsync(CancellationToken token) {
    token.ThrowIfCancellationRequested();
    // RetryRequired is allowed too: the wallet can be refreshed while an exchange is unresolved,
    // and Settle then returns to RetryRequired.
    Require(page.IsVisible && (page.State == State::Ready || page.State == State::RetryRequired),
        "The wallet cannot refresh during a load or commit.");
    page.State = State::LoadingWallet;
    page.WalletIsCurrent = false;
    page.LastError = nullptr;
    ++generation;
    return LoadWalletAsync(std::move(token));
}

GemToCoinExchangeWorkflow::Result GemToCoinExchangeWorkflow::LoadWalletAsync(CancellationToken token) {
    // If a load begins at generation 1 and the page is closed and opened again, the counter is 3
    // when the answer arrives. The load then leaves the new page alone.
    const auto before = generation;
    std::optional<WalletSnapshot> wallet;
    std::exception_ptr failure;
    auto issue = Issue::None;
    try {
        wallet = co_await ledger->LoadWalletAsync(token);
        // A wallet that arrives after the cancellation is dropped as well.
        token.ThrowIfCancellationRequested();
    } catch (const Platform::OperationCanceledException&) {
        failure = std::current_exception();
        issue = Issue::WalletRefreshRequired;
    } catch (...) {
        failure = std::current_exception();
        issue = Issue::WalletUnavailable;
    }
    const bool isOutdated = generation != before;  // the page was closed or loaded again in the meantime
    if (isOutdated) co_return page.Describe();
    if (!failure) {
        page.Wallet = wallet;
        page.Policy = ledger->CurrentExchangePolicy();
    }
    // After a failure the last known wallet stays visible, but it can't be used for a submit.
    page.WalletIsCurrent = !failure;
    page.LastError = failure;
    page.Settle(State::Ready, issue);
    co_return page.Describe();
}

bool GemToCoinExchangeWorkflow::TryIncreaseQuantity() {
    if (!page.CanChangeQuantity()) return false;
    // Checked before the increment, because overflow of a signed integer is undefined behaviour.
    if (page.GemQuantity == Maximum) {
        page.Issue = Issue::QuantityOverflow;
        return false;
    }
    ++page.GemQuantity;
    page.ClearPreviousDisplayResult();
    return true;
}

bool GemToCoinExchangeWorkflow::TryDecreaseQuantity() {
    if (!page.CanChangeQuantity() || page.GemQuantity == 1) return false;
    --page.GemQuantity;
    page.ClearPreviousDisplayResult();
    return true;
}

bool GemToCoinExchangeWorkflow::TryClose() {
    if (!page.CanClose()) return false;
    if (!page.IsVisible) return true;
    // Makes a wallet load that is still running outdated, so it can't change the closed page.
    ++generation;
    page.IsVisible = false;
    page.Settle(State::Closed, Issue::None);
    return true;
}

void GemToCoinExchangeWorkflow::TakeWallet(const WalletSnapshot& latest) {
    // Only a newer revision replaces the wallet: if 7 is shown, 6 and 7 are ignored and 8 is
    // taken. WalletIsCurrent is set to true only where Wallet is filled, so Wallet has a value
    // here.
    if (page.CanChangeQuantity() && page.WalletIsCurrent && page.Wallet->Revision < latest.Revision)
        page.Wallet = latest;
}

GemToCoinExchangeWorkflow::Result GemToCoinExchangeWorkflow::SubmitAsync(CancellationToken beforeStartToken) {
    beforeStartToken.ThrowIfCancellationRequested();
    const auto shown = page.Describe();
    Require(shown.CanSubmit(), "A new exchange is currently disabled.");
    const auto policy = ledger->CurrentExchangePolicy();
    // Compares the content by fingerprint, so a new policy object with the same content is no
    // change. Otherwise the page takes the ledger's policy before the throw, and the player sees
    // the new quote.
    if (!policy || policy->Fingerprint() != shown.Policy->Fingerprint()) {
        page.Policy = policy;
        page.Issue = policy ? Issue::PolicyChanged : Issue::PolicyUnavailable;
        throw InvalidOperationException(policy ? "The displayed quote changed; the player must review it."
                                               : "New exchanges have no current policy.");
    }
    auto operationId = newOperationId();
    Require(!Platform::IsBlank(operationId), "The operation ID generator returned an empty ID.");

    // Freezes what the player saw. From here on, no other exchange can start until the ledger has
    // answered this one.
    page.PendingIntent = std::make_shared<const GemToCoinExchangeIntent>(
        std::move(operationId), shown.Wallet->Revision, shown.GemQuantity, shown.Policy, *shown.QuotedCoinAmount);
    page.LastCommitStatus.reset();
    page.LastOutcome = Outcome::NotEvaluated;
    return ExecuteIntentAsync();
}

GemToCoinExchangeWorkflow::Result GemToCoinExchangeWorkflow::RetryPendingAsync(CancellationToken beforeStartToken) {
    beforeStartToken.ThrowIfCancellationRequested();
    Require(page.CanRetryPending(), "There is no unresolved exchange to retry.");
    return ExecuteIntentAsync();
}

GemToCoinExchangeWorkflow::Result GemToCoinExchangeWorkflow::ExecuteIntentAsync() {
    page.State = State::Saving;
    page.Issue = Issue::None;
    page.LastError = nullptr;
    const auto intent = page.PendingIntent;
    std::optional<CurrencyExchangeCommitResult> result;
    try {
        // The empty token keeps the caller from cancelling an exchange that may already be saved.
        result = Validated(co_await ledger->ExchangeGemsForCoinsAsync(intent->OperationId,
            intent->ExpectedLedgerRevision, intent->GemAmount, intent->Policy->Fingerprint(), CancellationToken()));
    } catch (...) {
        // The ledger may or may not have saved the exchange, so PendingIntent stays for the retry
        // and the wallet counts as outdated.
        page.LastError = std::current_exception();
        page.WalletIsCurrent = false;
        page.Settle(State::RetryRequired, Issue::CommitResultUnknown);
        co_return page.Describe();
    }

    // Must come before Settle, which would otherwise demand a retry of the answered exchange.
    page.PendingIntent = nullptr;
    page.Wallet = result->Snapshot;
    page.WalletIsCurrent = true;
    page.LastCommitStatus = result->Status;
    page.LastOutcome = result->Outcome;
    auto issue = Issue::None;
    if (result->Outcome == Outcome::Applied) {  // a successful exchange closes the page
        page.IsVisible = false;
        ++generation;
    } else if (result->Status == Status::StaleExpectedRevision) {
        // The exchange was not evaluated, so the player may submit again with the new wallet and
        // the current price.
        page.Policy = ledger->CurrentExchangePolicy();
        issue = Issue::StaleWallet;
    } else {
        issue = Issue::InsufficientFunds;
    }
    // A retry can also run while the page is closed; then it stays closed whatever the outcome.
    page.Settle(page.IsVisible ? State::Ready : State::Closed, issue);
    co_return page.Describe();
}

}  // namespace Pelmora::Core::Application
