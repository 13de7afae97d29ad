#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

namespace Pelmora::Core::Application {

// How a new player takes the place of the old one so that an interruption at any point can be completed: first the old
// player's save carries the new one inside it, then the new save, which keeps a proof of where it came from, is written
// over the file and its backup. The repository does the writing; here are the envelopes and their checks, which fail
// with an InvalidDataException.
struct NewPlayerReset {
    std::string OperationId;
    std::int64_t PreviousRevision;  // -1 when there was no save
    std::string PreviousInstallId;

    static constexpr std::string_view PendingNode = "editorPlayerResetPending";
    static constexpr std::string_view BoundaryNode = "editorPlayerResetBoundary";

    // The new player's save with its proof. Fails with an ArgumentException unless the fresh save has an identity of
    // its own and the revision after next.
    SaveGame MakeTarget(const SaveGame& fresh) const;
    // The old player's save with the target inside it.
    SaveGame MakePending(const SaveGame& current, const SaveGame& target) const;
    // Fails unless the envelope's proof names this reset.
    void RequireBoundary(const SaveGameEnvelope& envelope) const;

    static bool IsPending(const SaveGameEnvelope& envelope) { return envelope.Payload().Root().Find(PendingNode); }
    static bool HasBoundary(const SaveGameEnvelope& envelope) { return envelope.Payload().Root().Find(BoundaryNode); }
    // The target that a pending envelope carries.
    static SaveGame ReadTarget(const SaveGameEnvelope& pending);
    // The reset that an envelope's proof names.
    static NewPlayerReset ReadBoundary(const SaveGameEnvelope& envelope);
    // The same save without any trace of a reset.
    static SaveGame Forget(const SaveGame& envelope);

    bool operator==(const NewPlayerReset&) const = default;
};

}  // namespace Pelmora::Core::Application
