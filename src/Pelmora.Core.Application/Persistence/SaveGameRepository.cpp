#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Persistence/NewPlayerReset.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::InvalidDataException;
using Platform::InvalidOperationException;
using Platform::RunOnWorker;
using Platform::Task;

namespace {

Task<SaveGameDecodeResult> Decode(StoredText text) {
    return RunOnWorker([text] { return SaveGameJsonCodec::Decode(text); });
}

}  // namespace

SaveGameRepository::SaveGameRepository(std::shared_ptr<IAtomicSaveStore> store, UtcClock displayUtcNow)
    : store(std::move(store)), displayUtcNow(std::move(displayUtcNow)) {}

Task<SaveGameLoadResult> SaveGameRepository::LoadAsync(CancellationToken token) {
    using enum SaveGameLoadStatus;
    const auto lock = co_await Synchronization()->Operations.Enter(token);
    const auto primary = co_await store->ReadPrimaryAsync(token);
    if (!primary) {
        const auto backup = co_await store->ReadBackupAsync(token);
        if (backup) co_return co_await Recover(backup, "primary-missing", token);
        // A save that disappears while the game runs must not be replaced with a new player's.
        if (Synchronization()->Image) co_return SaveGameLoadResult{Corrupt, nullptr, "save-vanished"};
        Synchronization()->WasMissing = true;
        co_return SaveGameLoadResult{Missing, nullptr, "save-not-found"};
    }
    const auto decoded = co_await DecodePrimary(primary);
    switch (decoded.Status) {
        case SaveGameDecodeStatus::Valid:
            co_return SaveGameLoadResult{LoadedPrimary, co_await ResolveReset(decoded.Envelope), ""};
        case SaveGameDecodeStatus::Migrated:
            co_await Commit(decoded.Envelope, token);
            co_return SaveGameLoadResult{MigratedPrimary, co_await ResolveReset(decoded.Envelope), ""};
        case SaveGameDecodeStatus::UnsupportedFutureVersion:
            co_return SaveGameLoadResult{UnsupportedFutureVersion, nullptr, decoded.ErrorCode};
        case SaveGameDecodeStatus::Corrupt: break;
    }
    const auto error = "primary-" + decoded.ErrorCode;
    const auto backup = co_await store->ReadBackupAsync(token);
    if (!backup) co_return SaveGameLoadResult{Corrupt, nullptr, error + ";backup-missing"};
    co_return co_await Recover(backup, error, token);
}

Task<SaveGameLoadResult> SaveGameRepository::Recover(
    StoredText backup, std::string primaryError, CancellationToken token) {
    using enum SaveGameLoadStatus;
    const auto decoded = co_await Decode(backup);
    if (decoded.Status == SaveGameDecodeStatus::UnsupportedFutureVersion)
        co_return SaveGameLoadResult{UnsupportedFutureVersion, nullptr, decoded.ErrorCode};
    if (!decoded.IsUsable())
        co_return SaveGameLoadResult{Corrupt, nullptr, primaryError + ";backup-" + decoded.ErrorCode};
    // If the game ended while it replaced the old player with a new one, ResolveReset completes that now.
    const auto envelope = co_await ResolveReset(decoded.Envelope);
    co_await store->RestorePrimaryAsync(envelope->FileText(), token);
    Synchronization()->Image = envelope;
    Platform::Log(Platform::LogLevel::Warning, "save", "The backup took the place of the save: " + primaryError + ".");
    co_return SaveGameLoadResult{RecoveredBackup, envelope, ""};
}

Task<> SaveGameRepository::SaveAsync(SaveGame envelope, CancellationToken token) {
    auto lock = co_await Synchronization()->Operations.Enter(token);
    const auto last = Synchronization()->Image;
    // A worker thread computes the new text while the old file is being read. This saves time.
    const auto prepared = Stamp(last, envelope);
    const auto primary = co_await store->ReadPrimaryAsync(token);
    SaveGame previous;
    if (primary) {
        const auto decoded = co_await DecodePrimary(primary);
        if (!decoded.IsUsable())
            throw InvalidOperationException(
                "Cannot overwrite an unreadable or future SaveGame. Load and recover it first.");
        previous = co_await ResolveReset(decoded.Envelope);
        if (previous->Revision() >= envelope->Revision())
            throw InvalidOperationException("SaveGame revision must increase monotonically.");
        if (previous->InstallId() != envelope->InstallId())
            throw InvalidOperationException("SaveGame install ID cannot change within one repository.");
    } else if (co_await store->ReadBackupAsync(token)) {
        throw InvalidOperationException("A backup exists without a primary SaveGame. Load and recover it first.");
    }
    // If another program has changed the save since it was last read, the prepared text is wrong: computes it again.
    const auto stamped = co_await (previous == last ? prepared : Stamp(previous, envelope));
    co_await Commit(stamped, token);
    lock.Release();
    RaiseCommitted(stamped);
}

Task<> SaveGameRepository::ReplaceCloudPlayerAsync(SaveGame expected, SaveGame replacement, CancellationToken token) {
    auto lock = co_await Synchronization()->Operations.Enter(token);
    const auto primary = co_await store->ReadPrimaryAsync(token);
    const auto current = primary ? (co_await DecodePrimary(primary)).Envelope : nullptr;
    if (!current || current->Checksum() != expected->Checksum() ||
        replacement->Revision() != Platform::CheckedAdd(expected->Revision(), 1))
        throw InvalidDataException("Local SaveGame changed during cloud replacement.");
    // The save may contain a record of how a reset created the replaced player. Forget removes this record, because it
    // does not fit the new player: the next load would refuse the save.
    const auto stamped = co_await Stamp(current, NewPlayerReset::Forget(replacement));
    co_await NoteReplacement(stamped);
    co_await Commit(stamped, token);
    lock.Release();
    RaiseCommitted(stamped);
}

Task<SaveCommitStatus> SaveGameRepository::StartNewLocalPlayerAsync(std::string operationId,
    std::int64_t expectedRevision, std::string expectedInstallId, SaveGame freshEnvelope, CancellationToken token) {
    using enum SaveCommitStatus;
    if (Platform::IsBlank(operationId) || Platform::Utf16Length(operationId) > Identifiers::MaximumLength)
        throw Platform::ArgumentException("A reset operation identity is required.", "operationId");
    if (expectedRevision < -1) throw Platform::ArgumentOutOfRangeException("expectedRevision");
    const NewPlayerReset reset{operationId, expectedRevision, expectedInstallId};
    const auto target = reset.MakeTarget(freshEnvelope);

    const auto lock = co_await Synchronization()->Operations.Enter(token);
    const auto primary = co_await store->ReadPrimaryAsync(token);
    SaveGame current;
    if (primary) {
        const auto decoded = co_await DecodePrimary(primary);
        if (!decoded.IsUsable())
            throw InvalidOperationException("Load and recover an unreadable or future SaveGame before reset.");
        current = co_await ResolveReset(decoded.Envelope);
        if (current->InstallId() == target->InstallId()) {
            reset.RequireRecordIn(*current);
            co_return AlreadyApplied;
        }
        if (current->Revision() != expectedRevision || current->InstallId() != expectedInstallId)
            co_return StaleExpectedRevision;
    } else {
        if (co_await store->ReadBackupAsync(token))
            throw InvalidOperationException("Load and recover the backup before reset.");
        if (expectedRevision != -1) co_return StaleExpectedRevision;
    }
    const auto pending = co_await RunOnWorker([reset, current, target] {
        const auto made = reset.MakePending(current, target);
        made->FileText();  // computes the text now, on the worker thread
        return made;
    });
    token.ThrowIfCancellationRequested();
    // From here on, the reset cannot be cancelled. If the game ends now, the next load completes the reset.
    co_await Commit(pending, {});
    co_await Commit(target, {});
    co_await Commit(target, {});  // again, for the backup
    co_return Applied;
}

Task<SaveGame> SaveGameRepository::ResolveReset(SaveGame envelope) {
    if (NewPlayerReset::IsPending(*envelope)) {
        envelope = NewPlayerReset::ReadTarget(*envelope);
        co_await Commit(envelope, {});
        co_await Commit(envelope, {});  // again, for the backup
    }
    // A reset has created this save's player. If that reset was interrupted, the backup may still be the old player's.
    if (NewPlayerReset::HasRecord(*envelope)) {
        // Only checks the save's record of the reset to a new player: throws if the record is damaged.
        NewPlayerReset::ReadRecord(*envelope);
        const auto text = co_await store->ReadBackupAsync({});
        const auto backup = text ? (co_await Decode(text)).Envelope : nullptr;
        if (!backup || backup->InstallId() != envelope->InstallId()) co_await Commit(envelope, {});
    }
    co_return envelope;
}

Task<SaveGameDecodeResult> SaveGameRepository::DecodePrimary(StoredText text) {
    const auto synchronization = Synchronization();
    const auto& image = synchronization->Image;
    const bool isUnchanged = image && image->FileText() == text;
    if (isUnchanged) co_return SaveGameDecodeResult{SaveGameDecodeStatus::Valid, image, ""};
    auto decoded = co_await Decode(text);
    if (decoded.IsUsable()) {
        co_await NoteReplacement(decoded.Envelope);
        synchronization->Image = decoded.Envelope;
    }
    co_return decoded;
}

Task<> SaveGameRepository::NoteReplacement(SaveGame found) {
    const auto image = Synchronization()->Image;
    const bool isOther = image
        ? co_await RunOnWorker([found, image] { return SaveDisplayMetadata::ProgressDiffers(found, image); })
        : Synchronization()->WasMissing;  // if there was no save before, another program has created `found`
    if (isOther) ++Synchronization()->Replacements;
}

Task<SaveGame> SaveGameRepository::Stamp(SaveGame previous, SaveGame candidate) {
    return RunOnWorker([previous, candidate, clock = displayUtcNow] {
        const auto stamped = SaveDisplayMetadata::Stamp(previous, candidate, clock);
        stamped->FileText();  // computes the text now, on the worker thread
        return stamped;
    });
}

Task<> SaveGameRepository::Commit(SaveGame envelope, CancellationToken token) {
    co_await store->CommitAsync(envelope->FileText(), token);
    Synchronization()->Image = envelope;
}

std::shared_ptr<void> SaveGameRepository::OnCommitted(CommittedHandler handler) {
    std::erase_if(committed, [](const auto& entry) { return entry.expired(); });
    auto subscription = std::make_shared<CommittedHandler>(std::move(handler));
    committed.push_back(subscription);
    return subscription;
}

void SaveGameRepository::RaiseCommitted(const SaveGame& envelope) {
    const auto handlers = committed;  // a copy, because a handler may subscribe another one
    for (const auto& entry : handlers) {
        const auto handler = entry.lock();
        if (!handler) continue;
        try {
            (*handler)(envelope);
        } catch (...) {  // the save is written already, so a handler's failure is only logged
            Platform::LogFailure("save", std::current_exception());
        }
    }
}

}  // namespace Pelmora::Core::Application
