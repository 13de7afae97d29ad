/*
 * Adds coins or gems for a reason that the caller gives, and checks the credits in the ledger.
 * CreditAsync checks its arguments before the transaction starts. It then replays a known
 * operation id, or adds a new entry if the expected revision is still current.
 * LedgerRules::CheckCredit also covers credits that CreditAsync refuses to write, such as verified
 * ad rewards, so a new kind of credit must fit its rules too.
 */
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

// Coins and gems that the player receives, such as gifts.
namespace Pelmora::Ledger {

using Platform::ArgumentException;
using Platform::InvalidDataException;
using Platform::RequireData;

namespace {

// Throws if the reason is reserved for another function, such as the one that pays for watched ads.
void RejectReservedReason(std::string_view reason) {
    if (reason == LedgerReasons::VerifiedAdReward || LedgerReasons::IsAdRound(reason) ||
        LedgerReasons::IsTravelRound(reason))
        throw ArgumentException("Reserved advertising source reasons require their atomic source entry.", "reason");
    // Compares only the start, so it refuses every reason that begins with this text.
    if (reason.starts_with(LedgerReasons::FirstHomeGiftStart))
        throw ArgumentException("The first-home gift reason requires its atomic claimed receipt.", "reason");
}

}  // namespace

Platform::Task<LedgerCommitResult> EconomyLedger::CreditAsync(std::string operationId,
    std::int64_t expectedLedgerRevision, TruckWalletCurrency currency, std::int64_t amount, std::string reason,
    Token token) {
    LedgerArguments::RequireOperation(operationId, expectedLedgerRevision);
    Platform::RequireAtLeast(amount, 1, "amount");
    LedgerArguments::RequireReason(reason);
    RejectReservedReason(reason);

    const auto credit = [=](LedgerTransaction& save) {
        // The id alone does not make a replay. If 50 coins were paid under this id, a call for 60
        // throws and pays nothing.
        if (const auto recorded = save.Find(operationId)) {
            if (recorded->Kind != LedgerOperationKind::Credit || !recorded->IsApplied() ||
                recorded->Currency != currency || recorded->Amount != amount || recorded->Reason != reason)
                throw InvalidDataException("Credit replay does not match its durable ledger entry.");
            return save.Replay(*recorded);
        }
        if (save.Economy().Revision() != expectedLedgerRevision) return save.Stale();
        LedgerEntryFields entry{.OperationId = operationId, .Currency = currency, .Amount = amount, .Reason = reason};
        // The entry must already have its currency, because SetDelta gets only the amount.
        // CheckCredit later compares the resulting change with both.
        entry.SetDelta(amount);
        return save.Record(std::move(entry));
    };
    co_return co_await context->Run(credit, std::move(token));
}

void LedgerRules::CheckCredit(
    const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration) {
    // A stored credit may be 0, although CreditAsync demands at least 1, because other functions
    // write credits too.
    RequireData(entry.IsApplied() && entry.Amount >= 0 && entry.ItemId.empty() && entry.CatalogFingerprint.empty() &&
            entry.TruckLevel == 0,
        "Credit entry fields are inconsistent.");
    // A reason has the same form as an operation id.
    RequireData(Core::Application::Identifiers::IsOperationId(entry.Reason),
        "Economy ledger contains an invalid credit reason.");
    if (!entry.TruckId.empty()) {
        configuration.Trucks().RequireStored(entry.TruckId, "Credit references an unknown truck.");
        // Only runs and ad rewards may name a truck, and the player must have owned it before this
        // entry. CreditAsync leaves the truck empty.
        RequireData(before.Ownership().OwnsTruck(entry.TruckId) &&
                (LedgerReasons::IsSettlement(entry.Reason) || entry.Reason == LedgerReasons::RewardedMatch ||
                    entry.Reason == LedgerReasons::VerifiedAdReward),
            "Truck-scoped credit provenance is invalid.");
    }
    RequireData(entry.ChangesBalanceBy(entry.Amount), "Credit deltas do not match their currency and amount.");
}

}  // namespace Pelmora::Ledger
