/*
 * Runs one ledger operation on the save as a unit. ApplyAsync opens the save, then a worker thread
 * loads the checked journals, runs the operation and checks the outcome; only after that is the
 * new document put into the save and committed. The journals and the document hold the same data
 * in two forms, so each Add and Set updates both. The last checked journals stay cached, which
 * lets Load skip reading and checking while the relevant parts of the save and the configuration
 * are unchanged.
 */
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

#include <future>

#include "Pelmora.Ledger/Journal/LedgerSaveCodec.h"
#include "Pelmora.Ledger/Transactions/DailySources.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Pelmora::Ledger {

using namespace Core::Application;

namespace {

// The parts of the save that the ledger's checks read.
constexpr std::string_view CheckedRoots[] = {
    LedgerSaveCodec::Root, "dailyRewards", "dailyRewardSources", "interstitialPolicy", "travel", "firstHomeGift"};

// Reads the journals in parallel, because a long history takes time.
LedgerJournals ReadJournals(const SaveGamePayloadDocument& document, const LedgerConfiguration& configuration) {
    // The async policy starts each read at once instead of delaying it until get(). Such a future
    // waits in its destructor, so the references that the lambdas capture stay valid even if
    // another read throws.
    const auto begin = [](auto read) { return std::async(std::launch::async, read); };
    const auto& tables = configuration.Options();
    auto dailySources = begin([&] { return DailySources::Read(document); });
    auto interstitial = begin([&] { return InterstitialSaveCodec::Read(document, tables.AdPolicies); });
    auto travel = begin([&] { return TravelSaveCodec::Read(document, tables.Locations); });
    // If several journals are damaged, the first of them in this list determines the error message.
    return {
        .Economy = LedgerSaveCodec::Read(document, configuration),
        .DailySources = dailySources.get(),
        .DailyRewards = DailyRewardSaveCodec::Read(document, tables.DailyTasks),
        .Interstitial = interstitial.get(),
        .Travel = travel.get(),
        .FirstHomeGift = FirstHomeGiftSaveCodec::Read(document),
    };
}

// `checked` holds the journals that passed these checks before the operation, or is null after a
// fresh read, when there are none to compare with.
void Check(const LedgerJournals& journals, const LedgerJournals* checked, const LedgerConfiguration& configuration) {
    LedgerChecks::ValidateDailySources(journals, checked, configuration);
    LedgerChecks::ValidateInterstitialSources(journals, checked, configuration);
    LedgerChecks::ValidateTravelState(journals, checked, configuration);
    LedgerChecks::ValidateFirstHomeGiftState(journals, checked, configuration);
}

}  // namespace

// What the worker hands back to ApplyAsync. The exception travels as a value, so that Loaded is
// not lost when the operation fails.
struct LedgerTransaction::Step {
    std::shared_ptr<const Verified> Loaded;
    std::shared_ptr<const Verified> Next;  // null if there is nothing to save
    std::exception_ptr Failure;
};

Platform::Task<> LedgerContext::RunAsync(Operation operation, Platform::CancellationToken token) const {
    Platform::ReleaseOnWorker(co_await ApplyAsync(std::move(operation), std::move(token)));
}

Platform::Task<LedgerTransaction::OldState> LedgerContext::ApplyAsync(
    Operation operation, Platform::CancellationToken token) const {
    auto save = co_await SaveGameTransaction::BeginAsync(Save, token);
    // A reference to the shared cache, so the assignments below are seen by the next operation.
    // The lambda captures a copy of the pointer and does not touch the shared one from the worker.
    auto& cached = Save.Repository->Synchronization()->Companion<LedgerTransaction::Cache>().Value;
    const auto step =
        co_await Platform::RunOnWorker([this, operation, cached, document = save.Document, revision = save.Revision()] {
            LedgerTransaction::Step result;
            try {
                result.Loaded = LedgerTransaction::Load(document, Configuration, cached);
                LedgerTransaction transaction(Configuration, *result.Loaded, revision);
                operation(transaction);
                // An operation that only reads leaves `next` null and skips both the final checks
                // and the commit.
                if (transaction.next) result.Next = transaction.Finish();
            } catch (...) {
                result.Failure = std::current_exception();
            }
            return result;
        });
    // If loading itself has failed, Loaded is null and this empties the cache.
    cached = step.Loaded;  // even if `operation` has failed: the next transaction need not check this data again
    if (step.Failure) std::rethrow_exception(step.Failure);
    if (!step.Next) co_return LedgerTransaction::OldState{};
    save.Document = step.Next->Document;
    co_await save.CommitAsync(token);
    // Must come after the commit: if that throws, the cache still holds the journals of the state
    // before the operation.
    cached = step.Next;
    co_return LedgerTransaction::OldState{save.Envelope(), step.Loaded};
}

std::shared_ptr<const LedgerTransaction::Verified> LedgerTransaction::Load(SaveGamePayloadDocument document,
    const LedgerConfiguration& configuration, std::shared_ptr<const Verified> cached) {
    // Only the roots that the checks read are compared, so a change elsewhere in the save does not
    // force the journals to be read again.
    const bool isCurrent = cached && cached->Configuration == configuration.Identity() &&
        document.HasEqualRoots(cached->Document, CheckedRoots);
    auto journals = isCurrent ? cached->Journals : nullptr;
    if (!journals) {
        journals = std::make_shared<const LedgerJournals>(ReadJournals(document, configuration));
        constexpr const LedgerJournals* NoneChecked = nullptr;
        Check(*journals, NoneChecked, configuration);
    }
    // Wraps the current document even if the journals come from the cache, because its other roots
    // may differ from the cached document.
    return std::make_shared<const Verified>(std::move(document), configuration.Identity(), std::move(journals));
}

// Requires `next` to be set. The loaded journals go along as the state that was already checked.
std::shared_ptr<const LedgerTransaction::Verified> LedgerTransaction::Finish() const {
    Check(*next, loaded.get(), configuration);
    return std::make_shared<const Verified>(document, configuration.Identity(), next);
}

// Copies the journals on the first change and returns the same copy afterwards. The loaded ones
// are shared with the cache and must stay as they were in case the operation fails.
LedgerJournals& LedgerTransaction::Edit() {
    if (!next) {
        // The sum is discarded here, but SaveGameRevision relies on it being possible: once
        // something changes, a loaded revision of 7 is reported as 8.
        Platform::CheckedAdd(loadedRevision, 1);  // throws if the revision is already the highest possible number
        next = std::make_shared<LedgerJournals>(*loaded);
    }
    return *next;
}

SaveGamePayloadDocument& LedgerTransaction::EditDocument() {
    // Marks the save as changed. Without this, ApplyAsync would find `next` null and drop the edit
    // to the document.
    Edit();
    return document;
}

LedgerSnapshot LedgerTransaction::Snapshot() const {
    const auto& ownership = Economy().Ownership();
    LedgerSnapshot::ItemIdsByTruck itemIds;
    // The index creates a list even if `owned` is empty, so a truck without items still appears in
    // the snapshot.
    for (const auto& [truckId, owned] : ownership.PurchasedItemIds) itemIds[truckId].assign(owned.begin(), owned.end());
    return {Economy().Revision(), Economy().CoinBalance(), Economy().GemBalance(), std::move(itemIds),
        {ownership.TruckIds.begin(), ownership.TruckIds.end()}, SaveGameRevision()};
}

// Combines the outcome recorded the first time with the balances of now, which later entries may
// have changed.
LedgerCommitResult LedgerTransaction::Replay(const LedgerEntry& recorded) const {
    return {SaveCommitStatus::AlreadyApplied, recorded.Outcome, Snapshot()};
}

LedgerCommitResult LedgerTransaction::Stale() const {
    return {SaveCommitStatus::StaleExpectedRevision, TruckPurchaseOutcome::NotEvaluated, Snapshot()};
}

LedgerCommitResult LedgerTransaction::Record(LedgerEntryFields entry) {
    Add(std::move(entry));
    return Applied();
}

LedgerCommitResult LedgerTransaction::Applied() const {
    return {SaveCommitStatus::Applied, Economy().Entries().Last().Outcome, Snapshot()};
}

const LedgerEntry& LedgerTransaction::Add(LedgerEntryFields entry) {
    auto& economy = Edit().Economy;
    // Overwrites any sequence that the caller has set. After 4 entries the next one gets 5.
    entry.Sequence = economy.Revision() + 1;
    economy.Add(std::make_shared<const LedgerEntry>(std::move(entry)), configuration);
    // Has to follow the Add above, because it takes the last entry and the new totals from the
    // history.
    LedgerSaveCodec::WriteLast(document, economy);
    return economy.Entries().Last();
}

void LedgerTransaction::Add(DailySourceReceipt receipt) {
    // Written first, because the next line moves the receipt away.
    DailySources::Write(document, receipt);
    Edit().DailySources.Add(std::move(receipt));
}

// Replaces the whole journal in both forms, as the other overloads of Set do. The document is
// written before the move empties the argument, and Edit makes sure that the change is saved.
void LedgerTransaction::Set(DailyRewardSaveRecord journal) {
    DailyRewardSaveCodec::Write(document, journal);
    Edit().DailyRewards = std::move(journal);
}

void LedgerTransaction::Set(InterstitialSaveRecord journal) {
    InterstitialSaveCodec::Write(document, journal);
    Edit().Interstitial = std::move(journal);
}

void LedgerTransaction::Set(TravelSaveRecord journal) {
    TravelSaveCodec::Write(document, journal);
    Edit().Travel = std::move(journal);
}

void LedgerTransaction::Set(FirstHomeGiftSaveRecord journal) {
    FirstHomeGiftSaveCodec::Write(document, journal);
    Edit().FirstHomeGift = std::move(journal);
}

}  // namespace Pelmora::Ledger
