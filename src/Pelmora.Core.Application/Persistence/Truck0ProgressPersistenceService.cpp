/*
 * Loads and changes the progress of the truck stored as "truck0" by handing the work to a
 * TruckProgressStore. The store gets its access data and ReadProgress once, in the constructor,
 * and the public methods pass it on. The two changing methods go through Settle and SetLevel,
 * which check arguments before they call the store. ReadProgress and WriteProgress are static and
 * work on a document that the caller has already loaded.
 */
#include "Pelmora.Core.Application/Persistence/Truck0ProgressPersistenceService.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::Task;

namespace {

// This is the truck's key under "trucks" in existing saves. With another value, their progress
// would no longer be found.
constexpr std::string_view TruckId = "truck0";

void RequireOperationId(const std::string& operationId) {
    Identifiers::RequireOperationId(
        operationId, "value", "Settlement operation IDs must contain 1-128 lowercase ASCII ID characters.");
}

// The store is taken by value, so the coroutine keeps its own copy and does not depend on the
// service object while it waits.
Task<Truck0ProgressCommitResult> Settle(TruckProgressStore store, std::string operationId,
    std::int64_t expectedRevision, std::int32_t stars, CancellationToken token) {
    RequireOperationId(operationId);
    Platform::RequireAtLeast(expectedRevision, 0, "expectedProgressRevision");
    // The result for a new truck is thrown away. The call is here so that a bad argument fails
    // before the store is asked to change anything.
    Truck0ProgressState().ApplyRunResult(stars);  // refuses a wrong number of stars
    co_return co_await TruckProgressStore::ChangeAsync(std::move(store), std::move(operationId), expectedRevision,
        [stars](const Truck0ProgressState& state) { return state.ApplyRunResult(stars); }, std::nullopt,
        std::move(token));
}

Task<Truck0ProgressCommitResult> SetLevel(TruckProgressStore store, std::string operationId,
    std::int64_t expectedRevision, std::int32_t truckLevel, CancellationToken token) {
    RequireOperationId(operationId);
    co_return co_await TruckProgressStore::SetLevelAsync(
        std::move(store), std::move(operationId), expectedRevision, truckLevel, std::move(token));
}

}  // namespace

Truck0ProgressPersistenceService::Truck0ProgressPersistenceService(
    std::shared_ptr<ISaveRepository> repository, std::string installId)
    : store{{std::move(repository), std::move(installId), "Truck 0 progress cannot load from SaveGame status {0}: {1}"},
          ReadProgress} {
    // The check reads the stored copy because the parameter has been moved from by now.
    Identifiers::RequireInstallId(store.Save.InstallId);
}

Truck0ProgressSnapshot Truck0ProgressPersistenceService::ReadProgress(
    const SaveGamePayloadDocument& document, std::int64_t saveGameRevision) {
    static const TruckProgressMessages messages{.Shape = "Truck 0 progress must be an exact versioned object.",
        .Schema = "Truck 0 progress schema version is unsupported.",
        .Fields = "Truck 0 progress fields are missing or invalid.",
        .Operation = "Truck 0 progress operation metadata is inconsistent.",
        .Invariants = "Truck 0 progress values violate their invariants."};
    // The outer object is checked before the one inside it, and both before the progress is read.
    document.RequireObjectOrNone({"trucks"});
    document.RequireObjectOrNone({"trucks", TruckId});
    return TruckProgressDocumentCodec::Read(document, TruckId, saveGameRevision, messages);
}

// Changes the document but does not commit it. WriteNode takes the values as they are, so the
// caller must pass a pair that can be read back: revision 0 with an empty operation id, or a
// higher revision with the id of its operation.
void Truck0ProgressPersistenceService::WriteProgress(SaveGamePayloadDocument& document,
    const Truck0ProgressState& state, std::int64_t progressRevision, std::string_view settlementOperationId) {
    TruckProgressDocumentCodec::WriteNode(document, TruckId, state, progressRevision, settlementOperationId);
}

Task<Truck0ProgressSnapshot> Truck0ProgressPersistenceService::LoadAsync(CancellationToken token) const {
    return TruckProgressStore::LoadAsync(store, std::move(token));
}

Task<Truck0ProgressCommitResult> Truck0ProgressPersistenceService::ApplySettlementAsync(
    std::string settlementOperationId, std::int64_t expectedProgressRevision, std::int32_t stars,
    CancellationToken token) const {
    return Settle(store, std::move(settlementOperationId), expectedProgressRevision, stars, std::move(token));
}

Task<Truck0ProgressCommitResult> Truck0ProgressPersistenceService::SetDebugLevelAsync(std::string operationId,
    std::int64_t expectedProgressRevision, std::int32_t truckLevel, CancellationToken token) const {
    return SetLevel(store, std::move(operationId), expectedProgressRevision, truckLevel, std::move(token));
}

}  // namespace Pelmora::Core::Application
