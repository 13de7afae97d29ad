/*
 * Keeps the record of a review request in one node of the save document and joins it with the
 * milestone truck's current progress. LoadAsync and RecordAsync both begin a transaction and hand
 * it to Read, which checks the node strictly. RecordAsync writes exactly the fields that Read
 * demands, so a change to one needs the same change in the other.
 */
#include "Pelmora.Core.Application/Reviews/NativeReviewAttemptPersistenceService.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::RequireData;
using Platform::Task;
using enum NativeReviewAttemptState;

namespace {

using Service = NativeReviewAttemptPersistenceService;

constexpr std::string_view Node = "nativeReviewAttempt";
constexpr std::int64_t Version = 1;
constexpr std::string_view Schema = "schemaVersion", Revision = "revision", State = "state", Truck = "truckId",
                           Level = "milestoneLevel", Progress = "progressRevision";
constexpr std::string_view ReservedText = "reserved", AttemptedText = "requestAttempted";

// Without a node the result keeps its defaults, None and -1, but it still carries the truck's
// progress, which IsEligible needs.
NativeReviewAttemptSnapshot Read(const SaveGameTransaction& save) {
    NativeReviewAttemptSnapshot attempt{
        .Progress = TruckProgressDocumentCodec::Read(save.Document, Service::MilestoneTruckId, save.Revision())};
    const auto* node = save.Document.Find({Node});
    if (!node) return attempt;
    const auto revision = node->ReadInteger(Revision), progress = node->ReadInteger(Progress);
    const auto state = node->ReadText(State);
    // An extra or missing field, or another truck or level, is refused here. The optional values
    // are tested in this condition before they are read below.
    RequireData(CanonicalJson::HasOnlyProperties(*node, {Schema, Revision, State, Truck, Level, Progress}) &&
            node->ReadInteger(Schema) == Version && revision && state &&
            node->ReadText(Truck) == Service::MilestoneTruckId && node->ReadInteger(Level) == Service::MilestoneLevel &&
            progress && *progress > 0,
        "Native review attempt fields or version are invalid.");
    // An unknown text becomes None, which the next check refuses. A node therefore cannot pass for
    // a save without a request.
    attempt.State = state == ReservedText ? Reserved : state == AttemptedText ? RequestAttempted : None;
    attempt.ProgressRevision = *progress;
    // The stored revision is the number of the state: 1 for Reserved, 2 for RequestAttempted.
    RequireData(attempt.State != None && *revision == static_cast<std::int64_t>(attempt.State),
        "Native review attempt state and revision are inconsistent.");
    return attempt;
}

}  // namespace

bool NativeReviewAttemptSnapshot::IsEligible() const {
    // RecordAsync writes only if this holds, so the progress revision it stores is above 0, as
    // Read requires.
    return Progress.ProgressRevision > 0 && Progress.State.TruckLevel >= Service::MilestoneLevel;
}

NativeReviewAttemptPersistenceService::NativeReviewAttemptPersistenceService(
    std::shared_ptr<ISaveRepository> repository, std::string installId)
    : access{std::move(repository), std::move(installId), "Native review attempts cannot load from {0}."} {
    Identifiers::RequireInstallId(access.InstallId);
}

Task<NativeReviewAttemptSnapshot> NativeReviewAttemptPersistenceService::LoadAsync(CancellationToken token) const {
    co_return Read(co_await SaveGameTransaction::BeginAsync(access, std::move(token)));
}

Task<> NativeReviewAttemptPersistenceService::RecordAsync() const {
    // Begins a new transaction instead of using what the caller loaded, because the save may have
    // changed while the dialog was open. If a request is on record by then, nothing is written.
    auto save = co_await SaveGameTransaction::BeginAsync(access);
    const auto stored = Read(save);
    if (stored.SuppressesAnotherRequest() || !stored.IsEligible()) co_return;
    // Read() requires that the revision is the number of the state: 2 for RequestAttempted.
    save.Document.Set({}, Node,
        JsonValue::Object({{Schema, Version}, {Revision, static_cast<std::int64_t>(RequestAttempted)},
            {State, AttemptedText}, {Truck, Service::MilestoneTruckId}, {Level, Service::MilestoneLevel},
            {Progress, stored.Progress.ProgressRevision}}));
    co_await save.CommitTwiceAsync();  // also into the backup, so that the player is never asked again
}

}  // namespace Pelmora::Core::Application
