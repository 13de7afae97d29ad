/*
 * Loads and changes the progress of the one truck whose id is given to the constructor. LoadAsync
 * reads within a transaction and commits nothing. The two changing methods check their arguments
 * and then give ChangeAsync a function that turns the old state into the new one. ChangeAsync
 * holds the transaction from the read to the commit, so the revision it compares is still valid
 * when it writes. The coroutines use the object's members after waiting, so the service must live
 * until they have finished.
 */
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::CancellationToken;
using Platform::Task;

namespace {

// For "truck0", a blank install id is left to RequireInstallId in the constructor. The other
// trucks refuse it here first, with their own message.
SaveGameAccess AccessOf(std::shared_ptr<ISaveRepository> repository, std::string installId, std::string_view truckId) {
    if (truckId == "truck0")
        return {
            std::move(repository), std::move(installId), "Truck 0 progress cannot load from SaveGame status {0}: {1}"};
    if (Platform::IsBlank(installId)) throw ArgumentException("Install ID is required.", "installId");
    return {std::move(repository), std::move(installId), "Truck progress cannot load from {0}."};
}

}  // namespace

// The initialization order matters: AccessOf views the parameter `truckId`, which is then moved
// into the member. The header must therefore declare `access` before `truckId`.
TruckProgressPersistenceService::TruckProgressPersistenceService(
    std::shared_ptr<ISaveRepository> repository, std::string installId, std::string truckId)
    : access(AccessOf(std::move(repository), std::move(installId), truckId)), truckId(std::move(truckId)) {
    Identifiers::RequireInstallId(access.InstallId);
    // Without `this->`, the name would mean the parameter, which has been moved from.
    if (!Domain::TruckRegistry::IsValidTruckId(this->truckId)) throw ArgumentException("Invalid truck ID.", "truckId");
}

Task<TruckProgressSnapshot> TruckProgressPersistenceService::LoadAsync(CancellationToken token) const {
    const auto save = co_await SaveGameTransaction::BeginAsync(access, std::move(token));
    co_return TruckProgressDocumentCodec::Read(save.Document, truckId, save.Revision());
}

Task<TruckProgressCommitResult> TruckProgressPersistenceService::ApplySettlementAsync(std::string settlementOperationId,
    std::int64_t expectedProgressRevision, std::int32_t stars, CancellationToken token) const {
    Identifiers::RequireOperationId(
        settlementOperationId, "value", "Settlement operation IDs must contain 1-128 lowercase ASCII ID characters.");
    Platform::RequireAtLeast(expectedProgressRevision, 0, "expectedProgressRevision");
    Platform::RequireRange(stars, 0, 3, "stars");
    co_return co_await ChangeAsync(
        std::move(settlementOperationId), expectedProgressRevision,
        [stars](const TruckProgressState& state) { return state.ApplyRunResult(stars); }, std::move(token));
}

Task<TruckProgressCommitResult> TruckProgressPersistenceService::SetDebugLevelAsync(std::string operationId,
    std::int64_t expectedProgressRevision, std::int32_t truckLevel, CancellationToken token) const {
    if (Platform::IsBlank(operationId)) throw ArgumentException("Operation ID is required.", "operationId");
    Identifiers::RequireOperationId(operationId, "operationId");
    Platform::RequireAtLeast(expectedProgressRevision, 0, "expectedProgressRevision");
    // Creating the state here refuses an invalid level before the transaction begins.
    const TruckProgressState level(truckLevel, 0, 0);  // as if the player had not played the level yet
    auto result = co_await ChangeAsync(
        std::move(operationId), expectedProgressRevision, [level](const TruckProgressState&) { return level; },
        std::move(token));
    // ChangeAsync recognizes a replay by its operation id alone. If an operation has set level 5,
    // a retry with the same id and level 7 must fail here instead of looking like a success.
    if (result.Status == SaveCommitStatus::AlreadyApplied && result.Snapshot.State != level)
        throw Platform::InvalidDataException("Debug level replay does not match the durable progress state.");
    co_return result;
}

// Only the latest operation id is stored. Suppose "a" wrote revision 5 and "b" wrote 6: a retry of
// "b" gives AlreadyApplied, while a retry of "a", which still expects 4, gives
// StaleExpectedRevision. The id must be compared first, because the retry of "b" expects 5 and
// would be stale, too.
Task<TruckProgressCommitResult> TruckProgressPersistenceService::ChangeAsync(
    std::string operationId, std::int64_t expectedProgressRevision, Change change, CancellationToken token) const {
    // The member is const and also serves LoadAsync, so the message is changed in a copy.
    auto update = access;
    // Only truck0 has the same error message whether its progress is to be loaded or changed.
    if (truckId != "truck0") update.LoadFailure = "Truck progress cannot update from {0}.";
    auto save = co_await SaveGameTransaction::BeginAsync(std::move(update), token);
    auto progress = TruckProgressDocumentCodec::Read(save.Document, truckId, save.Revision());
    if (progress.LastSettlementOperationId == operationId)
        co_return TruckProgressCommitResult{SaveCommitStatus::AlreadyApplied, progress};
    if (progress.ProgressRevision != expectedProgressRevision)
        co_return TruckProgressCommitResult{SaveCommitStatus::StaleExpectedRevision, progress};

    // If the change throws, the document has not been touched and nothing is committed.
    const auto next = change(progress.State);
    progress = TruckProgressDocumentCodec::Write(save.Document, progress, next, operationId);
    // Write keeps the revision of the loaded save, so the new one is taken from the commit.
    progress.SaveGameRevision = co_await save.CommitAsync(std::move(token));
    co_return TruckProgressCommitResult{SaveCommitStatus::Applied, progress};
}

}  // namespace Pelmora::Core::Application
