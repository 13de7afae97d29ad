#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

// Which of several actions due at the same instant comes first: the lower one.
namespace ScheduledActionPriorities {

inline constexpr std::int32_t DeviceCompletion = 100;
inline constexpr std::int32_t PlayerCommand = 200;  // where the player's own command stands; never scheduled
inline constexpr std::int32_t PatienceTimeout = 300;
inline constexpr std::int32_t CustomerRelease = 400;
inline constexpr std::int32_t Arrival = 500;

}  // namespace ScheduledActionPriorities

// Something that will happen in a run.
struct ScheduledAction {
    std::int64_t Sequence;  // in the order of scheduling, from 1
    SessionTime DueAt;
    std::int32_t Priority;
    std::string Kind;
    std::string SubjectId;
    std::string Data;
};

}  // namespace Pelmora::Core::Domain
