/*
 * Builds a command whose kind and target id pass through StableIdentifier, while the data text is
 * stored as given.
 */
#include "Pelmora.Core.Domain/Gameplay/GameplayCommand.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

GameplayCommand::GameplayCommand(RunSessionId sessionId, std::int64_t sequence, SessionTime issuedAt, std::string kind,
    std::string targetId, std::string data)
    : SessionId(std::move(sessionId)), Sequence(sequence), IssuedAt(issuedAt), Data(std::move(data)) {
    // Zero is refused too; gaps between numbers can't be noticed here, since a command sees only
    // its own.
    if (sequence <= 0) throw Platform::ArgumentOutOfRangeException("sequence", "Command sequence must be positive.");
    Kind = StableIdentifier::Require(std::move(kind), "kind");
    TargetId = StableIdentifier::RequireOptional(std::move(targetId), "targetId");
}

}  // namespace Pelmora::Core::Domain
