#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"

#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::InvalidDataException;
using Platform::Task;

namespace {

Task<std::int64_t> Commit(
    SaveGameAccess access, SaveGame envelope, SaveGamePayloadDocument document, CancellationToken token) {
    const std::int64_t next = envelope ? Platform::CheckedAdd(envelope->Revision(), 1) : 0;
    co_await access.Repository->SaveAsync(
        SaveGameJsonCodec::Create(next, access.InstallId, std::move(document), envelope), std::move(token));
    co_return next;
}

}  // namespace

SaveGameTransaction::SaveGameTransaction(Platform::AsyncGate::Lease gate, SaveGameAccess access, SaveGame envelope)
    : Document(envelope ? envelope->Payload() : SaveGamePayloadDocument::Empty()), gate(std::move(gate)),
      access(std::move(access)), envelope(std::move(envelope)) {}

Task<SaveGameTransaction> SaveGameTransaction::BeginAsync(SaveGameAccess access, CancellationToken token) {
    auto gate = co_await SaveGameTransactionGate::For(*access.Repository).Enter(token);
    const auto loaded = co_await access.Repository->LoadAsync(token);
    if (!loaded.IsUsable() && loaded.Status != SaveGameLoadStatus::Missing)
        throw InvalidDataException(
            Platform::FormatText(access.LoadFailure, {Platform::EnumName(loaded.Status), loaded.ErrorCode}));
    if (loaded.IsUsable() && loaded.Envelope->InstallId() != access.InstallId)
        throw InvalidDataException(access.InstallIdMismatch);
    co_return SaveGameTransaction(std::move(gate), std::move(access), loaded.Envelope);
}

Task<std::int64_t> SaveGameTransaction::CommitAsync(CancellationToken token) const {
    return Commit(access, envelope, Document, std::move(token));
}

}  // namespace Pelmora::Core::Application
