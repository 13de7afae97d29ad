/*
 * Counts runs, purchases that raise a truck's stars, and rewarded ads for the daily tasks, with a
 * receipt that links each counted event to its ledger entry. The functions that record a source
 * build an event and pass it to RecordDailySource, which saves the progress and the receipt in one
 * transaction. The ledger entry must exist by then, because the receipt copies its sequence and
 * identity. Repeated operations are compared with their receipt and never counted again.
 * LedgerChecks::ValidateDailySources checks that entries, receipts and progress agree.
 */
#include "Pelmora.Ledger/Transactions/DailySources.h"

#include <algorithm>
#include <ranges>

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Pelmora.Ledger/Transactions/DailyRewards.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Ledger {

using namespace Core::Domain;
namespace DailyRewardSaveCodec = Core::Application::DailyRewardSaveCodec;
using Core::Application::DailyRewardSourceContext;
using Core::Application::JsonValue;
using Platform::InvalidDataException;
using Platform::RequireData;

namespace {

constexpr std::string_view Root = "dailyRewardSources";
constexpr std::int64_t Version = 1;

// The id can be computed again from the operation id, which lets ReadReceipt reject a receipt
// stored under the wrong operation. CheckDailyProgress demands a receipt for each event whose id
// has this prefix, so events without a ledger entry, such as check-ins, must not use it.
std::string EventId(std::string_view operationId) {
    return std::string(DailySources::EventPrefix) + Platform::Sha256Hex(operationId);
}

// Whether a run, purchase or watched ad counts for the daily tasks: not if it is saved a day late.
bool CanRecord(const DailySources::Context& context) {
    return context && context->CanRecord();
}

// Whether a repeated operation belongs to the same day as the recorded event. Always true if the day of the repeated
// operation is unknown.
bool IsSameDay(const DailyRewardEvent& recorded, const DailySources::Context& context) {
    return !context || recorded.Day == *context->OriginalDay.Day;
}

// A truck's stars before and after the purchase of an item.
struct StarsOfPurchase {
    std::int32_t Before, After;

    StarsOfPurchase(
        const LedgerEntry& purchase, const LedgerHistory& economy, const LedgerConfiguration& configuration) {
        const auto& catalog = configuration.ResolveEntryPurchaseCatalog(purchase.TruckId, purchase.CatalogFingerprint);
        // Compares the trucks just before and just after this entry: for entry 12, the states at
        // 11 and 12. Both ratings use the catalog recorded in the entry, so that a later catalog
        // does not change the result.
        Before = economy.OwnershipAt(purchase.Sequence - 1).StarRating(catalog);
        After = economy.OwnershipAt(purchase.Sequence).StarRating(catalog);
    }
};

// Counts a run, purchase or watched ad for the daily tasks. The caller must check CanRecord first.
void RecordDailySource(LedgerTransaction& save, const LedgerEntry& entry, const DailyRewardSourceContext& context,
    const DailyRewardEvent& event) {
    const auto daily = DailyRewards::PrepareDaily(save, *context.CurrentDay->Day);
    // If the time zone has changed, neither progress nor a receipt is saved. The ledger entry
    // stays in the transaction, so the run, purchase or reward itself remains valid.
    if (daily.IsDayRejected()) return;
    auto transition = DailyRewardPolicy::RecordEvent(daily.State, event);
    // The ledger entry is new, so its event must be new too and must change the progress.
    RequireData(transition.HasMutation(), "A new source transaction conflicts with daily progress.");
    // This also saves a day that PrepareDaily has just begun, because the whole state is replaced.
    // The revision goes up by one, for example from 7 to 8.
    save.Set(Core::Application::DailyRewardSaveRecord{
        std::move(transition.NextState), Platform::CheckedAdd(daily.Revision, 1)});
    // Progress and receipt belong together. CheckDailyProgress rejects progress without its
    // receipt, and CheckDailySource rejects a receipt of the current day without its progress.
    save.Add(DailySourceReceipt{
        entry.OperationId, entry.Sequence, entry.SourceIdentity, context.OriginalDay.SourceVersion, event});
}

DailySourceReceipt ReadReceipt(const JsonValue& node, const Platform::SharedText& operationId) {
    const auto sequence = node.ReadInteger("sourceSequence");
    const auto identity = node.ReadSharedText("sourceIdentity"), version = node.ReadSharedText("timeSourceVersion");
    const auto stateJson = node.ReadText("eventStateJson");
    // The receipt must have exactly these four fields. Whoever adds a field in Write must also
    // change this count, and consider receipts that are already saved without it.
    RequireData(
        node.Members().size() == 4 && sequence > 0 && identity && version && !Platform::IsBlank(*version) && stateJson,
        "Daily source receipt has missing or invalid fields.");
    auto event = DailyRewardSaveCodec::ReadSingleEvent(*stateJson);
    RequireData(
        event && event->Id == EventId(operationId), "Daily source receipt must contain one exact stable source event.");
    return {operationId, *sequence, *identity, *version, std::move(*event)};
}

}  // namespace

void DailySources::RecordDailyRoundSource(
    LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t stars, const Context& context) {
    if (!CanRecord(context)) return;
    // A run with 0 stars is recorded too, but `stars > 0` then marks it as not successful.
    RecordDailySource(save, settlement, *context,
        DailyRewardEvent::RoundCompleted(*context->OriginalDay.Day, EventId(settlement.OperationId),
            std::string(settlement.SourceTruck()), stars > 0, stars));
}

void DailySources::RecordVerifiedReward(LedgerTransaction& save, const LedgerEntry& reward, const Context& context) {
    if (!CanRecord(context)) return;
    RecordDailySource(save, reward, *context,
        DailyRewardEvent::VerifiedPostGameReward(
            *context->OriginalDay.Day, EventId(reward.OperationId), std::string(reward.SourceTruck())));
}

void DailySources::RecordDailyPurchaseSource(
    LedgerTransaction& save, const LedgerEntry& purchase, const Context& context) {
    // The ledger can also contain purchases that were not applied. These change no stars.
    if (!CanRecord(context) || !purchase.IsApplied()) return;
    const StarsOfPurchase stars(purchase, save.Economy(), save.Configuration());
    // Only a higher rating counts: from 2 to 3 stars is recorded, from 2 to 2 is not. The rating
    // after the purchase is read at the purchase's own sequence, so the entry must already be in
    // the ledger.
    if (stars.Before >= stars.After) return;
    RecordDailySource(save, purchase, *context,
        DailyRewardEvent::PermanentTruckStarUpgrade(
            *context->OriginalDay.Day, EventId(purchase.OperationId), purchase.TruckId, stars.Before, stars.After));
}

void DailySources::ValidateDailyRoundReplay(const LedgerTransaction& save, const std::string& operationId,
    std::string_view truckId, std::int32_t stars, const Context& context) {
    const auto receipt = save.Journals().DailySources.Find(operationId);
    // Without a receipt, the run was not counted the first time, for example because it was saved
    // a day late. That is valid, and the replay does not count it now.
    if (!receipt) return;
    const auto& event = receipt->Event;
    RequireData(event.Kind == DailyRewardEventKind::RoundCompleted && event.TruckId == truckId &&
            event.Stars == stars && IsSameDay(event, context),
        "Settlement replay conflicts with its original daily source receipt.");
}

void DailySources::ValidateVerifiedDailyReplay(
    const LedgerTransaction& save, const std::string& operationId, const Context& context) {
    const auto receipt = save.Journals().DailySources.Find(operationId);
    if (!receipt) return;
    // Only the day is compared here. CreditVerifiedPostGameRewardAsync has already compared the
    // proof, the run and the truck before it calls this.
    RequireData(IsSameDay(receipt->Event, context), "Reward replay cannot change its original completion day.");
}

void DailySources::ValidateDailyPurchaseReplay(
    const LedgerTransaction& save, const std::string& operationId, std::string_view truckId, const Context& context) {
    const auto receipt = save.Journals().DailySources.Find(operationId);
    if (!receipt) return;
    const auto& event = receipt->Event;
    // The stars are not compared, because the caller does not pass them. CheckDailySource computes
    // them from the ownership history.
    RequireData(event.Kind == DailyRewardEventKind::PermanentTruckStarUpgrade && event.TruckId == truckId &&
            IsSameDay(event, context),
        "Purchase replay conflicts with its original daily source receipt.");
}

LedgerJournals::DailySourceList DailySources::Read(const Core::Application::SaveGamePayloadDocument& document) {
    LedgerJournals::DailySourceList receipts;
    const auto* root = document.Find({Root});
    // A save without this object is valid and has no receipts. An object that exists must have
    // exactly the version and the receipts.
    if (!root) return receipts;
    const auto* stored = root->FindObject("receipts");
    RequireData(root->Members().size() == 2 && root->ReadInteger("schemaVersion") == Version && stored,
        "Daily sources require an exact supported versioned object.");
    for (const auto& [name, node] : stored->Members()) {
        RequireData(
            Core::Application::Identifiers::IsOperationId(name), "Economy ledger contains an invalid operation ID.");
        receipts.Add(ReadReceipt(node, name));
    }
    return receipts;
}

// Writes the four fields that ReadReceipt demands. The version is set with each receipt, because a
// save may not contain the object before its first receipt.
void DailySources::Write(Core::Application::SaveGamePayloadDocument& document, const DailySourceReceipt& receipt) {
    document.SetInt64({Root}, "schemaVersion", Version);
    document.Set({Root, "receipts"}, receipt.OperationId,
        JsonValue::Object({
            {"sourceSequence", receipt.Sequence},
            {"sourceIdentity", receipt.SourceIdentity},
            {"timeSourceVersion", receipt.TimeSourceVersion},
            {"eventStateJson", DailyRewardSaveCodec::WriteSingleEvent(receipt.Event)},
        }));
}

namespace {

void CheckDailySource(const DailySourceReceipt& receipt, const LedgerEntry& entry, const LedgerJournals& journals,
    const LedgerConfiguration& configuration) {
    const auto& event = receipt.Event;
    // Needs a daily state. ValidateDailySources has already thrown by now if there are receipts
    // without one.
    const auto& state = *journals.DailyRewards.State;
    RequireData(receipt.Sequence == entry.Sequence && receipt.SourceIdentity == entry.SourceIdentity,
        "Daily source receipt does not match its immutable economy source.");
    RequireData(entry.IsApplied() && event.Day.LockedTimeZoneIdentity == state.Day().LockedTimeZoneIdentity,
        "Daily source outcome or original day is invalid.");
    switch (event.Kind) {
        case DailyRewardEventKind::RoundCompleted:
            RequireData(entry.Kind == LedgerOperationKind::Credit && entry.Currency == TruckWalletCurrency::Coin &&
                    LedgerReasons::IsSettlement(entry.Reason) && event.TruckId == entry.SourceTruck(),
                "Daily round source is not a matching settled round.");
            break;
        case DailyRewardEventKind::VerifiedPostGameReward: {
            // The ledger reason alone is not enough. The ad journal must also have the receipt of
            // this reward, which contains the proof.
            const auto reward = journals.Interstitial.Sources().Find(entry.OperationId);
            RequireData(entry.Kind == LedgerOperationKind::Credit && entry.Reason == LedgerReasons::VerifiedAdReward &&
                    event.TruckId == entry.SourceTruck() && reward && reward->IsReward,
                "Daily bonus is missing its verified completion and actual atomic grant.");
            break;
        }
        case DailyRewardEventKind::PermanentTruckStarUpgrade: {
            RequireData(entry.Kind == LedgerOperationKind::ShopPurchase && entry.TruckId == event.TruckId,
                "Daily upgrade source is not a matching successful purchase.");
            // Computes the stars in the same way as RecordDailyPurchaseSource did. A change to
            // StarsOfPurchase can therefore make receipts in existing saves fail here.
            const StarsOfPurchase stars(entry, journals.Economy, configuration);
            RequireData(stars.Before == event.PreviousTruckStars && stars.After == event.CurrentTruckStars,
                "Daily upgrade rating differs from the source ownership history.");
            break;
        }
        // A check-in has no ledger entry, so a receipt for one cannot be valid.
        case DailyRewardEventKind::CheckIn: throw InvalidDataException("This source bridge cannot prove check-in.");
    }
    // The state has the progress of one day only. Receipts of other days stay in the save, but can
    // only be compared with the ledger.
    if (event.Day == state.Day()) {
        const auto progress = state.Events().Find(event.Id);
        RequireData(progress && progress->Matches(event),
            "Current-day source and daily progress must have been saved atomically.");
    }
}

// Throws if a run, purchase or watched ad counts for the daily tasks, but `receipts` has no record of it.
void CheckDailyProgress(const DailyRewardState& state, const LedgerJournals::DailySourceList& receipts) {
    const auto isSource = [](const auto& event) { return event->Id.starts_with(DailySources::EventPrefix); };
    // Avoids building the list below if no event came from the ledger, for example if the player
    // has only checked in.
    if (std::ranges::none_of(state.Events(), isSource)) return;
    // The journal finds receipts by operation id, but progress has only event ids, so this list
    // makes the day's receipts available by event id.
    Platform::RecordList<DailySourceReceipt, &DailySourceReceipt::EventId> receiptsOfDay;
    for (const auto& receipt : receipts)
        if (receipt->Event.Day == state.Day()) receiptsOfDay.Add(receipt);
    for (const auto& event : state.Events() | std::views::filter(isSource)) {
        const auto receipt = receiptsOfDay.Find(event->Id);
        RequireData(
            receipt && receipt->Event.Matches(*event), "Daily progress is missing its original source receipt.");
    }
}

bool MayHaveNewClaim(const LedgerJournals& journals, const LedgerJournals& checked) {
    const auto& entries = journals.Economy.Entries();
    // Compares the pointers, not the contents. A new state with the same contents only causes an
    // extra check, while a changed state in a new object is never missed.
    if (journals.DailyRewards.State != checked.DailyRewards.State) return true;
    // A new claim in the ledger needs a check even if the state is the same, because the state may
    // then lack that claim.
    for (auto i = checked.Economy.Entries().Size(); i < entries.Size(); ++i)
        if (entries[i].OperationId.starts_with(DailyRewards::ClaimPrefix)) return true;
    return false;
}

}  // namespace

void LedgerChecks::ValidateDailySources(
    const LedgerJournals& journals, const LedgerJournals* checked, const LedgerConfiguration& configuration) {
    const auto& receipts = journals.DailySources;
    const auto* state = journals.DailyRewards.State.get();
    const auto& entries = journals.Economy.Entries();
    const std::size_t firstEntry = checked ? checked->Economy.Entries().Size() : 0;
    RequireData(state || receipts.Empty(), "Daily source receipts exist without their daily state.");
    // Whether to check now that each claimed daily reward has its ledger entry. If no run, purchase or ad has counted
    // for daily tasks in a newly loaded save, PrepareDaily checks this later.
    const bool checksClaims = checked ? MayHaveNewClaim(journals, *checked) : !receipts.Empty();
    if (checksClaims) DailyRewards::ValidateDailyCredits(state, journals.Economy, configuration, firstEntry);
    if (!receipts.Empty()) {
        for (auto i = firstEntry; i < entries.Size(); ++i)
            if (const auto receipt = receipts.Find(entries[i].OperationId))
                CheckDailySource(*receipt, entries[i], journals, configuration);
        // The loop above starts from ledger entries, so it cannot see a receipt whose operation id
        // is in no entry. This loop finds those among the new receipts.
        for (auto i = checked ? checked->DailySources.Size() : 0; i < receipts.Size(); ++i)
            RequireData(
                entries.Contains(receipts[i].OperationId), "Daily source receipt is missing its economy transaction.");
    }
    // Checks the whole day even if `checked` is given, because each recorded event replaces the
    // entire state, including the progress that was checked before.
    if (state) CheckDailyProgress(*state, receipts);
}

}  // namespace Pelmora::Ledger
