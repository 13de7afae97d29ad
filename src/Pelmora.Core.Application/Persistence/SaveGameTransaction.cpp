/*
 * Runs one read, change and write cycle on a save. BeginAsync loads the save and copies its
 * payload to Document, and a commit writes Document through the repository under the next
 * revision. Commits do not update the loaded envelope, so after a successful one, another would
 * reuse a revision that SaveAsync refuses.
 */
#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"

#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::InvalidDataException;
using Platform::Task;

namespace {

// Writes the document `times` times and returns its last revision. Written twice, it is also in the backup.
Task<std::int64_t> Commit(
    SaveGameAccess access, SaveGame envelope, SaveGamePayloadDocument document, int times, CancellationToken token) {
    // Without a save, the first revision is 0. From revision 7, two writes produce 8 and 9, and 9
    // is returned.
    const std::int64_t current = envelope ? envelope->Revision() : -1;
    const std::int64_t last = Platform::CheckedAdd(current, times);  // an overflow throws before anything is written
    for (auto revision = current + 1; revision <= last; ++revision) {
        token.ThrowIfCancellationRequested();
        envelope = SaveGameJsonCodec::Create(revision, access.InstallId, document);
        co_await access.Repository->SaveAsync(envelope, token);
    }
    co_return last;
}

}  // namespace

// Document reads the parameter that the last initializer moves from, so it must be declared before
// that member.
SaveGameTransaction::SaveGameTransaction(SaveGameTurn turn, SaveGameAccess access, SaveGame envelope)
    : Document(envelope ? envelope->Payload() : SaveGamePayloadDocument::Empty()), turn(std::move(turn)),
      access(std::move(access)), envelope(std::move(envelope)) {}

Task<SaveGameTransaction> SaveGameTransaction::BeginAsync(SaveGameAccess access, CancellationToken token) {
    // Taken before loading, so that no other transaction changes the save between this read and
    // the commit.
    auto turn = co_await access.Repository->Synchronization()->TakeTurnAsync(token);
    const auto loaded = co_await access.Repository->LoadAsync(token);
    if (!loaded.IsUsable() && loaded.Status != SaveGameLoadStatus::Missing)
        throw InvalidDataException(
            Platform::FormatText(access.LoadFailure, {Platform::EnumName(loaded.Status), loaded.ErrorCode}));
    // An existing save's id replaces the caller's, because SaveAsync refuses a changed one.
    if (loaded.IsUsable()) access.InstallId = loaded.Envelope->InstallId();
    co_return SaveGameTransaction(std::move(turn), std::move(access), loaded.Envelope);
}

Task<std::int64_t> SaveGameTransaction::CommitAsync(CancellationToken token) const {
    return Commit(access, envelope, Document, 1, std::move(token));
}

Task<std::int64_t> SaveGameTransaction::CommitTwiceAsync(CancellationToken token) const {
    return Commit(access, envelope, Document, 2, std::move(token));
}

}  // namespace Pelmora::Core::Application
