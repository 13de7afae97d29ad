/*
 * Defines what the exchange workflow asks of the ledger: the current price, the wallet, and the
 * exchange itself.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Commerce/GemToCoinExchangePolicy.h"
#include "Pelmora.Core.Application/Commerce/ITruckLedgerPersistence.h"
#include "Pelmora.Core.Application/Commerce/WalletSnapshot.h"

namespace Pelmora::Core::Application {

enum class CurrencyExchangeOutcome { NotEvaluated = 0, Applied = 1, InsufficientFunds = 2 };

struct CurrencyExchangeCommitResult {
    SaveCommitStatus Status;
    CurrencyExchangeOutcome Outcome;
    // Becomes the page's current wallet even if the exchange was refused or stale.
    WalletSnapshot Snapshot;
};

class IGemToCoinExchangeLedger {
public:
    virtual ~IGemToCoinExchangeLedger() = default;

    // Returns the price of new exchanges; null if the game offers none.
    virtual std::shared_ptr<const GemToCoinExchangePolicy> CurrentExchangePolicy() const = 0;
    virtual Platform::Task<WalletSnapshot> LoadWalletAsync(Platform::CancellationToken token = {}) = 0;
    // A retry repeats the first four arguments unchanged, so operationId identifies the exchange
    // across attempts. A new submit after a refusal asks the generator for another id.
    virtual Platform::Task<CurrencyExchangeCommitResult> ExchangeGemsForCoinsAsync(std::string operationId,
        std::int64_t expectedLedgerRevision, std::int64_t gemAmount, std::string policyFingerprint,
        Platform::CancellationToken token = {}) = 0;
};

}  // namespace Pelmora::Core::Application
