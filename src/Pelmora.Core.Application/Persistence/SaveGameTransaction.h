#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/ISaveRepository.h"

namespace Pelmora::Core::Application {

// The save that a service works on, and the service's error message if the save cannot be loaded.
struct SaveGameAccess {
    std::shared_ptr<ISaveRepository> Repository;
    std::string InstallId;  // install id of the new player, if there is no save yet
    // The error message. "{0}" stands for the load's status, "{1}" for its error code.
    std::string LoadFailure;
};

// Reads, changes and writes the save. Other transactions, also in other programs, wait until this object is destroyed.
//
//     auto save = co_await SaveGameTransaction::BeginAsync(access, token);
//     const Snapshot stored = Read(save.Document, save.Revision());
//     if (stored.Revision != expectedRevision) co_return Result{StaleExpectedRevision, stored};
//     Write(save.Document, next);
//     next.SaveGameRevision = co_await save.CommitAsync(token);
//
// Check arguments before BeginAsync. Never begin a second transaction inside: it would wait forever. Between two
// transactions, the cloud save may replace the player: the second one then changes the new player's save.
class SaveGameTransaction {
public:
    // Throws an InvalidDataException if the save is damaged or was written by a newer version of the game.
    static Platform::Task<SaveGameTransaction> BeginAsync(
        SaveGameAccess access, Platform::CancellationToken token = {});

    SaveGamePayloadDocument Document;  // empty when there is no save

    // The revision that was loaded, -1 when there is no save.
    std::int64_t Revision() const { return envelope ? envelope->Revision() : -1; }
    // The save that was loaded; null if there is none.
    const SaveGame& Envelope() const { return envelope; }

    // Writes the document as the next revision and returns that revision.
    Platform::Task<std::int64_t> CommitAsync(Platform::CancellationToken token = {}) const;
    // Writes the document twice, so that the backup contains it, too. Returns the second revision.
    Platform::Task<std::int64_t> CommitTwiceAsync(Platform::CancellationToken token = {}) const;

private:
    SaveGameTransaction(SaveGameTurn turn, SaveGameAccess access, SaveGame envelope);

    SaveGameTurn turn;
    SaveGameAccess access;
    SaveGame envelope;
};

}  // namespace Pelmora::Core::Application
