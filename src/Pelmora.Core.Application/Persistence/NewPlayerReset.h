#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

namespace Pelmora::Core::Application {

// Replaces the player with a new one. The new save is first written inside the old one, so that the next load can
// complete an interrupted reset. SaveGameRepository writes the saves; these functions create and check them. They throw
// an InvalidDataException if a check fails.
struct NewPlayerReset {
    std::string OperationId;
    std::int64_t PreviousRevision;  // -1 when there was no save
    std::string PreviousInstallId;

    static constexpr std::string_view PendingNode = "editorPlayerResetPending";
    static constexpr std::string_view RecordNode = "editorPlayerResetBoundary";

    // Returns the new player's save `fresh` with a record of this reset. `fresh` must have a new install id and the
    // revision PreviousRevision + 2, because a reset writes the save twice.
    SaveGame MakeTarget(const SaveGame& fresh) const;
    // Returns the old player's save with the new player's save `target` inside it. If the game ends during the reset,
    // the next load finds `target` there.
    SaveGame MakePending(const SaveGame& current, const SaveGame& target) const;
    // Throws if the save does not contain the record of this reset.
    void RequireRecordIn(const SaveGameEnvelope& envelope) const;

    static bool IsPending(const SaveGameEnvelope& envelope) { return envelope.Payload().Root().Find(PendingNode); }
    static bool HasRecord(const SaveGameEnvelope& envelope) { return envelope.Payload().Root().Find(RecordNode); }
    // Returns the new player's save that MakePending has stored inside `pending`, the old player's save.
    static SaveGame ReadTarget(const SaveGameEnvelope& pending);
    // Returns the record of the reset with which the save's player began. Throws if the record is missing or damaged.
    static NewPlayerReset ReadRecord(const SaveGameEnvelope& envelope);
    // Returns the save without any data about a reset.
    static SaveGame Forget(const SaveGame& envelope);

    bool operator==(const NewPlayerReset&) const = default;
};

}  // namespace Pelmora::Core::Application
