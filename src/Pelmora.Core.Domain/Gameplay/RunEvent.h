#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/RunSessionId.h"
#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

// Something that happened in a run, such as a served customer, as RunSession recorded it.
struct RunEvent {
    RunSessionId SessionId;
    std::int64_t Sequence;  // from 1, without gaps
    SessionTime OccurredAt;
    std::string Kind;
    std::string SubjectId;
    std::string Data;
};

}  // namespace Pelmora::Core::Domain
