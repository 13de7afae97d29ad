#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Commerce/IGemToCoinExchangeLedger.h"

namespace Pelmora::Core::Application {

// An exchange that the player has confirmed. It is sent unchanged until the ledger has answered.
struct GemToCoinExchangeIntent {
    std::string OperationId;
    std::int64_t ExpectedLedgerRevision;
    std::int64_t GemAmount;
    std::shared_ptr<const GemToCoinExchangePolicy> Policy;
    std::int64_t CoinAmount;
};

enum class GemToCoinExchangeWorkflowState {
    Closed,
    LoadingWallet,
    Ready,
    Saving,
    RetryRequired,  // an exchange may have been saved or not: the player must retry
};

// The problem that the page shows to the player.
enum class GemToCoinExchangeIssue {
    None,
    PolicyUnavailable,
    PolicyChanged,
    WalletRefreshRequired,
    WalletUnavailable,
    QuoteOverflow,
    QuantityOverflow,
    StaleWallet,
    InsufficientFunds,
    CommitResultUnknown,
    CoinCapacityExceeded,
};

// The state of the exchange page at one moment.
struct GemToCoinExchangePageSnapshot {
    GemToCoinExchangeWorkflowState State = GemToCoinExchangeWorkflowState::Closed;
    bool IsVisible = false;
    std::int64_t GemQuantity = 1;
    std::optional<std::int64_t> QuotedCoinAmount;
    std::shared_ptr<const GemToCoinExchangePolicy> Policy;
    std::optional<WalletSnapshot> Wallet;
    bool WalletIsCurrent = false;
    std::shared_ptr<const GemToCoinExchangeIntent> PendingIntent;
    GemToCoinExchangeIssue Issue = GemToCoinExchangeIssue::None;
    std::optional<SaveCommitStatus> LastCommitStatus;  // result of the last exchange that the ledger answered
    CurrencyExchangeOutcome LastOutcome = CurrencyExchangeOutcome::NotEvaluated;
    std::exception_ptr LastError;

    bool CanChangeQuantity() const { return IsVisible && IsIdle(); }
    // Whether the player can send the exchange. This is true even with too few gems: the ledger records the refusal.
    bool CanSubmit() const;
    bool CanRetryPending() const { return State == GemToCoinExchangeWorkflowState::RetryRequired && PendingIntent; }
    bool CanClose() const { return State != GemToCoinExchangeWorkflowState::Saving; }

    bool IsIdle() const { return State == GemToCoinExchangeWorkflowState::Ready && !PendingIntent; }
    // Whether the player has enough gems, but the coins would exceed the largest possible balance.
    bool ExceedsCoinCapacity() const;
};

// The actions of the page that exchanges gems for coins. If the ledger's answer to an exchange was lost,
// the exchange stays pending, even while the page is closed. A retry sends the same operation id, so
// that the player never pays twice.
class GemToCoinExchangeWorkflow : public std::enable_shared_from_this<GemToCoinExchangeWorkflow> {
public:
    using Result = Platform::Task<GemToCoinExchangePageSnapshot>;

    GemToCoinExchangeWorkflow(
        std::shared_ptr<IGemToCoinExchangeLedger> ledger, std::function<std::string()> newOperationId)
        : ledger(std::move(ledger)), newOperationId(std::move(newOperationId)) {}

    GemToCoinExchangePageSnapshot Current() const { return page.Describe(); }

    // OpenAsync and the functions below throw at once if the page's state does not allow them. Their tasks
    // never fail: errors become an Issue.
    Result OpenAsync(Platform::CancellationToken token = {});
    Result ReloadWalletAsync(Platform::CancellationToken token = {});
    // The token can only cancel before the exchange is sent.
    Result SubmitAsync(Platform::CancellationToken beforeStartToken = {});
    Result RetryPendingAsync(Platform::CancellationToken beforeStartToken = {});
    bool TryIncreaseQuantity();
    bool TryDecreaseQuantity();
    bool TryClose();
    // Updates the wallet after the balance has changed elsewhere, so that the next exchange is based on it.
    void TakeWallet(const WalletSnapshot& latest);

private:
    struct Page : GemToCoinExchangePageSnapshot {
        // Returns the page's state with the coins for the chosen gems, and the reason if they cannot be exchanged.
        GemToCoinExchangePageSnapshot Describe() const;
        // Ends an operation. If an exchange is still unresolved, the player must retry it; else the page gets the state
        // `idle` and the issue `otherwise`.
        void Settle(GemToCoinExchangeWorkflowState idle, GemToCoinExchangeIssue otherwise);
        void ClearPreviousDisplayResult();
    };

    Result LoadWalletAsync(Platform::CancellationToken token);
    Result ExecuteIntentAsync();

    const std::shared_ptr<IGemToCoinExchangeLedger> ledger;
    const std::function<std::string()> newOperationId;
    Page page;
    std::int64_t generation = 0;  // changes when the page opens, closes or reloads, so that late answers are ignored
};

}  // namespace Pelmora::Core::Application
