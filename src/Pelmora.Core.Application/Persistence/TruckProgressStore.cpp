/*
 * Loads and changes a truck's progress inside a save transaction. A change reads the stored
 * progress, compares its operation id and revision with the caller's, and only then computes,
 * writes and commits the new state. SetLevelAsync takes the same path with a function that ignores
 * the current state. The coroutines take the store by value, so each has its own copy while it is
 * suspended.
 */
#include "Pelmora.Core.Application/Persistence/TruckProgressStore.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::Task;

Task<TruckProgressSnapshot> TruckProgressStore::LoadAsync(TruckProgressStore store, CancellationToken token) {
    const auto save = co_await SaveGameTransaction::BeginAsync(store.Save, token);
    co_return store.Read(save.Document, save.Revision());
}

Task<TruckProgressCommitResult> TruckProgressStore::ChangeAsync(TruckProgressStore store, std::string operationId,
    std::int64_t expectedRevision, Advance advance, std::optional<TruckProgressState> replayed,
    CancellationToken token) {
    if (expectedRevision < 0) throw Platform::ArgumentOutOfRangeException("expectedProgressRevision");

    auto save = co_await SaveGameTransaction::BeginAsync(store.Save, token);
    auto progress = store.Read(save.Document, save.Revision());
    // This must come before the revision check. A repeated call still carries the old revision,
    // say 4 when 5 is now stored, and would otherwise be reported as stale.
    if (progress.LastSettlementOperationId == operationId) {
        if (replayed && progress.State != *replayed)
            throw Platform::InvalidDataException("Debug level replay does not match the durable progress state.");
        co_return TruckProgressCommitResult{SaveCommitStatus::AlreadyApplied, progress};
    }
    if (progress.ProgressRevision != expectedRevision)
        co_return TruckProgressCommitResult{SaveCommitStatus::StaleExpectedRevision, progress};

    const auto next = advance(progress.State);
    const auto revision = Platform::CheckedAdd(progress.ProgressRevision, 1);
    // The codec gets the progress as it was read, so the fields of `progress` change only
    // afterwards.
    TruckProgressDocumentCodec::Write(save.Document, progress, next, revision, operationId);
    progress.State = next;
    progress.ProgressRevision = revision;
    progress.LastSettlementOperationId = operationId;
    progress.SaveGameRevision = co_await save.CommitAsync(token);
    co_return TruckProgressCommitResult{SaveCommitStatus::Applied, progress};
}

Task<TruckProgressCommitResult> TruckProgressStore::SetLevelAsync(TruckProgressStore store, std::string operationId,
    std::int64_t expectedRevision, std::int32_t truckLevel, CancellationToken token) {
    if (expectedRevision < 0) throw Platform::ArgumentOutOfRangeException("expectedProgressRevision");
    // Built before the transaction begins, so a level outside 1 to 99 throws without opening the
    // save.
    const TruckProgressState level(truckLevel, 0, 0);
    co_return co_await ChangeAsync(std::move(store), std::move(operationId), expectedRevision,
        [level](const TruckProgressState&) { return level; }, level, std::move(token));
}

}  // namespace Pelmora::Core::Application
