#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/RunSessionId.h"
#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

// One action of the player in a run.
struct GameplayCommand {
    RunSessionId SessionId;
    std::int64_t Sequence;  // from 1, without gaps
    SessionTime IssuedAt;
    std::string Kind;
    std::string TargetId;  // id of the station or customer; empty if there is none
    std::string Data;      // "key=value" pairs joined by ";"

    GameplayCommand(RunSessionId sessionId, std::int64_t sequence, SessionTime issuedAt, std::string kind,
        std::string targetId = {}, std::string data = {});
};

}  // namespace Pelmora::Core::Domain
