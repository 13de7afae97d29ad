#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Commerce/IGemToCoinExchangeLedger.h"

namespace Pelmora::Core::Application {

// An exchange as the player confirmed it. It is sent until the ledger has answered, always the same.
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
    RetryRequired,  // an exchange may have been saved or not
};

// What the page tells the player.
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

// The exchange page at a moment.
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
    std::optional<SaveCommitStatus> LastCommitStatus;  // of the last exchange that was answered
    CurrencyExchangeOutcome LastOutcome = CurrencyExchangeOutcome::NotEvaluated;
    std::exception_ptr LastError;

    bool CanChangeQuantity() const { return IsVisible && IsIdle(); }
    // Also with too few gems: the ledger records the refusal.
    bool CanSubmit() const;
    bool CanRetryPending() const { return State == GemToCoinExchangeWorkflowState::RetryRequired && PendingIntent; }
    bool CanClose() const { return State != GemToCoinExchangeWorkflowState::Saving; }

    bool IsIdle() const { return State == GemToCoinExchangeWorkflowState::Ready && !PendingIntent; }
    // Whether the player has the gems, but no room for the coins.
    bool ExceedsCoinCapacity() const;
};

// What happens on the page where gems are exchanged for coins. An exchange whose answer was lost stays pending, also
// while the page is closed, and is sent again under its own id until the ledger tells what became of it.
class GemToCoinExchangeWorkflow : public std::enable_shared_from_this<GemToCoinExchangeWorkflow> {
public:
    using Result = Platform::Task<GemToCoinExchangePageSnapshot>;

    GemToCoinExchangeWorkflow(
        std::shared_ptr<IGemToCoinExchangeLedger> ledger, std::function<std::string()> newOperationId)
        : ledger(std::move(ledger)), newOperationId(std::move(newOperationId)) {}

    GemToCoinExchangePageSnapshot Current() const { return page.Describe(); }

    // At the wrong moment these throw at once. The tasks themselves do not fail: what goes wrong becomes an issue.
    Result OpenAsync(Platform::CancellationToken token = {});
    Result ReloadWalletAsync(Platform::CancellationToken token = {});
    // The token counts until the exchange is sent; from then on nothing stops it.
    Result SubmitAsync(Platform::CancellationToken beforeStartToken = {});
    Result RetryPendingAsync(Platform::CancellationToken beforeStartToken = {});
    bool TryIncreaseQuantity();
    bool TryDecreaseQuantity();
    bool TryClose();
    // What the player has by now, after playing on elsewhere: the next exchange is made with that.
    void TakeWallet(const WalletSnapshot& latest);

private:
    struct Page : GemToCoinExchangePageSnapshot {
        // With the quote, and with the issues that follow from it.
        GemToCoinExchangePageSnapshot Describe() const;
        // Where the page rests: an unresolved exchange always comes first.
        void Settle(GemToCoinExchangeWorkflowState idle, GemToCoinExchangeIssue otherwise);
        void ClearPreviousDisplayResult();
    };

    Result LoadWalletAsync(Platform::CancellationToken token);
    Result ExecuteIntentAsync();

    const std::shared_ptr<IGemToCoinExchangeLedger> ledger;
    const std::function<std::string()> newOperationId;
    Page page;
    std::int64_t generation = 0;  // an answer to an earlier opening is dropped
};

}  // namespace Pelmora::Core::Application
