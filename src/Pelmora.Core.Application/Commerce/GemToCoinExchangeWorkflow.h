#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Commerce/IGemToCoinExchangeLedger.h"

namespace Pelmora::Core::Application {

// An exchange that the player has confirmed. A retry sends exactly the same values.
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
    RetryRequired,  // the result of an exchange is unknown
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

// What the page for exchanging gems for coins shows, and what the player can do there now.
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
    std::optional<SaveCommitStatus> LastCommitStatus;  // the ledger's answer to the last exchange
    CurrencyExchangeOutcome LastOutcome = CurrencyExchangeOutcome::NotEvaluated;
    std::exception_ptr LastError;

    bool CanChangeQuantity() const { return IsVisible && IsIdle(); }
    // Whether the player can confirm the exchange. Also true with too few gems: then the ledger refuses it.
    bool CanSubmit() const;
    bool CanRetryPending() const { return State == GemToCoinExchangeWorkflowState::RetryRequired && PendingIntent; }
    bool CanClose() const { return State != GemToCoinExchangeWorkflowState::Saving; }

    bool IsIdle() const { return State == GemToCoinExchangeWorkflowState::Ready && !PendingIntent; }
    // Whether the player has enough gems, but the wallet cannot hold so many coins.
    bool ExceedsCoinCapacity() const;
};

// The actions of the page that exchanges gems for coins. If the result of an exchange is unknown, the player must retry
// it before the next one. A retry has the same operation id, so the player never pays twice.
class GemToCoinExchangeWorkflow : public std::enable_shared_from_this<GemToCoinExchangeWorkflow> {
public:
    using Result = Platform::Task<GemToCoinExchangePageSnapshot>;

    GemToCoinExchangeWorkflow(
        std::shared_ptr<IGemToCoinExchangeLedger> ledger, std::function<std::string()> newOperationId)
        : ledger(std::move(ledger)), newOperationId(std::move(newOperationId)) {}

    GemToCoinExchangePageSnapshot Current() const { return page.Describe(); }

    // The next four functions throw if the page's state does not allow them. All later errors become an Issue.
    Result OpenAsync(Platform::CancellationToken token = {});
    Result ReloadWalletAsync(Platform::CancellationToken token = {});
    // Once the exchange is sent, the token cannot cancel it.
    Result SubmitAsync(Platform::CancellationToken beforeStartToken = {});
    Result RetryPendingAsync(Platform::CancellationToken beforeStartToken = {});
    bool TryIncreaseQuantity();
    bool TryDecreaseQuantity();
    bool TryClose();
    // Call this when the balance has changed, for example after a daily reward.
    void TakeWallet(const WalletSnapshot& latest);

private:
    struct Page : GemToCoinExchangePageSnapshot {
        // Returns the page's state with the number of coins for the chosen gems.
        GemToCoinExchangePageSnapshot Describe() const;
        // Sets the next state and issue. If an exchange has no result yet, the next state is always RetryRequired.
        void Settle(GemToCoinExchangeWorkflowState next, GemToCoinExchangeIssue nextIssue);
        void ClearPreviousDisplayResult();
    };

    Result LoadWalletAsync(Platform::CancellationToken token);
    Result ExecuteIntentAsync();

    const std::shared_ptr<IGemToCoinExchangeLedger> ledger;
    const std::function<std::string()> newOperationId;
    Page page;
    std::int64_t generation = 0;  // grows when the player opens, closes or reloads the page; older answers are ignored
};

}  // namespace Pelmora::Core::Application
