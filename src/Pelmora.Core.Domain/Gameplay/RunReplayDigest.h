#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/RunEvent.h"
#include "Pelmora.Core.Domain/Gameplay/RunProvenance.h"

namespace Pelmora::Core::Domain {

// All events of a run in order. References to an event stay valid when more are added.
using RunEventList = std::deque<RunEvent>;

// A hash of a run's configuration, events and outcome. Two runs with the same hash went exactly the same.
struct RunReplayDigest {
    std::string OutcomeHash;
    std::int32_t EventCount;

    static RunReplayDigest Create(const RunProvenance& provenance, const RunSessionId& sessionId,
        const RunEventList& events, std::string_view outcomeCanonical);
};

}  // namespace Pelmora::Core::Domain
