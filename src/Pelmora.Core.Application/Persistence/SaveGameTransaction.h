#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/ISaveRepository.h"

namespace Pelmora::Core::Application {

// What a service needs to work on the player's save, and the words it fails with.
struct SaveGameAccess {
    std::shared_ptr<ISaveRepository> Repository;
    std::string InstallId;  // of the player who begins a save where there is none
    // "{0}" stands for the load's status and "{1}" for its error code.
    std::string LoadFailure;
};

// One read-modify-write of the save: nobody else's begins between its load and its end, in this program or another.
//
//     auto save = co_await SaveGameTransaction::BeginAsync(access, token);
//     const Snapshot stored = Read(save.Document, save.Revision());
//     if (stored.Revision != expectedRevision) co_return Result{StaleExpectedRevision, stored};
//     Write(save.Document, next);
//     next.SaveGameRevision = co_await save.CommitAsync(token);
//
// Check arguments before; begin no second transaction inside. What is not committed is forgotten. The save may have got
// another player since the last one, from the cloud or a tool: then this belongs to that player.
class SaveGameTransaction {
public:
    // Fails with an InvalidDataException when the save cannot be used.
    static Platform::Task<SaveGameTransaction> BeginAsync(
        SaveGameAccess access, Platform::CancellationToken token = {});

    SaveGamePayloadDocument Document;  // empty when there is no save

    // The revision that was loaded, -1 when there is no save.
    std::int64_t Revision() const { return envelope ? envelope->Revision() : -1; }
    // The save that was loaded, or none.
    const SaveGame& Envelope() const { return envelope; }

    // Writes the document as the next revision and gives that revision.
    Platform::Task<std::int64_t> CommitAsync(Platform::CancellationToken token = {}) const;
    // The same as the next two revisions, so that the backup holds it, too. For what must not be forgotten when the file
    // is damaged; gives the later revision.
    Platform::Task<std::int64_t> CommitTwiceAsync(Platform::CancellationToken token = {}) const;

private:
    SaveGameTransaction(SaveGameTurn turn, SaveGameAccess access, SaveGame envelope);

    SaveGameTurn turn;
    SaveGameAccess access;
    SaveGame envelope;
};

}  // namespace Pelmora::Core::Application
