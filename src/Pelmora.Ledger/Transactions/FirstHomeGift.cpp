/*
 * Tracks whether the player has entered gameplay, has seen the gift and has claimed it, in a save
 * record with its own revision. The two marking methods save only when the state changes. A claim
 * needs gameplay entry but not the shown mark, and it adds the coin credit and the claimed record
 * in the same transaction. The validation then requires that record and credit agree, so neither
 * may be written without the other.
 */
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Journal/LedgerArguments.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

// The one-time gift that the home page offers after the player's first run.
namespace Pelmora::Ledger {

using Core::Application::FirstHomeGiftCommitResult;
using Core::Application::FirstHomeGiftLedgerSnapshot;
using Core::Application::FirstHomeGiftSaveRecord;
using Core::Domain::FirstHomeGiftState;
using Platform::InvalidDataException;
using Platform::Task;
using Status = Core::Application::FirstHomeGiftCommitStatus;
namespace Policy = Core::Domain::FirstHomeGiftPolicy;

namespace {

// The id is the same for every gift table, so a new table does not let the player claim a second
// time.
constexpr std::string_view CreditId = "gift.first-home.v1";

// The reason names the gift table, which lets the validation match the paid coins with the table
// they came from.
std::string CreditReason(const Core::Domain::FirstHomeGift& gift) {
    return std::string(LedgerReasons::FirstHomeGiftStart) + gift.Id;
}

FirstHomeGiftLedgerSnapshot Snapshot(const LedgerTransaction& save) {
    const auto& gift = save.Journals().FirstHomeGift;
    return {gift.State, gift.Revision, save.Wallet()};
}

FirstHomeGiftCommitResult Mark(LedgerTransaction& save, const FirstHomeGiftState& next) {
    const auto& gift = save.Journals().FirstHomeGift;
    // Repeating a mark neither saves nor raises the revision, so it does not make a pending claim
    // stale.
    if (next == gift.State) return {Status::AlreadyApplied, Snapshot(save)};
    // The credit's sequence and identity are carried over, so a mark made after the claim keeps
    // the link to the ledger entry.
    save.Set(FirstHomeGiftSaveRecord(next, gift.Revision + 1, gift.CreditSequence, gift.CreditIdentity));
    return {Status::Applied, Snapshot(save)};
}

}  // namespace

Task<FirstHomeGiftLedgerSnapshot> EconomyLedger::LoadFirstHomeGiftAsync(Token token) {
    return context->Run([](LedgerTransaction& save) { return Snapshot(save); }, std::move(token));
}

Task<FirstHomeGiftCommitResult> EconomyLedger::MarkGameplayEnteredAsync(Token token) {
    return context->Run(
        [](LedgerTransaction& save) {
            return Mark(save, Policy::RecordGameplayEntry(save.Journals().FirstHomeGift.State));
        },
        std::move(token));
}

Task<FirstHomeGiftCommitResult> EconomyLedger::MarkFirstHomeGiftActuallyShownAsync(Token token) {
    return context->Run(
        [](LedgerTransaction& save) -> FirstHomeGiftCommitResult {
            const auto& state = save.Journals().FirstHomeGift.State;
            if (!state.GameplayEntered) return {Status::NotEligible, Snapshot(save)};
            return Mark(save, Policy::RecordActuallyShown(state));
        },
        std::move(token));
}

Task<FirstHomeGiftCommitResult> EconomyLedger::ClaimFirstHomeGiftAsync(
    std::int64_t expectedGiftRevision, std::int64_t expectedLedgerRevision, Token token) {
    LedgerArguments::RequireRevision(expectedGiftRevision);
    LedgerArguments::RequireRevision(expectedLedgerRevision);
    const auto claim = [=](LedgerTransaction& save) -> FirstHomeGiftCommitResult {
        // This is a copy, so the state and revision used after the credit is added are still those
        // that were checked here.
        const auto gift = save.Journals().FirstHomeGift;
        // Comes before the revision check, so repeating a successful claim with its old revisions
        // returns AlreadyApplied and not a stale status.
        if (gift.State.Claimed) return {Status::AlreadyApplied, Snapshot(save)};
        if (!gift.State.GameplayEntered) return {Status::NotEligible, Snapshot(save)};
        if (gift.Revision != expectedGiftRevision || save.Economy().Revision() != expectedLedgerRevision)
            return {Status::StaleExpectedRevision, Snapshot(save)};
        // The record says that the gift is unclaimed, so an entry with this id contradicts it.
        // Throwing prevents a second payment.
        if (save.Find(CreditId))
            throw InvalidDataException("The stable first-home gift identity is already used by another transaction.");
        // New claims pay from the newest table, while the validation accepts any configured table.
        // Older tables must stay configured for players who were paid from them.
        const auto& giftTable = *save.Configuration().Options().FirstGifts.Newest();
        const auto& entry = save.Add({
            .OperationId = std::string(CreditId),
            .Amount = giftTable.Coins,
            .CoinDelta = giftTable.Coins,
            .Reason = CreditReason(giftTable),
        });
        // Must follow the credit, because the record stores the sequence and source identity that
        // the new entry received.
        save.Set(FirstHomeGiftSaveRecord(
            Policy::Claim(gift.State), gift.Revision + 1, entry.Sequence, entry.SourceIdentity));
        return {Status::Applied, Snapshot(save)};
    };
    co_return co_await context->Run(claim, std::move(token));
}

void LedgerChecks::ValidateFirstHomeGiftState(
    const LedgerJournals& journals, const LedgerJournals* checked, const LedgerConfiguration& configuration) {
    const auto& gift = journals.FirstHomeGift;
    const auto& entries = journals.Economy.Entries();
    // Counts how often the gift was paid. The entries in `checked` were counted earlier and are not searched again.
    int credits = checked && checked->FirstHomeGift.State.Claimed;
    // If `checked` holds 10 entries, the search starts at index 10 and its claimed flag stands for
    // the one credit among them. Without `checked`, it starts at 0.
    for (auto i = checked ? checked->Economy.Entries().Size() : 0; i < entries.Size(); ++i)
        credits += entries[i].Reason.starts_with(LedgerReasons::FirstHomeGiftStart);
    if (!gift.State.Claimed) {
        if (credits > 0) throw InvalidDataException("A first-home gift credit is missing its atomic claimed receipt.");
        return;
    }
    const auto* entry = journals.Economy.Find(CreditId, gift.CreditSequence);
    // Reads the entry without a null check, so it may run only after the test of `entry` below.
    const auto matchesEntry = [&](const auto& table) {
        return entry->Reason == CreditReason(*table) && entry->Amount == table->Coins;
    };
    const bool isGiftCredit = entry && std::ranges::any_of(configuration.Options().FirstGifts, matchesEntry) &&
        entry->SourceIdentity == gift.CreditIdentity && entry->Kind == LedgerOperationKind::Credit &&
        entry->IsApplied() && entry->Currency == TruckWalletCurrency::Coin && entry->TruckId.empty();
    // Both conditions are needed: a record that matches its credit is still rejected if the ledger
    // contains a second gift credit.
    if (credits != 1 || !isGiftCredit)
        throw InvalidDataException("First-home gift receipt differs from its unique durable reward credit.");
}

}  // namespace Pelmora::Ledger
