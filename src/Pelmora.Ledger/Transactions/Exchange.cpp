/*
 * Exchanges gems for coins at the rate of a policy that is named by its fingerprint. A request is
 * first matched against an entry with the same operation id, then against the expected revision
 * and the current policy, and only then evaluated and recorded. The check of a stored entry
 * computes its outcome again with the same function, using the history before that entry. A change
 * to that calculation therefore also affects entries that are already saved.
 */
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"
#include "Platform.Base/Sha256.h"

// The player exchanges gems for coins. Each ledger entry names its exchange rate.
namespace Pelmora::Ledger {

using Core::Application::CurrencyExchangeCommitResult;
using Core::Application::CurrencyExchangeOutcome;
using Core::Application::GemToCoinExchangePolicy;
using Core::Application::WalletSnapshot;
using Platform::ArgumentException;
using Platform::InvalidDataException;
using Platform::Task;
using Outcome = TruckPurchaseOutcome;

namespace {

constexpr CurrencyExchangeOutcome ToExchangeOutcome(Outcome outcome) {
    switch (outcome) {
        case Outcome::NotEvaluated: return CurrencyExchangeOutcome::NotEvaluated;
        case Outcome::Applied: return CurrencyExchangeOutcome::Applied;
        case Outcome::InsufficientFunds: return CurrencyExchangeOutcome::InsufficientFunds;
        // Purchases have further outcomes that an exchange cannot have, so a result with one of
        // them is treated as damaged data.
        default: throw InvalidDataException("Unknown exchange outcome.");
    }
}

CurrencyExchangeCommitResult ProjectExchange(const LedgerCommitResult& result) {
    return {result.Status, ToExchangeOutcome(result.Outcome), result.Snapshot.Wallet()};
}

// Fills in whether the player has enough gems for the entry, and how the balances change.
void SetOutcome(LedgerEntryFields& entry, const GemToCoinExchangePolicy& policy, const LedgerHistory& economy) {
    // Computed even if the player has too few gems, so an amount whose coins overflow throws in
    // both cases.
    const auto coins = policy.GetCoinAmount(entry.Amount);
    // A balance equal to the amount is enough. With 5 gems, exchanging 5 is applied with a gem
    // change of -5, while exchanging 6 is insufficient and changes neither balance.
    const bool isAffordable = economy.GemBalance() >= entry.Amount;
    entry.Outcome = isAffordable ? Outcome::Applied : Outcome::InsufficientFunds;
    entry.CoinDelta = isAffordable ? coins : 0;
    entry.GemDelta = isAffordable ? -entry.Amount : 0;
}

}  // namespace

// The result is null if no policy is current, and new exchanges are then refused.
std::shared_ptr<const GemToCoinExchangePolicy> EconomyLedger::CurrentExchangePolicy() const {
    return context->Configuration.CurrentExchangePolicy();
}

Task<WalletSnapshot> EconomyLedger::LoadWalletAsync(Token token) {
    return context->Run([](LedgerTransaction& save) { return save.Wallet(); }, std::move(token));
}

Task<CurrencyExchangeCommitResult> EconomyLedger::ExchangeGemsForCoinsAsync(std::string operationId,
    std::int64_t expectedLedgerRevision, std::int64_t gemAmount, std::string policyFingerprint, Token token) {
    LedgerArguments::RequireOperation(operationId, expectedLedgerRevision);
    Platform::RequireAtLeast(gemAmount, 1, "gemAmount");
    if (!Platform::IsSha256Hex(policyFingerprint))
        throw ArgumentException("Exchange policy fingerprint must be a lowercase SHA-256.", "policyFingerprint");

    const auto exchange = [=](LedgerTransaction& save) {
        // A repeated request is answered before the revision and policy checks, so a retry still
        // works after the ledger has moved on or the policy has changed. The same id with another
        // amount or policy throws.
        if (const auto recorded = save.Find(operationId)) {
            if (recorded->Kind != LedgerOperationKind::GemToCoinExchange || recorded->Amount != gemAmount ||
                recorded->ExchangePolicyFingerprint != policyFingerprint)
                throw InvalidDataException("Exchange replay does not match its durable ledger entry.");
            return ProjectExchange(save.Replay(*recorded));
        }
        if (save.Economy().Revision() != expectedLedgerRevision) return ProjectExchange(save.Stale());
        const auto policy = save.Configuration().CurrentExchangePolicy();
        if (!policy)
            throw Platform::InvalidOperationException(
                "New gem-to-coin exchanges are disabled without an accepted current policy.");
        // The fingerprint ties the request to the rate it was made for. If the current policy is a
        // different one, the exchange throws instead of using another rate.
        if (policy->Fingerprint() != policyFingerprint)
            throw ArgumentException("The exchange policy quote is stale or unknown.", "policyFingerprint");
        LedgerEntryFields entry{
            .OperationId = operationId,
            .Kind = LedgerOperationKind::GemToCoinExchange,
            .Currency = TruckWalletCurrency::Gem,
            .Amount = gemAmount,
            .ExchangePolicyFingerprint = policyFingerprint,
        };
        SetOutcome(entry, *policy, save.Economy());
        // An exchange without enough gems is recorded too. Repeating its id is answered from that
        // entry, so a new attempt after earning gems needs a new id.
        return ProjectExchange(save.Record(std::move(entry)));
    };
    co_return co_await context->Run(exchange, std::move(token));
}

void LedgerRules::CheckGemToCoinExchange(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    // Searches the configured policies instead of only the current one, so an entry stays valid
    // after a newer policy replaces its own, as long as the old one remains configured.
    const auto policy = configuration.Options().ExchangePolicies.Find(entry.ExchangePolicyFingerprint);
    if (entry.Currency != TruckWalletCurrency::Gem || entry.Amount <= 0 || !policy)
        throw InvalidDataException("Exchange ledger policy, currency or amount is invalid.");
    // The amount is the only field that SetOutcome reads, so the other fields can stay at their
    // defaults.
    LedgerEntryFields expected{.Amount = entry.Amount};
    try {
        SetOutcome(expected, *policy, before);
    } catch (const Platform::OverflowException&) {
        // The amount comes from a stored entry here, so an overflow means damaged data and not a
        // bad request. The original exception is kept as the cause.
        throw InvalidDataException("Exchange ledger quote overflows.", std::current_exception());
    }
    if (entry.Outcome != expected.Outcome || entry.CoinDelta != expected.CoinDelta ||
        entry.GemDelta != expected.GemDelta)
        throw InvalidDataException("Exchange deltas or outcome do not match replayed history.");
}

}  // namespace Pelmora::Ledger
