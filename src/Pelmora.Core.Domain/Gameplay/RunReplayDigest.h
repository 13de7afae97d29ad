#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/RunEvent.h"
#include "Pelmora.Core.Domain/Gameplay/RunProvenance.h"

namespace Pelmora::Core::Domain {

// A run's history. It only grows, and an event stays where it is.
using RunEventList = std::deque<RunEvent>;

// One hash over all that a run was and did: equal for two runs exactly when they went alike.
struct RunReplayDigest {
    std::string OutcomeHash;
    std::int32_t EventCount;

    static RunReplayDigest Create(const RunProvenance& provenance, const RunSessionId& sessionId,
        const RunEventList& events, std::string_view outcomeCanonical);
};

}  // namespace Pelmora::Core::Domain
